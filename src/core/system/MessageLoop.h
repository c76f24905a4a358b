#pragma once

#include "core/system/Thread.h"
#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"
#include "core/system/TimerSerializer.h"

#include <memory>

namespace Orvel::System {

/// A thread that runs the commands of other threads and fires timers. In between it sleeps until
/// the next of them. It can be started again after it was stopped and keeps its timers meanwhile.
class CMessageLoop : public virtual IThreadInvoker, public virtual ITimerProvider {
public:
    CMessageLoop();
    /// Waits for the thread. On that thread itself, the loop ends when its command returns.
    ~CMessageLoop() override;

    /// On the loop's own thread the command runs at once.
    using IThreadInvoker::InvokeAsync;
    using IThreadInvoker::InvokeSync;
    bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) override;
    /// While the loop is stopped the command waits for the next start.
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override;

    /// A started command gets a new period.
    void StartTimer(int periodMs, Core::ICommand* command) override;
    /// On any other thread than the loop's own, the command is not running when this returns.
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

    /// False when there can be no thread, and in the last command of a loop that was stopped.
    bool Start();
    /// Waits for the thread to end, except on that thread itself.
    void Stop();
    /// Drops all commands and timers.
    void Clear();

    /// The provider for timers whose elapsed time is reset together, which those of the loop itself
    /// do not take part in. It belongs to the loop's thread.
    CTimerSerializer& GetTimerSerializer() { return timerSerializer_; }

private:
    struct CState;

    void Run();

    std::shared_ptr<CState> state_;
    CCommandThread thread_;
    CTimerSerializer timerSerializer_;
};

/// A loop that runs from the start. Without a thread its invocations return false.
class CMessageLoopThread : public CMessageLoop {
public:
    CMessageLoopThread() { Start(); }
};

}  // namespace Orvel::System
