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

/// Commands that wait for the thread that runs them, first in, first out. Any thread may add
/// commands.
class CInvocationQueue {
public:
    /// A synchronous call, whose caller waits for its end.
    class CCall {
    public:
        /// Waits until the command has run, or returns false if it was dropped. In both cases, an
        /// owned command has been deleted.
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
    /// Returns null while the queue is closed.
    std::shared_ptr<CCall> AddCall(Core::ICommand* command, Core::EOwnership ownership);
    /// Runs the next command, which may destroy the queue. Returns false if there is none.
    bool RunNext();

    /// Accepts synchronous calls, since a thread is about to run them.
    void Open();
    /// Drops the waiting synchronous calls and accepts no new ones, since the thread ends.
    /// Asynchronous commands wait for the next thread.
    void Close();
    /// Drops all commands.
    void Clear();

private:
    struct CInvocation;

    CCriticalSection lock_;
    std::list<CInvocation> invocations_;
    bool open_ = false;
};

}  // namespace Orvel::System
