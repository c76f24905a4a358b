#pragma once

namespace Orvel::Core {

/// A listener. The event has no details: the listener reads the new state itself.
class INotify {
public:
    virtual ~INotify() = default;

    virtual void Notify() = 0;
};

/// A listener to events with an argument.
template <class A>
class TIArgNotify {
public:
    virtual ~TIArgNotify() = default;

    virtual void Notify(A argument) = 0;
};

}  // namespace Orvel::Core
