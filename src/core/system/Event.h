#pragma once

#include "platform/Threads.h"

namespace Orvel::System {

/// What `CEvent` and `CWaitableEvent` have in common.
class CEventHandle {
public:
    virtual ~CEventHandle() { CloseHandle(event_); }

    CEventHandle(const CEventHandle&) = delete;
    CEventHandle& operator=(const CEventHandle&) = delete;

    bool Set() { return SetEvent(event_); }
    bool Reset() { return ResetEvent(event_); }
    /// A negative time-out means no limit. True also when the time is up: who needs to know asks
    /// what it waited for.
    bool Wait(int timeoutMs = -1) {
        const DWORD limit = timeoutMs < 0 ? INFINITE : static_cast<DWORD>(timeoutMs);
        return WaitForSingleObject(event_, limit) != WAIT_FAILED;
    }

protected:
    explicit CEventHandle(bool manualReset) : event_(CreateEventA(manualReset)) {}

private:
    HANDLE event_;
};

/// Once set, lets everyone through until it is reset.
class CEvent : public CEventHandle {
public:
    CEvent() : CEventHandle(true) {}
};

/// Lets one wait through for each signal.
class CWaitableEvent : public CEventHandle {
public:
    CWaitableEvent() : CEventHandle(false) {}
};

}  // namespace Orvel::System
