#pragma once

#include "core/Enable.h"
#include "core/Listener.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"

namespace Orvel::Audio::Plugin {

/// While it is enabled, assigns each controller that moves to the setting. It stays enabled after
/// the first one, and does not enable MIDI in the setting.
class CMIDILearner : public Core::CEnable {
public:
    CMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& target)
        : CEnable(false),
          source_(source),
          target_(target),
          received_(source.GetChangedEventProvider(), this, &CMIDILearner::OnMessageReceived) {}

    /// Assigns the controller that has moved last. Does nothing if none has moved yet.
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
