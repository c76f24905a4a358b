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
        if (target_ && !target_->IsCaptured()) target_->BeginCapture();
    }
    void End() {
        if (target_) std::exchange(target_, nullptr)->EndCapture();
    }

private:
    Core::ICapture* target_ = nullptr;
};

}  // namespace Orvel::DataModel
