#pragma once

#include "core/Capture.h"

#include <utility>

namespace Orvel::DataModel {

/// A gesture that is passed on to another object, and ends there, whatever its owner is connected
/// to by then. Listeners of that object may destroy the owner.
class CForwardedCapture {
public:
    void Begin(Core::ICapture& target) {
        if (target_ == &target) return Continue();
        target_ = &target;
        target.BeginCapture();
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
