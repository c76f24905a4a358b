#include "core/Capture.h"

namespace Orvel::Core {

void CCapture::BeginCapture() {
    if (captured_) return;
    captured_ = true;
    begun_.Notify();
}

void CCapture::EndCapture() {
    if (!captured_) return;
    captured_ = false;
    ended_.Notify();
}

}  // namespace Orvel::Core
