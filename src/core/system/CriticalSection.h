#pragma once

#include "core/Lock.h"
#include "platform/CriticalSection.h"

namespace Orvel::System {

/// A recursive lock.
class CCriticalSection : public virtual Core::ILock {
public:
    CCriticalSection() { InitializeCriticalSection(&section_); }
    ~CCriticalSection() override { DeleteCriticalSection(&section_); }

    CCriticalSection(const CCriticalSection&) = delete;
    CCriticalSection& operator=(const CCriticalSection&) = delete;

    void Lock() override { EnterCriticalSection(&section_); }
    void Unlock() override { LeaveCriticalSection(&section_); }
    /// Never waits. Returns false if another thread holds the lock.
    virtual bool TryLock() { return TryEnterCriticalSection(&section_); }

private:
    CRITICAL_SECTION section_;
};

/// A flag for several threads, which must hold its lock to read or write `value`.
struct CLockableBool : CCriticalSection {
    bool value = false;
};

}  // namespace Orvel::System
