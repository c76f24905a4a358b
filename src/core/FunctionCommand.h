#pragma once

#include "core/Command.h"

#include <functional>
#include <memory>
#include <utility>

namespace Orvel::Core {

/// A command that calls a function, which may destroy the command.
class CFunctionCommand : public virtual ICommand {
public:
    explicit CFunctionCommand(std::function<void()> function) : function_(std::move(function)) {}

    void Execute() override {
        const auto function = function_;
        function();
    }

private:
    std::function<void()> function_;
};

/// For functions that take ownership of a command:
/// `invoker.InvokeAsync(Core::MakeCommand([log] { Show(log); }))`
inline std::unique_ptr<ICommand> MakeCommand(std::function<void()> function) {
    return std::make_unique<CFunctionCommand>(std::move(function));
}

}  // namespace Orvel::Core
