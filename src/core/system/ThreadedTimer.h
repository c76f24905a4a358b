#pragma once

#include "core/Enable.h"
#include "core/system/MessageLoop.h"
#include "core/system/MTEventProvider.h"
#include "core/system/TimerWithThreadSynchronization.h"

namespace Orvel::System {

/// Timers that have their own thread to measure the time, but run their commands on the invoker's
/// thread. They are disabled at first. When they are enabled, overdue timers fire at once.
class CThreadedTimer : public virtual ITimerProvider, public virtual Core::IEnable {
public:
    explicit CThreadedTimer(IThreadInvoker* invoker) : timers_(&loop_, invoker) {}

    void StartTimer(int periodMs, Core::ICommand* command) override {
        timers_.StartTimer(periodMs, command);
    }
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override {
        timers_.StopTimer(command, deleteAfter);
    }

    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    /// Stays disabled if no thread can be created.
    void SetEnabled(bool enabled) override;

private:
    CMessageLoop loop_;
    CTimerWithThreadSynchronization timers_;
    bool enabled_ = false;
    CMTEventProvider enableChanged_;
};

}  // namespace Orvel::System
