/*
 * Queues asynchronous commands until a timer tick, when `Execute` drains the queue. `InvokeSync`
 * bypasses the queue, so it can overtake commands that are already waiting.
 */
#include "core/system/ThreadInvokerSerializer.h"

#include <algorithm>

namespace Orvel::System {

using Core::CAutoLock;

bool CThreadInvokerSerializer::InvokeSync(Core::ICommand* command, Core::EOwnership ownership) {
    return invoker_->InvokeSync(command, ownership);
}

bool CThreadInvokerSerializer::InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) {
    state_->queue.Add(command, ownership);
    return true;
}

void CThreadInvokerSerializer::Start() {
    if (state_->started.exchange(true)) return;
    timers_->StartTimer(refreshTime_, this);
}

void CThreadInvokerSerializer::Stop() {
    state_->started = false;
    Core::ICommand* tick = this;
    timers_->StopTimer(tick, false);
}

void CThreadInvokerSerializer::Clear() {
    // Waits for a tick on another thread; the lock is recursive, so a command may also clear the
    // queue.
    const CAutoLock lock(&state_->runLock);
    state_->queue.Clear();
}

void CThreadInvokerSerializer::SetRefreshTime(int periodMs) {
    periodMs = std::max(periodMs, 1);
    if (periodMs == refreshTime_) return;
    refreshTime_ = periodMs;
    // While stopped, the new period just waits for the next `Start`.
    if (!state_->started) return;
    Stop();
    Start();
}

void CThreadInvokerSerializer::Execute() {
    const std::shared_ptr<CState> state = state_;
    const CAutoLock lock(&state->runLock);
    // `started` is checked before each command, so a command that calls `Stop` leaves the rest
    // queued.
    while (state->started && state->queue.RunNext()) {
    }
}

}  // namespace Orvel::System
