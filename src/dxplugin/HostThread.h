#pragma once

#include "core/Command.h"
#include "core/system/MessageLoop.h"
#include "platform/Threads.h"

#include <memory>
#include <utility>

namespace OrvelExt::DXPlugin {

/// Where the host hears what a model moves. Whoever holds the filter's lock may wait for the thread
/// of the models, and the host may wait for that lock. Nobody waits for this one, unless the filter
/// goes, and it begins when a model first moves something.
class CHostThread {
public:
    void SetModelThread(DWORD id) { modelThread_ = id; }
    bool IsNeeded() const { return GetCurrentThreadId() == modelThread_; }

    /// False, and the command is gone, when there can be no thread.
    bool InvokeAsync(std::unique_ptr<Orvel::Core::ICommand> command) {
        return loop_.Start() && loop_.InvokeAsync(std::move(command));
    }

private:
    DWORD modelThread_ = 0;
    Orvel::System::CMessageLoop loop_;
};

}  // namespace OrvelExt::DXPlugin
