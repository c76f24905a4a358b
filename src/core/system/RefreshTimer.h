#pragma once

#include "core/Change.h"
#include "core/Command.h"
#include "core/RefreshTime.h"
#include "core/system/TimerProvider.h"

#include <algorithm>

namespace Orvel::System {

/// Calls a member function of an object periodically. Make it a member of that object:
/// `System::TRefreshTimer<CMeter> refresh_{timers, this, &CMeter::Refresh, 50};`
/// Setting another period restarts the timer. If `timers` is null, the function is never called.
template <class T>
class TRefreshTimer : public virtual Core::IRefreshTime {
public:
    template <class TMethod>
    TRefreshTimer(ITimerProvider* timers, T* object, TMethod method, int periodMs)
        : timers_(timers), tick_(object, method), periodMs_(std::max(periodMs, 1)) {
        Start();
    }
    ~TRefreshTimer() override { Stop(); }

    TRefreshTimer(const TRefreshTimer&) = delete;
    TRefreshTimer& operator=(const TRefreshTimer&) = delete;

    /// The member function may call this, too.
    void SetRefreshTime(int periodMs) override {
        if (!Core::Change(periodMs_, std::max(periodMs, 1))) return;
        Stop();
        Start();
    }
    int GetRefreshTime() const override { return periodMs_; }

private:
    void Start() {
        if (timers_) timers_->StartTimer(periodMs_, &tick_);
    }
    void Stop() {
        Core::ICommand* command = &tick_;
        if (timers_) timers_->StopTimer(command, false);
    }

    ITimerProvider* timers_;
    Core::TCommand<T> tick_;
    int periodMs_;
};

}  // namespace Orvel::System
