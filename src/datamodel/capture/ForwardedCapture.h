#pragma once

#include "core/Capture.h"

#include <utility>

namespace Orvel::DataModel {

/// A gesture that is passed on to another object, and ends there, whatever its owner is connected
/// to by then. Listeners of that object may destroy the owner.
class CForwardedCapture {
public:
    /// One that it still holds on another object ends.
    void Begin(Core::ICapture& target) {
        if (target_ == &target) return Continue();
        Core::ICapture* const last = std::exchange(target_, &target);
        target.BeginCapture();
        if (last) last->EndCapture();
    }
    /// Begins it again when somebody else has ended it.
    void Continue() {
        if (!target_ || target_->IsCaptured()) return;
        const bool wasContinuing = std::exchange(isContinuing_, true);
        target_->BeginCapture();
        isContinuing_ = wasContinuing;
    }
    /// Whether what begins on this thread now is not a new gesture, but one that goes on.
    static bool IsContinuing() { return isContinuing_; }
    void End() {
        if (target_) std::exchange(target_, nullptr)->EndCapture();
    }

private:
    inline static thread_local bool isContinuing_ = false;

    Core::ICapture* target_ = nullptr;
};

}  // namespace Orvel::DataModel
