#pragma once

#include "core/Command.h"
#include "core/RefreshTime.h"
#include "core/system/InvocationQueue.h"
#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"

#include <atomic>
#include <memory>

namespace Orvel::System {

/// Collects asynchronous invocations and runs them together at the next tick of a timer. Commands
/// that are added during a tick run in the same tick. Call `Stop` before destroying this object.
class CThreadInvokerSerializer : public virtual IThreadInvoker,
                                 public virtual Core::ICommand,
                                 public virtual Core::IRefreshTime {
public:
    CThreadInvokerSerializer(IThreadInvoker* invoker, ITimerProvider* timers)
        : timers_(timers), invoker_(invoker) {}
    ~CThreadInvokerSerializer() override { Clear(); }

    /// `InvokeSync` does not wait for the timer: it uses the constructor's `invoker`.
    using IThreadInvoker::InvokeAsync;
    using IThreadInvoker::InvokeSync;
    bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) override;
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override;

    void Start();
    void Stop();
    /// Drops all waiting commands.
    void Clear();

    void SetRefreshTime(int periodMs) override;
    int GetRefreshTime() const override { return refreshTime_; }

    /// Runs the waiting commands. The timer calls this at each tick.
    void Execute() override;

private:
    struct CState {
        CInvocationQueue queue;
        CCriticalSection runLock;  // held during a tick, so that no command runs after `Clear`
        std::atomic<bool> started{false};
    };

    // Shared with a running tick, since a command may destroy the serializer.
    std::shared_ptr<CState> state_ = std::make_shared<CState>();
    ITimerProvider* timers_;
    IThreadInvoker* invoker_;
    int refreshTime_ = 50;
};

}  // namespace Orvel::System
