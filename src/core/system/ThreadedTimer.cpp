/*
 * Switches the loop's thread on and off, and notifies listeners only after a change that
 * succeeded.
 */
#include "core/system/ThreadedTimer.h"

namespace Orvel::System {

void CThreadedTimer::SetEnabled(bool enabled) {
    if (enabled == enabled_) return;
    if (!enabled) {
        loop_.Stop();
    } else if (!loop_.Start()) {
        return;
    }
    enabled_ = enabled;
    enableChanged_.Notify();
}

}  // namespace Orvel::System
