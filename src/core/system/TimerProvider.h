#pragma once

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// Runs commands periodically. The command identifies its timer and is never owned; it may stop,
/// delete and replace itself while it runs.
///
/// It runs on one thread, which also starts and stops the timers: for the timers of a window that
/// of the window, for threaded ones that of their invoker. Only a message loop, whose commands run
/// on the loop's own thread, takes and gives up timers on any.
class ITimerProvider {
public:
    virtual ~ITimerProvider() = default;

    virtual void StartTimer(int periodMs, Core::ICommand* command) = 0;
    /// When asked also deletes the command and sets the caller's pointer to null.
    virtual void StopTimer(Core::ICommand*& command, bool deleteAfter) = 0;
};

}  // namespace Orvel::System
