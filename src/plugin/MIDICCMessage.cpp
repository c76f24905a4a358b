#include "plugin/MIDICCMessage.h"

#include "core/system/TimerProvider.h"

#include <algorithm>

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
      timers_(timers),
      sourceReceived_(source.GetReceivedEventProvider(), this,
                      &CConstMIDICCMessageTimerProxy::OnSourceReceived),
      sourceChanged_(source.GetChangedEventProvider(), this,
                     &CConstMIDICCMessageTimerProxy::OnSourceChanged) {
    timers_.StartTimer(periodMs_, &refresh_);
}

CConstMIDICCMessageTimerProxy::~CConstMIDICCMessageTimerProxy() { StopTimer(); }

void CConstMIDICCMessageTimerProxy::StopTimer() {
    Core::ICommand* refresh = &refresh_;
    timers_.StopTimer(refresh, false);
}

void CConstMIDICCMessageTimerProxy::SetRefreshTime(int periodMs) {
    periodMs_ = std::max(periodMs, 1);
    StopTimer();
    timers_.StartTimer(periodMs_, &refresh_);
}

void CConstMIDICCMessageTimerProxy::Refresh() {
    if (receivedPending_.exchange(false)) received_.Notify();
    if (changedPending_.exchange(false)) changed_.Notify();
}

}  // namespace Orvel::Audio::Plugin
