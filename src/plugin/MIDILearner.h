#pragma once

#include "core/Enable.h"
#include "core/Listener.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"

namespace Orvel::Audio::Plugin {

/// While it is enabled, the setting takes over channel and number of each controller that moves. It
/// stays enabled, and does not switch MIDI on.
class CMIDILearner : public Core::CEnable {
public:
    CMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& target)
        : CEnable(false),
          source_(source),
          target_(target),
          received_(source.GetChangedEventProvider(), this, &CMIDILearner::OnMessageReceived) {}

    /// Takes the last controller at once, if any has moved yet.
    void Learn() {
        if (source_.GetChannel() == 0) return;
        target_.SetNumber(source_.GetNumber());
        target_.SetChannel(source_.GetChannel());
    }

private:
    void OnMessageReceived() {
        if (IsEnabled()) Learn();
    }

    IConstMIDICCMessage& source_;
    IMIDICCSetting& target_;
    Core::TListener<CMIDILearner> received_;
};

}  // namespace Orvel::Audio::Plugin
