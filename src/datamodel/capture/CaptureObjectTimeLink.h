#pragma once

#include "core/system/PreciseCPUWatch.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/capture/CaptureObjectLink.h"

#include <algorithm>
#include <utility>

namespace Orvel::DataModel {

/// A link whose target glides to the source's value: it changes gradually, over a fixed time. If
/// the link is disabled or paused, it still finishes the glide. The gesture on the target ends only
/// when the glide does, so that a host records all of it.
template <class TSource, class TTarget>
class TCaptureObjectTimeLink : public TBaseCaptureObjectLink<TSource, TTarget>,
                               public virtual Core::IRefreshTime {
    using TBase = TBaseCaptureObjectLink<TSource, TTarget>;

public:
    /// Sets how long the target takes to reach a new value. If 0, it jumps there.
    void SetDuration(int durationMs) { durationMs_ = durationMs; }
    void SetRefreshTime(int periodMs) override { timer_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

    /// From now on, the target jumps to each new value, too.
    void FinishGlides() override {
        durationMs_ = 0.0;
        Step();
    }

    /// Whether the link is writing its target at this moment.
    bool IsStepping() const { return stepping_; }
    /// Returns true while a link on this thread moves its target as part of a gesture, which may
    /// have ended on the source.
    static bool IsGlidingInGesture() { return isGlidingInGesture_; }

protected:
    /// The timers must outlive the link.
    explicit TCaptureObjectTimeLink(System::ITimerProvider* timers)
        : timer_(timers, this, &TCaptureObjectTimeLink::Glide, kRefreshTimeMs) {}

    /// Stores the start and the end value. Returns false if they are equal.
    virtual bool StartTransition() = 0;
    /// Returns whether the end value is still the source's value.
    virtual bool IsOnItsWay() const = 0;
    /// Writes the target for a progress in [0, 1]. Returns false, and writes nothing, if the
    /// glide is over.
    virtual bool StepTransition(double progress) = 0;

    void TransferValue() override {
        // If the source follows the target, each step also changes the source. That must not
        // restart the glide.
        if (stepping_ && inTransition_ && IsOnItsWay()) return;
        // If the source changes during a glide, the time counts from the last step. If it counted
        // from now, the target would not move while the source keeps changing. But it does count
        // from now if a glide made the change: two values that glide towards each other would
        // otherwise meet halfway, and never arrive.
        if (!inTransition_ || isAnyGliding_) lastStep_.Start();
        watch_ = lastStep_;
        inTransition_ = StartTransition();
        if (inTransition_ && durationMs_ <= 0.0) {
            Step();
        } else {
            EndPendingCapture();
        }
    }
    /// A new target ends the glide.
    void OnTargetChanged() override { inTransition_ = endPending_ = false; }
    void OnBeginCapture() override {
        // Only a new gesture cancels the pending end. If the source follows the target, a gesture
        // on the source may also begin because a link resumes the one on the target.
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
        Step();  // may destroy the link
        isAnyGliding_ = wasAnyGliding;
    }
    void Step() {
        if (!inTransition_) return;
        const double progress = GetProgress();
        lastStep_.Start();
        if (progress == 1.0) inTransition_ = false;  // first: a listener may start the next glide
        const bool wasStepping = std::exchange(stepping_, true);
        const bool wasGesture = isGlidingInGesture_;
        this->WhileAlive([&] { this->ContinueTargetCapture(); },
                         [&] {
                             isGlidingInGesture_ =
                                 this->GetTarget() && this->GetTarget()->IsCaptured();
                             if (!StepTransition(progress)) inTransition_ = false;
                         },
                         [&] {
                             stepping_ = wasStepping;
                             EndPendingCapture();
                         });
        isGlidingInGesture_ = wasGesture;
    }
    void EndPendingCapture() {
        if (!inTransition_ && std::exchange(endPending_, false)) TBase::OnEndCapture();
    }

    inline static thread_local bool isAnyGliding_ = false;  // true while a timer moves a target
    inline static thread_local bool isGlidingInGesture_ = false;

    System::CPreciseCPUWatch watch_;
    System::CPreciseCPUWatch lastStep_;
    bool inTransition_ = false;
    bool stepping_ = false;
    bool endPending_ = false;  // the source's gesture has ended, the target's has not yet
    double durationMs_ = 250.0;
    System::TRefreshTimer<TCaptureObjectTimeLink> timer_;
};

}  // namespace Orvel::DataModel
