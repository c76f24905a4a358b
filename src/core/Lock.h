#pragma once

namespace Orvel::Core {

class ILock {
public:
    virtual ~ILock() = default;

    virtual void Lock() = 0;
    virtual void Unlock() = 0;
};

/// Holds a lock until the end of its scope.
class CAutoLock {
public:
    explicit CAutoLock(ILock* lock) : lock_(lock) { lock_->Lock(); }
    virtual ~CAutoLock() { lock_->Unlock(); }

    CAutoLock(const CAutoLock&) = delete;
    CAutoLock& operator=(const CAutoLock&) = delete;

private:
    ILock* lock_;
};

}  // namespace Orvel::Core
