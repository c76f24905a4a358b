#pragma once

#include "platform/Threads.h"

namespace Orvel::System {

/// The common base of `CEvent` and `CWaitableEvent`.
class CEventHandle {
public:
    virtual ~CEventHandle() { CloseHandle(event_); }

    CEventHandle(const CEventHandle&) = delete;
    CEventHandle& operator=(const CEventHandle&) = delete;

    bool Set() { return SetEvent(event_); }
    bool Reset() { return ResetEvent(event_); }
    /// A negative time-out means no limit. Also returns true after a time-out, so callers must
    /// check the condition that they wait for.
    bool Wait(int timeoutMs = -1) {
        const DWORD limit = timeoutMs < 0 ? INFINITE : static_cast<DWORD>(timeoutMs);
        return WaitForSingleObject(event_, limit) != WAIT_FAILED;
    }

protected:
    explicit CEventHandle(bool manualReset) : event_(CreateEventA(manualReset)) {}

private:
    HANDLE event_;
};

/// Once it is set, `Wait` returns at once until the event is reset.
class CEvent : public CEventHandle {
public:
    CEvent() : CEventHandle(true) {}
};

/// `Set` lets only one `Wait` return, which resets the event.
class CWaitableEvent : public CEventHandle {
public:
    CWaitableEvent() : CEventHandle(false) {}
};

}  // namespace Orvel::System
