/*
 * Passes commands between threads in a locked list. An entry may carry a shared `CCall`, and its
 * destructor signals the end of that call, so a caller wakes whether its command ran or was
 * dropped. Removal moves entries into a local list first, so that the destructors of commands run
 * outside the lock.
 */
#include "core/system/InvocationQueue.h"

#include "core/Command.h"

namespace Orvel::System {

using Core::CAutoLock;

struct CInvocationQueue::CInvocation {
    CInvocation(Core::ICommand* command, Core::EOwnership ownership, std::shared_ptr<CCall> call)
        : command(command, ownership), call(std::move(call)) {}
    ~CInvocation() {
        // Deletes an owned command before the signal, so that it is gone when the waiting caller
        // wakes.
        command.Reset(nullptr, Core::kOwned);
        if (call) call->over_.Set();
    }

    Core::TOwnership<Core::ICommand> command;
    std::shared_ptr<CCall> call;
};

CInvocationQueue::CInvocationQueue() = default;
CInvocationQueue::~CInvocationQueue() = default;

void CInvocationQueue::Add(Core::ICommand* command, Core::EOwnership ownership) {
    const CAutoLock lock(&lock_);
    invocations_.emplace_back(command, ownership, nullptr);
}

std::shared_ptr<CInvocationQueue::CCall> CInvocationQueue::AddCall(Core::ICommand* command,
                                                                   Core::EOwnership ownership) {
    const auto call = std::make_shared<CCall>();
    // Declared before the lock, so if the queue is closed, the refused command is destroyed after
    // unlocking.
    std::list<CInvocation> added;
    added.emplace_back(command, ownership, call);
    const CAutoLock lock(&lock_);
    if (!open_) return nullptr;
    invocations_.splice(invocations_.end(), added);
    return call;
}

// The lock is only held to remove the command from the queue, not to run or destroy it.

bool CInvocationQueue::RunNext() {
    std::list<CInvocation> next;
    {
        const CAutoLock lock(&lock_);
        if (invocations_.empty()) return false;
        next.splice(next.end(), invocations_, invocations_.begin());
    }
    CInvocation& invocation = next.front();
    invocation.command->Execute();
    // From here on, only the local entry is used, since the command may have destroyed the queue.
    if (invocation.call) invocation.call->ran_ = true;
    return true;
}

void CInvocationQueue::Open() {
    const CAutoLock lock(&lock_);
    open_ = true;
}

void CInvocationQueue::Close() {
    std::list<CInvocation> dropped;
    const CAutoLock lock(&lock_);
    open_ = false;
    for (auto next = invocations_.begin(); next != invocations_.end();) {
        // Step on first, since `splice` takes the node and its iterator into the other list.
        const auto invocation = next++;
        if (invocation->call) dropped.splice(dropped.end(), invocations_, invocation);
    }
}

void CInvocationQueue::Clear() {
    std::list<CInvocation> dropped;
    const CAutoLock lock(&lock_);
    dropped.swap(invocations_);
}

}  // namespace Orvel::System
