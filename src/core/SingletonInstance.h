#pragma once

#include "core/Lock.h"

#include <utility>

namespace Orvel::Core {

/// A claim on the one T that the whole process shares. It exists while somebody who has asked for
/// it lives.
template <class T, class TLock>
class TSingletonInstance {
public:
    TSingletonInstance() = default;
    virtual ~TSingletonInstance() {
        T* unused = nullptr;
        {
            CShared& shared = GetShared();
            const CAutoLock lock(&shared.lock);
            if (acquired_ && --shared.users == 0) unused = std::exchange(shared.instance, nullptr);
        }
        // Without the lock: the last thing that the instance does may be to ask for the next one.
        delete unused;
    }

    TSingletonInstance(const TSingletonInstance&) = delete;
    TSingletonInstance& operator=(const TSingletonInstance&) = delete;

    T* GetInstance() {
        CShared& shared = GetShared();
        const CAutoLock lock(&shared.lock);
        if (!acquired_) {
            if (shared.users == 0) shared.instance = CreateInstance();
            ++shared.users;
            acquired_ = true;
        }
        return shared.instance;
    }

protected:
    virtual T* CreateInstance() { return new T; }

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
