/*
 * Stores a control change in atomics and notifies listeners, either directly or through a proxy
 * driven by a timer. In the proxy, a source event just raises a pending flag, and the next tick
 * turns a raised flag into one notification.
 */
#include "plugin/MIDICCMessage.h"

namespace Orvel::Audio::Plugin {

void CMIDICCMessage::Set(std::atomic<int>& member, int value) {
    if (member.exchange(value) != value) changed_.Notify();
    received_.Notify();
}

void CMIDICCMessage::Store(int channel, int number, int value) {
    channel_ = channel;
    number_ = number;
    value_ = value;
}

void CMIDICCMessage::Assign(const IConstMIDICCMessage& source, bool force) {
    const int channel = source.GetChannel();
    const int number = source.GetNumber();
    const int value = source.GetValue();
    if (force || channel != channel_ || number != number_ || value != value_) {
        Store(channel, number, value);
        changed_.Notify();
    }
    received_.Notify();
}

CConstMIDICCMessageTimerProxy::CConstMIDICCMessageTimerProxy(IConstMIDICCMessage& source,
                                                             System::ITimerProvider& timers)
    : source_(source),
      timer_(&timers, this, &CConstMIDICCMessageTimerProxy::Refresh, 50),
      sourceReceived_(source.GetReceivedEventProvider(), this,
                      &CConstMIDICCMessageTimerProxy::OnSourceReceived),
      sourceChanged_(source.GetChangedEventProvider(), this,
                     &CConstMIDICCMessageTimerProxy::OnSourceChanged) {}

void CConstMIDICCMessageTimerProxy::Refresh() {
    // The flag is cleared before the listeners run, so a message that arrives during `Notify`
    // raises it again and is reported on the next tick.
    if (receivedPending_.exchange(false)) received_.Notify();
    if (changedPending_.exchange(false)) changed_.Notify();
}

}  // namespace Orvel::Audio::Plugin
