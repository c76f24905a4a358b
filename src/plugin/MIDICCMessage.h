#pragma once

#include "core/Listener.h"
#include "core/RefreshTime.h"
#include "core/system/MTEventProvider.h"
#include "core/system/RefreshTimer.h"

#include <atomic>

namespace Orvel::Audio::Plugin {

/// The last control change that was received. Its channel is 1 to 16, or 0 if there was none yet.
class IConstMIDICCMessage {
public:
    virtual ~IConstMIDICCMessage() = default;

    virtual int GetChannel() const = 0;
    virtual int GetNumber() const = 0;
    virtual int GetValue() const = 0;
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
    /// Also fires for a message that is the same as the last one.
    virtual Core::IEventProvider& GetReceivedEventProvider() = 0;
};

class IMIDICCMessage : public virtual IConstMIDICCMessage {
public:
    virtual void SetChannel(int channel) = 0;
    virtual void SetNumber(int number) = 0;
    virtual void SetValue(int value) = 0;
    /// If `force` is true, the changed event fires even if the message is the same as before.
    virtual void Assign(const IConstMIDICCMessage& source, bool force) = 0;
};

/// The host's thread writes the message, and any thread may read it.
class CMIDICCMessage : public virtual IMIDICCMessage {
public:
    int GetChannel() const override { return channel_; }
    int GetNumber() const override { return number_; }
    int GetValue() const override { return value_; }
    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }
    Core::IEventProvider& GetReceivedEventProvider() override { return received_; }

    void SetChannel(int channel) override { Set(channel_, channel); }
    void SetNumber(int number) override { Set(number_, number); }
    void SetValue(int value) override { Set(value_, value); }
    void Assign(const IConstMIDICCMessage& source, bool force) override;
    /// Sets the values without an event.
    void Store(int channel, int number, int value);

private:
    void Set(std::atomic<int>& member, int value);

    std::atomic<int> channel_ = 0;
    std::atomic<int> number_ = 0;
    std::atomic<int> value_ = 0;
    System::CMTEventProvider changed_;
    System::CMTEventProvider received_;
};

/// Gives the thread of a timer access to a message that another thread writes. The values come
/// directly from that message. Only the events are delayed until the next tick, where several
/// events become one.
class CConstMIDICCMessageTimerProxy : public virtual IConstMIDICCMessage,
                                      public virtual Core::IRefreshTime {
public:
    CConstMIDICCMessageTimerProxy(IConstMIDICCMessage& source, System::ITimerProvider& timers);

    int GetChannel() const override { return source_.GetChannel(); }
    int GetNumber() const override { return source_.GetNumber(); }
    int GetValue() const override { return source_.GetValue(); }
    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }
    Core::IEventProvider& GetReceivedEventProvider() override { return received_; }

    void SetRefreshTime(int periodMs) override { timer_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

private:
    void OnSourceReceived() { receivedPending_ = true; }
    void OnSourceChanged() { changedPending_ = true; }
    void Refresh();

    IConstMIDICCMessage& source_;
    Core::CEventProvider changed_;
    Core::CEventProvider received_;
    std::atomic<bool> changedPending_ = false;
    std::atomic<bool> receivedPending_ = false;
    System::TRefreshTimer<CConstMIDICCMessageTimerProxy> timer_;
    Core::TListener<CConstMIDICCMessageTimerProxy> sourceReceived_;
    Core::TListener<CConstMIDICCMessageTimerProxy> sourceChanged_;
};

}  // namespace Orvel::Audio::Plugin
