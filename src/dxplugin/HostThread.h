#pragma once

#include "core/Command.h"
#include "core/system/MessageLoop.h"
#include "platform/Threads.h"

#include <memory>
#include <utility>

namespace OrvelExt::DXPlugin {

/// The thread that notifies the host when a model (see `IAudioPluginModel`) has changed a
/// parameter. The models' own thread must not notify the host: the host may wait for the plug-in's
/// lock, whose holder may be waiting for the models' thread. This thread starts with the first such
/// change. Other threads wait for it only when the plug-in is destroyed.
class CHostThread {
public:
    void SetModelThread(DWORD id) { modelThread_ = id; }
    bool IsNeeded() const { return GetCurrentThreadId() == modelThread_; }

    /// Returns false and destroys the command if the thread cannot start.
    bool InvokeAsync(std::unique_ptr<Orvel::Core::ICommand> command) {
        return loop_.Start() && loop_.InvokeAsync(std::move(command));
    }

private:
    DWORD modelThread_ = 0;
    Orvel::System::CMessageLoop loop_;
};

}  // namespace OrvelExt::DXPlugin
