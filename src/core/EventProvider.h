#pragma once

#include "core/Notify.h"

namespace Orvel::Core {

/// The source of one kind of event. It never owns its listeners: whoever registers one removes it
/// before it dies, or lets the second `RemoveListener` destroy it.
class IEventProvider {
public:
    virtual ~IEventProvider() = default;

    virtual void AddListener(INotify& listener) = 0;
    virtual void AddListener(INotify* listener) = 0;
    virtual void RemoveListener(INotify* listener) = 0;
    /// Removes the listener; when asked also destroys it and sets the caller's pointer to null.
    virtual void RemoveListener(INotify*& listener, bool destroy) = 0;
};

/// The same for events that carry an argument.
template <class A>
class TIArgEventProvider {
public:
    virtual ~TIArgEventProvider() = default;

    virtual void AddListener(TIArgNotify<A>& listener) = 0;
    virtual void AddListener(TIArgNotify<A>* listener) = 0;
    virtual void RemoveListener(TIArgNotify<A>* listener) = 0;
    virtual void RemoveListener(TIArgNotify<A>*& listener, bool destroy) = 0;
};

}  // namespace Orvel::Core
