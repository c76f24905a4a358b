#pragma once

#include "core/system/PreciseCPUWatch.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/capture/CaptureObjectLink.h"

#include <algorithm>
#include <utility>

namespace Orvel::DataModel {

/// A link whose target glides to the source's value over a fixed time. A disabled or paused link
/// finishes its glide. The end of a gesture waits for the end of the glide, so that a host records
/// all of it.
template <class TSource, class TTarget>
class TCaptureObjectTimeLink : public TBaseCaptureObjectLink<TSource, TTarget>,
                               public virtual Core::IRefreshTime {
    using TBase = TBaseCaptureObjectLink<TSource, TTarget>;

public:
    /// In milliseconds. Without a duration the target jumps.
    void SetDuration(int durationMs) { durationMs_ = durationMs; }
    void SetRefreshTime(int periodMs) override { timer_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

    /// Whether the link is writing its target at this moment.
    bool IsStepping() const { return stepping_; }

protected:
    /// The timers outlive the link.
    explicit TCaptureObjectTimeLink(System::ITimerProvider* timers)
        : timer_(timers, this, &TCaptureObjectTimeLink::Glide, kRefreshTimeMs) {}

    /// Takes note of both ends of the way; false when there is none to go.
    virtual bool StartTransition() = 0;
    /// Whether the way still ends at the source's value.
    virtual bool IsOnItsWay() const = 0;
    /// Writes the target for a progress in 0 .. 1; false when it had already arrived.
    virtual bool StepTransition(double progress) = 0;

    void TransferValue() override {
        // A source that follows the target speaks up at each step, and would have us start anew.
        if (stepping_ && inTransition_ && IsOnItsWay()) return;
        // A glide counts on from its last step, or it would stand still while the source moves. But
        // two that glide to each other would meet halfway, and never arrive.
        if (!inTransition_ || isAnyGliding_) lastStep_.Start();
        watch_ = lastStep_;
        inTransition_ = StartTransition();
        if (inTransition_ && durationMs_ <= 0.0) {
            Step();
        } else {
            EndPendingCapture();
        }
    }
    /// A glide ends with its target.
    void OnTargetChanged() override { inTransition_ = endPending_ = false; }
    void OnBeginCapture() override {
        // The source may follow the target, on which we and others continue a gesture.
        if (this->IsActive() && !CForwardedCapture::IsContinuing()) endPending_ = false;
        TBase::OnBeginCapture();
    }
    void OnEndCapture() override {
        if (inTransition_) {
            endPending_ = true;
        } else {
            TBase::OnEndCapture();
        }
    }

private:
    static constexpr int kRefreshTimeMs = 50;

    double GetProgress() const {
        if (durationMs_ <= 0.0) return 1.0;
        const double elapsedMs =
            static_cast<double>(watch_.GetElapsedTicks() * 1000) / watch_.GetFrequency();
        return std::clamp(elapsedMs / durationMs_, 0.0, 1.0);
    }
    void Glide() {
        const bool wasAnyGliding = std::exchange(isAnyGliding_, true);
        Step();  // which may destroy the link
        isAnyGliding_ = wasAnyGliding;
    }
    void Step() {
        if (!inTransition_) return;
        const double progress = GetProgress();
        lastStep_.Start();
        if (progress == 1.0) inTransition_ = false;  // before a listener starts the next
        const bool wasStepping = std::exchange(stepping_, true);
        this->WhileAlive([&] { this->ContinueTargetCapture(); },
                         [&] {
                             if (!StepTransition(progress)) inTransition_ = false;
                         },
                         [&] {
                             stepping_ = wasStepping;
                             EndPendingCapture();
                         });
    }
    void EndPendingCapture() {
        if (!inTransition_ && std::exchange(endPending_, false)) TBase::OnEndCapture();
    }

    inline static thread_local bool isAnyGliding_ = false;  // a timer moves a target just now

    System::CPreciseCPUWatch watch_;
    System::CPreciseCPUWatch lastStep_;
    bool inTransition_ = false;
    bool stepping_ = false;
    bool endPending_ = false;  // the source's gesture has ended, the target's has not yet
    double durationMs_ = 250.0;
    System::TRefreshTimer<TCaptureObjectTimeLink> timer_;
};

}  // namespace Orvel::DataModel
