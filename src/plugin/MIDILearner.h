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
          target_(target),
          source_(source),
          received_(source.GetChangedEventProvider(), this, &CMIDILearner::OnMessageReceived) {}

    /// Binds the setting to the controller that was moved last. Does nothing if there was none yet.
    void Learn() {
        // Numbers from 120 on are commands, such as "all notes off", which hosts send when they
        // stop.
        constexpr int kFirstCommand = 120;
        const int channel = source_.GetChannel();
        const int number = source_.GetNumber();
        if (channel != 0 && number < kFirstCommand) Bind(channel, number);
    }

protected:
    virtual void Bind(int channel, int number) {
        target_.SetNumber(number);
        target_.SetChannel(channel);
    }

    IMIDICCSetting& target_;

private:
    void OnMessageReceived() {
        if (IsEnabled()) Learn();
    }

    IConstMIDICCMessage& source_;
    Core::TListener<CMIDILearner> received_;
};

}  // namespace Orvel::Audio::Plugin
