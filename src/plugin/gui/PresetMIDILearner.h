#pragma once

#include "core/Capture.h"
#include "core/Value.h"
#include "core/system/AsyncCommand.h"
#include "plugin/MIDILearner.h"

#include <optional>

namespace Orvel::Audio::Plugin {

/// Learns for the current preset, which stops using the global MIDI settings when learning begins.
/// Each new controller is a gesture on `skin`. Learning ends when the preset uses the global
/// settings again, for example because another preset was loaded.
class CPresetMIDILearner : public CMIDILearner {
public:
    /// `useGlobal` says whether the preset uses the global MIDI settings. It may be null, and may
    /// change on any thread. `invoker` belongs to the learner's thread. If `enablesMIDI` is true,
    /// each new controller also enables MIDI in the setting.
    CPresetMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& setting, Core::ICapture& skin,
                       Core::TIValue<bool>* useGlobal, System::IThreadInvoker& invoker,
                       bool enablesMIDI);

    void SetEnabled(bool enabled) override;

private:
    void Bind(int channel, int number) override;
    void OnUseGlobalChanged();
    void Stop() { SetEnabled(false); }

    Core::ICapture& skin_;
    Core::TIValue<bool>* const useGlobal_;
    const bool enablesMIDI_;
    System::CAliveMark alive_;
    System::TAsyncCommand<CPresetMIDILearner> stop_;
    std::optional<Core::TListener<CPresetMIDILearner>> useGlobalChanged_;
};

}  // namespace Orvel::Audio::Plugin
