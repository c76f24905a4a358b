#pragma once

#include "core/system/Thread.h"
#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"
#include "core/system/TimerSerializer.h"

#include <memory>

namespace Orvel::System {

/// A thread that runs timers and the commands that other threads post, and sleeps in between. After
/// it was stopped, it can be started again; it keeps its timers meanwhile.
class CMessageLoop : public virtual IThreadInvoker, public virtual ITimerProvider {
public:
    CMessageLoop();
    /// Waits for the thread to end. If a command of the loop itself destroys the loop, the thread
    /// ends when that command returns.
    ~CMessageLoop() override;

    /// On the loop's own thread, `InvokeSync` runs the command at once.
    using IThreadInvoker::InvokeAsync;
    using IThreadInvoker::InvokeSync;
    bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) override;
    /// While the loop is stopped, commands wait for the next start. Returns false if the last start
    /// failed.
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override;

    /// If the command already has a timer, restarts it with the new period.
    void StartTimer(int periodMs, Core::ICommand* command) override;
    /// When this returns, the command is not running any more, unless this was called on the loop's
    /// own thread.
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

    /// Returns false if no thread can be created, or if this is called after `Stop` by a command
    /// that is still running on the loop's thread.
    bool Start();
    /// Waits for the thread to end, except on that thread itself.
    void Stop();
    /// Drops all commands and timers.
    void Clear();

    /// A provider for timers whose elapsed time can be reset together. Resetting them does not
    /// affect the loop's other timers. Use it only on the loop's thread.
    CTimerSerializer& GetTimerSerializer() { return timerSerializer_; }

private:
    struct CState;

    void Run();

    std::shared_ptr<CState> state_;
    CCommandThread thread_;
    CTimerSerializer timerSerializer_;
};

/// A loop that its constructor starts. If no thread can be created, its invocations return false.
class CMessageLoopThread : public CMessageLoop {
public:
    CMessageLoopThread() { Start(); }
};

}  // namespace Orvel::System
