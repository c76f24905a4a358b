#include "core/system/Thread.h"

#include "core/system/Event.h"

namespace Orvel::System {

struct CThread::CLaunch {
    CThread& thread;
    CEvent begun;
};

HANDLE CThread::Start() {
    CloseHandle(handle_);
    CLaunch launch{*this, {}};
    handle_ = CreateThread(Run, &launch);
    if (handle_) launch.begun.Wait();
    return handle_;
}

DWORD CThread::Run(void* argument) {
    auto& launch = *static_cast<CLaunch*>(argument);
    const auto function = launch.thread.function_;
    void* const functionArgument = launch.thread.argument_;
    launch.thread.id_ = GetCurrentThreadId();
    // From here on, only use locals: `Start` destroys the launch, and the function may destroy the
    // thread object.
    launch.begun.Set();
    return function && function(functionArgument);
}

bool CCommandThread::Execute(void* thread) {
    static_cast<CCommandThread*>(thread)->command_->Execute();
    return false;
}

}  // namespace Orvel::System
