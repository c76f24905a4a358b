#pragma once

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// Runs commands periodically. A timer is identified by its command, which is never owned. A
/// running command may stop, delete and replace itself.
///
/// All commands of a provider run on one thread: the window's for the timers of a window, the
/// invoker's for a `CThreadedTimer`. Start and stop timers on that thread, too. Only with a
/// `CMessageLoop`, any thread may start and stop timers.
class ITimerProvider {
public:
    virtual ~ITimerProvider() = default;

    virtual void StartTimer(int periodMs, Core::ICommand* command) = 0;
    /// If `deleteAfter` is set, also deletes the command and sets the caller's pointer to null.
    virtual void StopTimer(Core::ICommand*& command, bool deleteAfter) = 0;
};

}  // namespace Orvel::System
