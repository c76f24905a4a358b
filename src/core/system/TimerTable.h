#pragma once

#include "core/system/CriticalSection.h"

#include <list>
#include <memory>
#include <unordered_map>

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// The timers of one thread, which asks for the due ones and runs them. Any thread may start and
/// stop some; no lock is held while a command runs.
class CTimerTable {
public:
    CTimerTable();
    ~CTimerTable();

    /// A command that has a timer gets its new period, counted from now.
    void Start(int periodMs, Core::ICommand* command);
    /// The command is not running any more when this returns, except to itself.
    void Stop(Core::ICommand* command);
    void Clear();

    /// Puts the due timers in line. Returns the milliseconds until the next is due, -1 without one.
    int CollectDue();
    /// False when none was in line. The command may destroy the table.
    bool RunNextDue();

private:
    struct CTimer;

    /// Marks the last run as stopped and returns it, for the caller to wait for its end. Null on
    /// the thread that runs the timers, which would wait for itself.
    std::shared_ptr<CTimer> StopRunOnOtherThread();

    const LONGLONG frequency_;
    CCriticalSection lock_;  // guards everything below and the timers' own state
    std::unordered_map<Core::ICommand*, std::shared_ptr<CTimer>> timers_;
    std::list<std::shared_ptr<CTimer>> due_;
    std::shared_ptr<CTimer> lastRun_;  // may still be running
    DWORD runningThread_ = 0;
};

}  // namespace Orvel::System
