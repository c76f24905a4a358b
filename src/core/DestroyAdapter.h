#pragma once

#include "core/Destroy.h"
#include "core/EventProvider.h"

#include <memory>

namespace Orvel::CoreUtilities {

/// Owns an object of any type, so that it can be destroyed through `IDestroy`.
template <class T>
class TDestroyAdapter : public virtual Core::IDestroy {
public:
    explicit TDestroyAdapter(T* object) : object_(object) {}

    /// Transfers the object to an owner, which destroys its objects in the order in which they were
    /// attached. So attach an object before those that it depends on: first a callback helper, then
    /// the proxy whose events it listens to, then the wrapper that the proxy reads.
    template <class TOwner>
    static void AttachTo(TOwner& owner, T* object) {
        owner.AddKeepAlive(new TDestroyAdapter(object));
    }

private:
    std::unique_ptr<T> object_;
};

/// Keeps a listener registered while this object exists.
class CCallbackHelper {
public:
    CCallbackHelper(Core::IEventProvider* provider, Core::INotify* listener)
        : provider_(provider), listener_(listener) {
        provider_->AddListener(listener_);
    }
    virtual ~CCallbackHelper() { provider_->RemoveListener(listener_); }

    CCallbackHelper(const CCallbackHelper&) = delete;
    CCallbackHelper& operator=(const CCallbackHelper&) = delete;

private:
    Core::IEventProvider* provider_;
    Core::INotify* listener_;
};

}  // namespace Orvel::CoreUtilities
