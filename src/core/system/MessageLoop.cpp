#include "core/system/MessageLoop.h"

#include "core/system/InvocationQueue.h"
#include "core/system/TimerTable.h"

#include <atomic>
#include <utility>

namespace Orvel::System {

/// All data that the loop's thread uses. The loop and the thread share this object, since a command
/// may destroy the loop, even before the call that posted the command returns.
struct CMessageLoop::CState {
    CInvocationQueue queue;
    CTimerTable timers;
    CWaitableEvent wake;
    std::atomic<bool> keepRunning{false};
    std::atomic<bool> hasNoThread{false};  // the last start failed
};

CMessageLoop::CMessageLoop()
    : state_(std::make_shared<CState>()),
      thread_(Core::MakeCommand(this, &CMessageLoop::Run)),
      timerSerializer_(this) {}

CMessageLoop::~CMessageLoop() {
    Stop();
    Clear();
}

bool CMessageLoop::InvokeSync(Core::ICommand* command, Core::EOwnership ownership) {
    if (thread_.IsCurrentThread()) {
        const Core::TOwnership<Core::ICommand> holder(command, ownership);
        command->Execute();
        return true;
    }
    const auto state = state_;
    const auto call = state->queue.AddCall(command, ownership);
    state->wake.Set();
    return call && call->Wait();
}

bool CMessageLoop::InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) {
    const auto state = state_;
    if (state->hasNoThread) {
        if (ownership == Core::kOwned) delete command;
        return false;
    }
    state->queue.Add(command, ownership);
    state->wake.Set();
    return true;
}

void CMessageLoop::StartTimer(int periodMs, Core::ICommand* command) {
    const auto state = state_;
    state->timers.Start(periodMs, command);
    state->wake.Set();
}

void CMessageLoop::StopTimer(Core::ICommand*& command, bool deleteAfter) {
    state_->timers.Stop(command);
    if (deleteAfter) delete std::exchange(command, nullptr);
}

bool CMessageLoop::Start() {
    if (state_->keepRunning) return true;
    // The loop cannot be restarted on its own thread, which cannot wait for its own end. It cannot
    // just go on either, since another thread may be waiting for that end.
    if (thread_.IsCurrentThread()) return false;
    thread_.Wait(INFINITE);
    state_->keepRunning = true;
    state_->queue.Open();
    state_->wake.Set();  // for commands that were posted before the start
    const bool started = thread_.Start();
    state_->hasNoThread = !started;
    if (!started) {
        state_->keepRunning = false;
        state_->queue.Close();
    }
    return started;
}

void CMessageLoop::Stop() {
    state_->keepRunning = false;
    state_->wake.Set();
    if (!thread_.IsCurrentThread()) thread_.Wait(INFINITE);
}

void CMessageLoop::Clear() {
    state_->queue.Clear();
    state_->timers.Clear();
}

void CMessageLoop::Run() {
    const std::shared_ptr<CState> state = state_;
    while (state->keepRunning) {
        state->wake.Wait(state->timers.CollectDue());
        // Alternate between commands and timers, so that neither can hold up the other.
        for (bool worked = true; worked && state->keepRunning;) {
            worked = state->queue.RunNext();
            if (state->keepRunning && state->timers.RunNextDue()) worked = true;
        }
    }
    state->queue.Close();
}

}  // namespace Orvel::System
