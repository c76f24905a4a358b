#pragma once

#include "core/Change.h"
#include "core/Command.h"
#include "core/RefreshTime.h"
#include "core/system/TimerProvider.h"

#include <algorithm>

namespace Orvel::System {

/// A member that runs a member function of its object periodically while both live:
/// `System::TRefreshTimer<CMeter> refresh_{timers, this, &CMeter::Refresh, 50};`
/// Each new period counts from the moment it is set. Without timers it never runs.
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

    /// Also from within the member function.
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
