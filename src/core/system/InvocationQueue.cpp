#include "core/system/InvocationQueue.h"

#include "core/Command.h"

namespace Orvel::System {

using Core::CAutoLock;

struct CInvocationQueue::CInvocation {
    CInvocation(Core::ICommand* command, bool owned, std::shared_ptr<CCall> call)
        : command(command, owned), call(std::move(call)) {}
    ~CInvocation() {
        command.Reset(nullptr, 1);
        if (call) call->over_.Set();
    }

    Core::TOwnership<Core::ICommand> command;
    std::shared_ptr<CCall> call;
};

CInvocationQueue::CInvocationQueue() = default;
CInvocationQueue::~CInvocationQueue() = default;

void CInvocationQueue::Add(Core::ICommand* command, bool owned) {
    const CAutoLock lock(&lock_);
    invocations_.emplace_back(command, owned, nullptr);
}

std::shared_ptr<CInvocationQueue::CCall> CInvocationQueue::AddCall(Core::ICommand* command,
                                                                   bool owned) {
    const auto call = std::make_shared<CCall>();
    std::list<CInvocation> added;
    added.emplace_back(command, owned, call);
    const CAutoLock lock(&lock_);
    if (!open_) return nullptr;
    invocations_.splice(invocations_.end(), added);
    return call;
}

// Commands leave the queue under the lock, but run and die without it.

bool CInvocationQueue::RunNext() {
    std::list<CInvocation> next;
    {
        const CAutoLock lock(&lock_);
        if (invocations_.empty()) return false;
        next.splice(next.end(), invocations_, invocations_.begin());
    }
    CInvocation& invocation = next.front();
    invocation.command->Execute();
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
