#pragma once

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// Runs commands on another thread. With `deleteAfter` the invoker owns the command and deletes it
/// once it has run, or at once when it will never run.
class IThreadInvoker {
public:
    virtual ~IThreadInvoker() = default;

    /// Returns when the command has run; false when it did not, which is normal at shutdown.
    virtual bool InvokeSync(Core::ICommand* command, bool deleteAfter) = 0;
    virtual bool InvokeAsync(Core::ICommand* command, bool deleteAfter) = 0;
};

}  // namespace Orvel::System
