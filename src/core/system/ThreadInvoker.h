#pragma once

#include "core/FunctionCommand.h"
#include "core/Ownership.h"

#include <memory>

namespace Orvel::System {

/// Runs commands on another thread. An owned command is deleted after it has run, or as soon as it
/// is certain that it will never run.
class IThreadInvoker {
public:
    virtual ~IThreadInvoker() = default;

    /// Waits until the command has run. Returns false if it did not run, which is normal at
    /// shutdown.
    virtual bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) = 0;
    virtual bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) = 0;

    bool InvokeSync(std::unique_ptr<Core::ICommand> command) {
        return InvokeSync(command.release(), Core::kOwned);
    }
    bool InvokeAsync(std::unique_ptr<Core::ICommand> command) {
        return InvokeAsync(command.release(), Core::kOwned);
    }
};

/// Calls a function on the other thread and waits for its end: `CallSync(invoker, [&] { ... })`.
template <class F>
bool CallSync(IThreadInvoker& invoker, F function) {
    Core::CFunctionCommand call(std::ref(function));
    return invoker.InvokeSync(&call, Core::kBorrowed);
}

}  // namespace Orvel::System
