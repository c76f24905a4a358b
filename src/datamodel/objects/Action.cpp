/*
 * Runs the command only if the action is enabled and has one.
 */
#include "datamodel/objects/Action.h"

namespace Orvel::DataModel::Objects {

void CAction::Execute() {
    if (IsEnabled() && command_.Get()) command_->Execute();
}

}  // namespace Orvel::DataModel::Objects
