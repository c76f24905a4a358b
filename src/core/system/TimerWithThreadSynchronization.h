#pragma once

#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"

#include <unordered_map>

namespace Orvel::System {

/// Runs commands periodically on the invoker's thread, although the given timer provider runs on
/// another thread. Start and stop timers on the invoker's thread. A command never runs after its
/// timer was stopped.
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
    // The provider runs these adapters instead of the commands, and deletes them.
    std::unordered_map<Core::ICommand*, Core::ICommand*> adapters_;
};

}  // namespace Orvel::System
