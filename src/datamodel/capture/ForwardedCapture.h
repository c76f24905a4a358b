#pragma once

#include "core/Capture.h"

#include <utility>

namespace Orvel::DataModel {

/// Forwards a gesture to another object, and ends it on that same object, even if the owner is
/// connected to a different one by then. Listeners to that object may destroy the owner.
class CForwardedCapture {
public:
    /// Begins a gesture on `target`, then ends the one on the previous object, if there is one.
    void Begin(Core::ICapture& target) {
        if (target_ == &target) return Continue();
        Core::ICapture* const last = std::exchange(target_, &target);
        target.BeginCapture();
        if (last) last->EndCapture();
    }
    /// Begins the gesture again if other code has ended it.
    void Continue() {
        if (target_ && !target_->IsCaptured()) Resume([this] { target_->BeginCapture(); });
    }
    /// Calls `begin`, which begins gestures that are not new: other code has ended them, or they
    /// are already in progress when a paused link resumes.
    template <class F>
    static void Resume(F begin) {
        const bool wasContinuing = std::exchange(isContinuing_, true);
        begin();
        isContinuing_ = wasContinuing;
    }
    /// Returns true during `Resume` on this thread, so that listeners can distinguish a resumed
    /// gesture from a new one.
    static bool IsContinuing() { return isContinuing_; }
    void End() {
        if (target_) std::exchange(target_, nullptr)->EndCapture();
    }

private:
    inline static thread_local bool isContinuing_ = false;

    Core::ICapture* target_ = nullptr;
};

}  // namespace Orvel::DataModel
