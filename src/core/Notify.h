#pragma once

namespace Orvel::Core {

/// A listener: told that something changed, it reads the new state itself.
class INotify {
public:
    virtual ~INotify() = default;

    virtual void Notify() = 0;
};

/// A listener that is given what the event is about.
template <class A>
class TIArgNotify {
public:
    virtual ~TIArgNotify() = default;

    virtual void Notify(A argument) = 0;
};

}  // namespace Orvel::Core
