#pragma once

#include "core/Ownership.h"
#include "core/system/CriticalSection.h"
#include "core/system/Event.h"

#include <list>
#include <memory>

namespace Orvel::Core {
class ICommand;
}

namespace Orvel::System {

/// Commands that wait for their thread, first in first out. Any thread may add some.
class CInvocationQueue {
public:
    /// What the caller of a synchronous invocation waits for.
    class CCall {
    public:
        /// Returns when the command has run, or with false when it was dropped. An owned command
        /// is gone by then.
        bool Wait() {
            over_.Wait();
            return ran_;
        }

    private:
        friend class CInvocationQueue;

        CEvent over_;
        bool ran_ = false;
    };

    CInvocationQueue();
    ~CInvocationQueue();

    void Add(Core::ICommand* command, Core::EOwnership ownership);
    /// Null while the queue is closed.
    std::shared_ptr<CCall> AddCall(Core::ICommand* command, Core::EOwnership ownership);
    /// False when there was none. The command may destroy the queue.
    bool RunNext();

    /// The thread that will run the calls begins.
    void Open();
    /// It ends: waiting calls are dropped, other commands stay for the next one.
    void Close();
    /// Drops everything.
    void Clear();

private:
    struct CInvocation;

    CCriticalSection lock_;
    std::list<CInvocation> invocations_;
    bool open_ = false;
};

}  // namespace Orvel::System
