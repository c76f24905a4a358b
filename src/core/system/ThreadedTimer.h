#pragma once

#include "core/Enable.h"
#include "core/system/MessageLoop.h"
#include "core/system/MTEventProvider.h"
#include "core/system/TimerWithThreadSynchronization.h"

namespace Orvel::System {

/// Timers whose ticks come from a thread of their own, while every command runs on the invoker's
/// thread. A new one is disabled; timers that are overdue when it is enabled fire at once.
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
    /// Stays disabled when there can be no thread.
    void SetEnabled(bool enabled) override;

private:
    CMessageLoop loop_;
    CTimerWithThreadSynchronization timers_;
    bool enabled_ = false;
    CMTEventProvider enableChanged_;
};

}  // namespace Orvel::System
