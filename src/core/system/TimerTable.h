#pragma once

#include "core/system/CriticalSection.h"

#include <list>
#include <memory>
#include <unordered_map>

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// The timers of one thread, which runs them with `CollectDue` and `RunNextDue`. Any thread may
/// start and stop timers. No lock is held while a command runs.
class CTimerTable {
public:
    CTimerTable();
    ~CTimerTable();

    /// If the command already has a timer, its new period begins now.
    void Start(int periodMs, Core::ICommand* command);
    /// When this returns, the command is not running any more, unless it has stopped itself.
    void Stop(Core::ICommand* command);
    void Clear();

    /// Queues the due timers. Returns the milliseconds until the next timer is due, or -1 if there
    /// are no timers.
    int CollectDue();
    /// Runs the next queued timer, whose command may destroy the table. Returns false if none is
    /// queued.
    bool RunNextDue();

private:
    struct CTimer;

    /// Marks the last run as stopped and returns it, so that the caller can wait for its end.
    /// Returns null on the thread that runs the timers, which would wait for itself.
    std::shared_ptr<CTimer> StopRunOnOtherThread();

    const LONGLONG frequency_;
    CCriticalSection lock_;  // protects all members below, and those of the timers
    std::unordered_map<Core::ICommand*, std::shared_ptr<CTimer>> timers_;
    std::list<std::shared_ptr<CTimer>> due_;
    std::shared_ptr<CTimer> lastRun_;  // may still be running
    DWORD runningThread_ = 0;
};

}  // namespace Orvel::System
