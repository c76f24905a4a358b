#include "core/system/ThreadInvokerSerializer.h"

#include <algorithm>

namespace Orvel::System {

using Core::CAutoLock;

bool CThreadInvokerSerializer::InvokeSync(Core::ICommand* command, bool deleteAfter) {
    return invoker_->InvokeSync(command, deleteAfter);
}

bool CThreadInvokerSerializer::InvokeAsync(Core::ICommand* command, bool deleteAfter) {
    queue_.Add(command, deleteAfter);
    return true;
}

void CThreadInvokerSerializer::Start() {
    started_ = true;
    timers_->StartTimer(refreshTime_, this);
}

void CThreadInvokerSerializer::Stop() {
    started_ = false;
    Core::ICommand* tick = this;
    timers_->StopTimer(tick, false);
}

void CThreadInvokerSerializer::Clear() {
    const CAutoLock lock(&runLock_);
    queue_.Clear();
}

void CThreadInvokerSerializer::SetRefreshTime(int periodMs) {
    periodMs = std::max(periodMs, 1);
    if (periodMs == refreshTime_) return;
    refreshTime_ = periodMs;
    if (!started_) return;
    Stop();
    Start();
}

void CThreadInvokerSerializer::Execute() {
    const CAutoLock lock(&runLock_);
    while (started_ && queue_.RunNext()) {
    }
}

}  // namespace Orvel::System
