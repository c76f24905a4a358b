#pragma once

#include "core/Lock.h"

#include <memory>
#include <utility>

namespace Orvel::Core {

/// Gives access to the one T that the whole process shares. The first `GetInstance` creates it, and
/// it is destroyed with the last `TSingletonInstance` that has called `GetInstance`.
template <class T, class TLock>
class TSingletonInstance {
public:
    /// Creates the shared data first, so that the data outlives this object, even if the object is
    /// static.
    TSingletonInstance() { GetShared(); }
    virtual ~TSingletonInstance() {
        std::unique_ptr<T> unused;
        {
            CShared& shared = GetShared();
            const CAutoLock lock(&shared.lock);
            if (acquired_ && --shared.users == 0) {
                unused.reset(std::exchange(shared.instance, nullptr));
            }
        }
        // The instance is destroyed here, without the lock, since its destructor may ask for a new
        // one.
    }

    TSingletonInstance(const TSingletonInstance&) = delete;
    TSingletonInstance& operator=(const TSingletonInstance&) = delete;

    T* GetInstance() {
        CShared& shared = GetShared();
        const CAutoLock lock(&shared.lock);
        if (!acquired_) {
            if (shared.users == 0) shared.instance = CreateInstance().release();
            ++shared.users;
            acquired_ = true;
        }
        return shared.instance;
    }

protected:
    virtual std::unique_ptr<T> CreateInstance() { return std::make_unique<T>(); }

private:
    struct CShared {
        TLock lock;
        int users = 0;
        T* instance = nullptr;
    };

    static CShared& GetShared() {
        static CShared shared;
        return shared;
    }

    bool acquired_ = false;
};

}  // namespace Orvel::Core
