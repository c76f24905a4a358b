/*
 * Writes a number straight to the source and notifies without waiting for the tick.
 */
#include "datamodel/capture/CaptureParamTimerProxy.h"

#include "core/Change.h"

namespace Orvel::DataModel::Objects {

void CCaptureParamTimerProxy::SetValue(double value) {
    const double old = source_.GetValue();
    WhileAlive([&] { source_.SetValue(value); },
               [&] {
                   const bool isNew = Core::Differs(value, old);
                   // `TakeChange` stands first so that it runs in either case; a change left
                   // pending would notify again at the next tick.
                   if (TakeChange() || isNew) NotifyValueChanged();
               });
}

}  // namespace Orvel::DataModel::Objects
