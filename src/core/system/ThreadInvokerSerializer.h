#pragma once

#include "core/Command.h"
#include "core/RefreshTime.h"
#include "core/system/InvocationQueue.h"
#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"

#include <atomic>
#include <memory>

namespace Orvel::System {

/// Collects asynchronous invocations and runs them together on a timer. What they invoke in turn
/// runs in the same tick. Its owner stops it before it destroys it.
class CThreadInvokerSerializer : public virtual IThreadInvoker,
                                 public virtual Core::ICommand,
                                 public virtual Core::IRefreshTime {
public:
    CThreadInvokerSerializer(IThreadInvoker* invoker, ITimerProvider* timers)
        : timers_(timers), invoker_(invoker) {}
    ~CThreadInvokerSerializer() override { Clear(); }

    /// Passed on to the other invoker.
    using IThreadInvoker::InvokeAsync;
    using IThreadInvoker::InvokeSync;
    bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) override;
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override;

    void Start();
    void Stop();
    /// Drops what has not run.
    void Clear();

    void SetRefreshTime(int periodMs) override;
    int GetRefreshTime() const override { return refreshTime_; }

    /// The timer's tick.
    void Execute() override;

private:
    struct CState {
        CInvocationQueue queue;
        CCriticalSection runLock;  // held by a tick, so that nothing runs any more after `Clear`
        std::atomic<bool> started{false};
    };

    // A tick shares it, because a command may destroy the serializer.
    std::shared_ptr<CState> state_ = std::make_shared<CState>();
    ITimerProvider* timers_;
    IThreadInvoker* invoker_;
    int refreshTime_ = 50;
};

}  // namespace Orvel::System
