/*
 * Runs the command at most once per timer tick, and only if `pending_` is set.
 */
#include "core/system/TimerCommandAdapter.h"

#include <algorithm>

namespace Orvel::System {

CTimerCommandAdapter::CTimerCommandAdapter(ITimerProvider* timers,
                                           std::unique_ptr<Core::ICommand> command)
    : timers_(timers), command_(std::move(command)) {
    CTimerCommandAdapter::SetRefreshTime(50);
}

CTimerCommandAdapter::~CTimerCommandAdapter() { timers_->StopTimer(tick_, true); }

void CTimerCommandAdapter::OnTimer() {
    if (!pending_) return;
    // Cleared first, so that if the flag is set again while the command runs, the next tick runs
    // it again.
    pending_ = false;
    command_->Execute();
}

void CTimerCommandAdapter::SetRefreshTime(int periodMs) {
    if (tick_) timers_->StopTimer(tick_, true);
    refreshTime_ = std::max(periodMs, 1);
    // The provider gets a raw pointer, which `StopTimer` deletes when its second argument is true.
    tick_ = Core::MakeCommand(this, &CTimerCommandAdapter::OnTimer).release();
    timers_->StartTimer(refreshTime_, tick_);
}

}  // namespace Orvel::System
