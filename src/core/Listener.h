#pragma once

#include "core/Command.h"

#include <type_traits>

namespace Orvel::Core {

/// A member by which an object hears an event for as long as it lives; the provider outlives it:
/// `Core::TListener<CLabel> changed_{text_.GetValueChangedEventProvider(), this, &CLabel::Show};`
/// A is the argument of the events that carry one. A `std::optional` of it can start, change its
/// provider and end at any time.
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
