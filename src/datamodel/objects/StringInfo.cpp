/*
 * Stores a string descriptor's default text and notifies listeners when it is set.
 */
#include "datamodel/objects/StringInfo.h"

namespace Orvel::DataModel::Objects {

void CStringInfo::SetDefaultText(const char* text) {
    defaultText_.Assign(text, true);
    NotifyChanged();
}

void CStringInfo::Assign(const IConstStringInfo& source) {
    // Stored before the base's Assign runs, so that listeners it notifies already find the new
    // text.
    defaultText_.Assign(source.GetDefaultText(), true);
    CObjectInfo::Assign(source);
}

}  // namespace Orvel::DataModel::Objects
