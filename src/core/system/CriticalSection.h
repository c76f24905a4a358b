#pragma once

#include "core/Lock.h"
#include "platform/CriticalSection.h"

namespace Orvel::System {

/// A lock that its thread may take again, and releases as often.
class CCriticalSection : public virtual Core::ILock {
public:
    CCriticalSection() { InitializeCriticalSection(&section_); }
    ~CCriticalSection() override { DeleteCriticalSection(&section_); }

    CCriticalSection(const CCriticalSection&) = delete;
    CCriticalSection& operator=(const CCriticalSection&) = delete;

    void Lock() override { EnterCriticalSection(&section_); }
    void Unlock() override { LeaveCriticalSection(&section_); }
    /// Never waits; false when another thread holds the lock.
    virtual bool TryLock() { return TryEnterCriticalSection(&section_); }

private:
    CRITICAL_SECTION section_;
};

/// A flag of several threads, which read and write it under its own lock.
struct CLockableBool : CCriticalSection {
    bool value = false;
};

}  // namespace Orvel::System
