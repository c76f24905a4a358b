#pragma once

#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"

#include <unordered_map>

namespace Orvel::System {

/// Takes the ticks of a provider on one thread to the commands on another, the invoker's, where
/// timers are also started and stopped. A command never runs once its timer is stopped.
class CTimerWithThreadSynchronization : public virtual ITimerProvider {
public:
    CTimerWithThreadSynchronization(ITimerProvider* timers, IThreadInvoker* invoker)
        : timers_(timers), invoker_(invoker) {}
    ~CTimerWithThreadSynchronization() override;

    CTimerWithThreadSynchronization(const CTimerWithThreadSynchronization&) = delete;
    CTimerWithThreadSynchronization& operator=(const CTimerWithThreadSynchronization&) = delete;

    void StartTimer(int periodMs, Core::ICommand* command) override;
    void StopTimer(Core::ICommand*& command, bool deleteAfter) override;

private:
    class CThreadSyncCommandAdapter;

    ITimerProvider* timers_;
    IThreadInvoker* invoker_;
    // The adapters stand in for their commands at the provider, which deletes them.
    std::unordered_map<Core::ICommand*, Core::ICommand*> adapters_;
};

}  // namespace Orvel::System
