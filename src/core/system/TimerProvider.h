#pragma once

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// Runs commands periodically. The command identifies its timer and is never owned; it may stop,
/// delete and replace itself while it runs.
class ITimerProvider {
public:
    virtual ~ITimerProvider() = default;

    virtual void StartTimer(int periodMs, Core::ICommand* command) = 0;
    /// When asked also deletes the command and sets the caller's pointer to null.
    virtual void StopTimer(Core::ICommand*& command, bool deleteAfter) = 0;
};

}  // namespace Orvel::System
