#pragma once

#include "core/Enable.h"
#include "core/Listener.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"

namespace Orvel::Audio::Plugin {

/// While the learner is enabled, it binds the setting to each controller that the user moves, not
/// only to the first one. It does not enable MIDI in the setting.
class CMIDILearner : public Core::CEnable {
public:
    CMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& target)
        : CEnable(false),
          source_(source),
          target_(target),
          received_(source.GetChangedEventProvider(), this, &CMIDILearner::OnMessageReceived) {}

    /// Binds the setting to the controller that was moved last. Does nothing if there was none yet.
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
