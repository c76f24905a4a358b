#pragma once

#include "core/Command.h"

#include <type_traits>

namespace Orvel::Core {

/// Calls a member function of an object on every event. Make the listener a member of that object.
/// The provider must outlive the listener:
/// `Core::TListener<CLabel> changed_{text_.GetValueChangedEventProvider(), this, &CLabel::Show};`
/// A is the type of the event's argument, if it has one. To start or stop listening or to change
/// the provider at any time, use a `std::optional<TListener>`.
template <class T, class A = void>
class TListener {
    using TProvider = std::conditional_t<std::is_void_v<A>, IEventProvider, TIArgEventProvider<A>>;
    using TListenerCommand = std::conditional_t<std::is_void_v<A>, TCommand<T>, TArgCommand<T, A>>;

public:
    template <class TMethod>
    TListener(TProvider& provider, T* object, TMethod method)
        : provider_(provider), command_(object, method) {
        provider_.AddListener(command_);
    }
    ~TListener() { provider_.RemoveListener(&command_); }

    TListener(const TListener&) = delete;
    TListener& operator=(const TListener&) = delete;

private:
    TProvider& provider_;
    TListenerCommand command_;
};

}  // namespace Orvel::Core
