#pragma once

#include "core/Lock.h"

#include <memory>
#include <utility>

namespace Orvel::Core {

/// A claim on the one T that the whole process shares. It exists while somebody who has asked for
/// it lives.
template <class T, class TLock>
class TSingletonInstance {
public:
    /// The claim may itself be a static: then what is shared, being there first, goes after it.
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
        // Goes without the lock: the last thing that it does may be to ask for the next one.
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
