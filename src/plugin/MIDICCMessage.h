#pragma once

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Audio::Plugin {

/// A control change as it was received last: its channel, 1 to 16, controller number and value.
class IConstMIDICCMessage {
public:
    virtual ~IConstMIDICCMessage() = default;

    virtual int GetChannel() const = 0;
    virtual int GetNumber() const = 0;
    virtual int GetValue() const = 0;
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
    /// Fires for every message, also for one that equals the last.
    virtual Core::IEventProvider& GetReceivedEventProvider() = 0;
};

class IMIDICCMessage : public virtual IConstMIDICCMessage {
public:
    virtual void SetChannel(int channel) = 0;
    virtual void SetNumber(int number) = 0;
    virtual void SetValue(int value) = 0;
    /// With `force` it counts as changed even when it equals the present message.
    virtual void Assign(const IConstMIDICCMessage& source, bool force) = 0;
};

}  // namespace Orvel::Audio::Plugin
