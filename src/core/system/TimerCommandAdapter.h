#pragma once

#include "core/Command.h"
#include "core/system/RefreshTimer.h"

#include <atomic>
#include <memory>
#include <utility>

namespace Orvel::System {

/// Runs its command once at the next tick of a timer, no matter how often `Execute` was called
/// since the last tick. Any thread may call `Execute`.
class CTimerCommandAdapter : public virtual Core::ICommand, public virtual Core::IRefreshTime {
public:
    CTimerCommandAdapter(ITimerProvider* timers, std::unique_ptr<Core::ICommand> command)
        : command_(std::move(command)), timer_(timers, this, &CTimerCommandAdapter::OnTimer, 50) {}

    void Execute() override { pending_ = true; }
    virtual void OnTimer() {
        if (pending_.exchange(false)) command_->Execute();
    }

    void SetRefreshTime(int periodMs) override { timer_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

private:
    std::atomic<bool> pending_ = false;
    std::unique_ptr<Core::ICommand> command_;
    TRefreshTimer<CTimerCommandAdapter> timer_;
};

}  // namespace Orvel::System
