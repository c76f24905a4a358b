#pragma once

#include "core/Command.h"
#include "core/system/MessageLoop.h"

#include <memory>
#include <mutex>
#include <utility>

namespace OrvelExt::DXPlugin {

/// The thread that nobody waits for: hosts may wait there for any other. The whole module shares
/// it, and it begins with the first command.
class CHostThread {
public:
    /// Each command holds an object of the module and so keeps that loaded. False, and the command
    /// is gone, when there can be no thread.
    static bool InvokeAsync(std::unique_ptr<Orvel::Core::ICommand> command) {
        std::lock_guard lock(lock_);
        if (!loop_) loop_ = new Orvel::System::CMessageLoop;
        return loop_->Start() && loop_->InvokeAsync(std::move(command));
    }
    /// For a module that may be unloaded: no object is left, so there are no commands either.
    static void End() {
        std::lock_guard lock(lock_);
        delete std::exchange(loop_, nullptr);
    }

private:
    inline static std::mutex lock_;
    /// Only a pointer: a process that ends with the module in it must not wait for the host.
    inline static Orvel::System::CMessageLoop* loop_ = nullptr;
};

}  // namespace OrvelExt::DXPlugin
