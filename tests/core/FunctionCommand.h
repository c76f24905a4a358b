#pragma once

#include "core/Command.h"

#include <functional>
#include <utility>

/// A command that does what the test says. It may be destroyed meanwhile.
class CFunctionCommand : public virtual Orvel::Core::ICommand {
public:
    explicit CFunctionCommand(std::function<void()> action) : action_(std::move(action)) {}

    void Execute() override {
        const auto action = action_;
        action();
    }

private:
    std::function<void()> action_;
};
