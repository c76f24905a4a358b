/*
 * Drives many periodic commands from one timer of another provider, whose period is the greatest
 * common divisor of theirs. Starting or stopping a command recomputes that period and restarts the
 * shared timer if it has changed. Each tick adds the period to the elapsed time of the live
 * entries and runs those that are due.
 */
#include "core/system/TimerSerializer.h"

#include <algorithm>
#include <limits>
#include <numeric>
#include <utility>

namespace Orvel::System {

namespace {

constexpr int kStepMs = 10;

// The upper clamp keeps the addition from overflowing. 25 gives (25 + 9) / 10 * 10 = 30, and 0 or
// less gives 10.
int RoundUpToStep(int periodMs) {
    constexpr int kLargest = std::numeric_limits<int>::max() - kStepMs;
    return (std::clamp(periodMs, kStepMs, kLargest) + kStepMs - 1) / kStepMs * kStepMs;
}

}  // namespace

void CTimerSerializer::StartTimer(int periodMs, Core::ICommand* command) {
    entries_.push_back({command, 0, RoundUpToStep(periodMs)});
    UpdateBasePeriod();
}

void CTimerSerializer::StopTimer(Core::ICommand*& command, bool deleteAfter) {
    for (CEntry& entry : entries_) {
        if (entry.command != command) continue;
        entry.command = nullptr;
        if (!deleteAfter) break;
    }
    if (runningTicks_ == 0) DropStopped();
    if (deleteAfter) delete std::exchange(command, nullptr);
    UpdateBasePeriod();
}

void CTimerSerializer::UpdateBasePeriod() {
    // gcd(0, p) is p, so 0 is a neutral start. Periods of 20 and 50 give 10.
    int period = 0;
    for (const CEntry& entry : entries_) {
        if (entry.command) period = std::gcd(period, entry.period);
    }
    const bool changed = std::exchange(basePeriod_, period) != period;
    // Leaves `enabled_` as it is, so that the next new timer changes the period and restarts the
    // tick.
    if (period == 0) {
        Core::ICommand* tick = this;
        timers_->StopTimer(tick, false);
    } else if (changed && enabled_) {
        SetEnabled(false);
        SetEnabled(true);
    }
}

void CTimerSerializer::SetEnabled(bool enabled) {
    if (enabled == enabled_) return;
    enabled_ = enabled;
    Core::ICommand* tick = this;
    if (enabled && basePeriod_ != 0) {
        timers_->StartTimer(basePeriod_, tick);
    } else {
        timers_->StopTimer(tick, false);
    }
    enableChanged_.Notify();
}

void CTimerSerializer::SetTimerProvider(ITimerProvider* timers) {
    SetEnabled(false);
    timers_ = timers;
    SetEnabled(true);
}

void CTimerSerializer::ResetElapsed() {
    for (CEntry& entry : entries_) entry.elapsed = 0;
}

void CTimerSerializer::Execute() {
    // Commands may start and stop timers, and even destroy the serializer. New timers wait for the
    // next tick.
    const std::weak_ptr<void> alive = alive_.Watch();
    // Read once, since a command may change `basePeriod_` during the loop.
    const int elapsed = basePeriod_;
    const std::size_t count = entries_.size();
    ++runningTicks_;
    for (std::size_t i = 0; i < count; ++i) {
        CEntry& entry = entries_[i];
        if (!entry.command) continue;
        entry.elapsed += elapsed;
        if (entry.elapsed < entry.period) continue;
        // Reset before the call: the command may add a timer, and growth of the vector would
        // invalidate `entry`.
        entry.elapsed = 0;
        entry.command->Execute();
        if (alive.expired()) return;
    }
    if (--runningTicks_ == 0) DropStopped();
}

void CTimerSerializer::DropStopped() {
    std::erase_if(entries_, [](const CEntry& entry) { return !entry.command; });
}

}  // namespace Orvel::System
