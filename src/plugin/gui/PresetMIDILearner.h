#pragma once

#include "core/Capture.h"
#include "core/Value.h"
#include "core/system/AliveMark.h"
#include "plugin/MIDILearner.h"

namespace Orvel::Audio::Plugin {

/// Binds a setting of the current preset to the controllers that the user moves. At the first one,
/// the preset stops using the global MIDI settings. Each new controller is a gesture on `skin`.
/// Learning ends when the user returns to the global settings, or loads a preset that uses them.
class CPresetMIDILearner : public CMIDILearner {
public:
    /// `loaded` fires on the learner's thread after a preset was loaded. `useGlobal` says whether
    /// the preset uses the global MIDI settings, and may be null. If `enablesMIDI` is true, each
    /// new controller also enables MIDI in the setting.
    CPresetMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& setting, Core::ICapture& skin,
                       Core::IEventProvider& loaded, Core::TIValue<bool>* useGlobal,
                       bool enablesMIDI);

    void SetEnabled(bool enabled) override;

private:
    void Bind(int channel, int number) override;
    void OnLoaded();
    bool UsesGlobal() const { return useGlobal_ && useGlobal_->GetValue(); }

    Core::ICapture& skin_;
    Core::TIValue<bool>* const useGlobal_;
    const bool enablesMIDI_;
    bool usedGlobal_ = true;  // when learning began, or at the last new controller
    System::CAliveMark alive_;
    Core::TListener<CPresetMIDILearner> loaded_;
};

}  // namespace Orvel::Audio::Plugin
