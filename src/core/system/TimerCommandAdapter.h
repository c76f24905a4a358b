#pragma once

#include "core/Command.h"
#include "core/RefreshTime.h"
#include "core/system/TimerProvider.h"

#include <memory>

namespace Orvel::System {

/// Runs its command once, at the next tick, however often it was executed since the last.
class CTimerCommandAdapter : public virtual Core::ICommand, public virtual Core::IRefreshTime {
public:
    CTimerCommandAdapter(ITimerProvider* timers, std::unique_ptr<Core::ICommand> command);
    ~CTimerCommandAdapter() override;

    CTimerCommandAdapter(const CTimerCommandAdapter&) = delete;
    CTimerCommandAdapter& operator=(const CTimerCommandAdapter&) = delete;

    void Execute() override { pending_ = true; }
    virtual void OnTimer();

    void SetRefreshTime(int periodMs) override;
    int GetRefreshTime() const override { return refreshTime_; }

private:
    bool pending_ = false;
    ITimerProvider* timers_;
    std::unique_ptr<Core::ICommand> command_;
    Core::ICommand* tick_ = nullptr;
    int refreshTime_;
};

}  // namespace Orvel::System
