#include "core/Enable.h"

namespace Orvel::Core {

void CEnable::SetEnabled(bool enabled) {
    if (enabled == enabled_) return;
    enabled_ = enabled;
    changed_.Notify();
}

}  // namespace Orvel::Core
