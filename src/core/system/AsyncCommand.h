#pragma once

#include "core/FunctionCommand.h"
#include "core/system/AliveMark.h"
#include "core/system/ThreadInvoker.h"

namespace Orvel::System {

/// Each execution posts one call of a member function to another thread, and returns at once. The
/// command must be destroyed on that other thread. Calls that are still waiting are then dropped.
template <class T>
class TAsyncCommand : public virtual Core::ICommand {
public:
    template <class TMethod>
    TAsyncCommand(IThreadInvoker* invoker, T* object, TMethod method)
        : command_(object, method), invoker_(invoker) {}

    void Execute() override {
        invoker_->InvokeAsync(Core::MakeCommand([this, alive = alive_.Watch()] {
            if (!alive.expired()) command_.Execute();
        }));
    }

private:
    Core::TCommand<T> command_;
    IThreadInvoker* invoker_;
    CAliveMark alive_;
};

}  // namespace Orvel::System
