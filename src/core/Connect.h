#pragma once

#include "core/EventProvider.h"

namespace Orvel::Core {

/// Ends all connections of the object.
class IDisconnect {
public:
    virtual ~IDisconnect() = default;

    virtual void Disconnect() = 0;
};

/// An object that can be connected to a T after its construction.
template <class T>
class TIConnect {
public:
    virtual ~TIConnect() = default;

    virtual void Connect(T& object) = 0;
};

/// A borrowed pointer to the object that was connected last.
template <class T>
class TConnectablePointer : public virtual TIConnect<T> {
public:
    explicit TConnectablePointer(T* object = nullptr) : object_(object) {}

    T* Get() const { return object_; }
    /// Fires while `Get` still returns the old object, so that listeners can disconnect from it.
    IEventProvider& GetBeforeConnectEventProvider() { return beforeConnect_; }
    IEventProvider& GetAfterConnectEventProvider() { return afterConnect_; }

    void Connect(T& object) override {
        beforeConnect_.Notify();
        object_ = &object;
        afterConnect_.Notify();
    }

private:
    T* object_;
    CEventProvider beforeConnect_;
    CEventProvider afterConnect_;
};

}  // namespace Orvel::Core

namespace Orvel::DataModel {

/// A connection that can be paused.
class IDisconnectAndPause : public virtual Core::IDisconnect {
public:
    virtual void Pause(bool paused) = 0;
    /// Ends running animations: sets their targets to the end values at once. Call this only before
    /// the last `Disconnect`.
    virtual void FinishGlides() {}
};

}  // namespace Orvel::DataModel

/// Registers a listener until `Disconnect`. The destructor does not disconnect.
class CEventConnector : public virtual Orvel::Core::IDisconnect {
public:
    CEventConnector(Orvel::Core::IEventProvider* provider, Orvel::Core::INotify* listener)
        : provider_(provider), listener_(listener) {
        provider_->AddListener(*listener_);
    }

    void Disconnect() override { provider_->RemoveListener(listener_); }

private:
    Orvel::Core::IEventProvider* provider_;
    Orvel::Core::INotify* listener_;
};
