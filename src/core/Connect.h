#pragma once

namespace Orvel::Core {

/// Lets go of everything that the object is connected to.
class IDisconnect {
public:
    virtual ~IDisconnect() = default;

    virtual void Disconnect() = 0;
};

/// An object that is attached to a T after it was made.
template <class T>
class TIConnect {
public:
    virtual ~TIConnect() = default;

    virtual void Connect(T& object) = 0;
};

}  // namespace Orvel::Core
