#pragma once

#include "core/Capture.h"
#include "core/Value.h"
#include "core/system/AliveMark.h"
#include "plugin/MIDILearner.h"

namespace Orvel::Audio::Plugin {

/// Binds a setting of the current preset to the controllers that the user moves. At the first one,
/// the preset stops using the global MIDI settings. Each new controller is a gesture on `skin`, but
/// only the first one is an undo step, since the user may forget to end learning and play with
/// several controllers.
class CPresetMIDILearner : public CMIDILearner {
public:
    /// Learning ends when `stop` fires. All learners of an editor share this event. A learner fires
    /// it before it starts, so that only one of them learns at a time. `useGlobal` says whether the
    /// preset uses the global MIDI settings, and may be null. If `enablesMIDI` is true, each new
    /// controller also enables MIDI in the setting.
    CPresetMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& setting, Core::ICapture& skin,
                       Core::CEventProvider& stop, Core::TIValue<bool>* useGlobal,
                       bool enablesMIDI);

    void SetEnabled(bool enabled) override;

private:
    void Bind(int channel, int number) override;
    void Stop() { SetEnabled(false); }

    Core::ICapture& skin_;
    Core::CEventProvider& stop_;
    Core::TIValue<bool>* const useGlobal_;
    const bool enablesMIDI_;
    bool hasLearned_ = false;  // a controller, since learning began
    System::CAliveMark alive_;
    Core::TListener<CPresetMIDILearner> stopped_;
};

}  // namespace Orvel::Audio::Plugin
