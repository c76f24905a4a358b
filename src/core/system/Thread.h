#pragma once

#include "core/Command.h"
#include "platform/Threads.h"

#include <atomic>
#include <memory>
#include <utility>

namespace Orvel::System {

/// Runs a function on its own thread. Before starting it again or destroying this object, the owner
/// must make sure that the thread has ended. Only the function itself may destroy the object
/// earlier.
class CThread {
public:
    /// Without a function the thread ends at once.
    CThread(bool (*function)(void* argument), void* argument)
        : function_(function), argument_(argument) {}
    virtual ~CThread() { CloseHandle(handle_); }

    CThread(const CThread&) = delete;
    CThread& operator=(const CThread&) = delete;

    /// Returns null if no thread can be created.
    virtual HANDLE Start();
    /// Does nothing: a killed thread would never release its locks.
    virtual void Terminate() {}
    /// Returns `WAIT_OBJECT_0` if the thread has ended, else `WAIT_TIMEOUT` or `WAIT_FAILED`.
    virtual DWORD Wait(DWORD timeoutMs) { return WaitForSingleObject(handle_, timeoutMs); }
    /// 0 before the first start.
    virtual DWORD GetThreadId() const { return id_; }
    virtual bool IsCurrentThread() const { return id_ == GetCurrentThreadId(); }

private:
    struct CLaunch;
    static DWORD Run(void* launch);

    HANDLE handle_ = nullptr;
    bool (*function_)(void*);
    void* argument_;
    std::atomic<DWORD> id_{0};
};

/// Runs one command, which it owns, on its own thread.
class CCommandThread : public CThread {
public:
    explicit CCommandThread(std::unique_ptr<Core::ICommand> command)
        : CThread(Execute, this), command_(std::move(command)) {}

private:
    static bool Execute(void* thread);

    std::unique_ptr<Core::ICommand> command_;
};

}  // namespace Orvel::System
