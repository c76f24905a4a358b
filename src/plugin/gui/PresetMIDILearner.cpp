#include "plugin/gui/PresetMIDILearner.h"

namespace Orvel::Audio::Plugin {

CPresetMIDILearner::CPresetMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& setting,
                                       Core::ICapture& skin, Core::TIValue<bool>* useGlobal,
                                       System::IThreadInvoker& invoker, bool enablesMIDI)
    : CMIDILearner(source, setting),
      skin_(skin),
      useGlobal_(useGlobal),
      enablesMIDI_(enablesMIDI),
      stop_(&invoker, this, &CPresetMIDILearner::Stop) {
    if (!useGlobal) return;
    useGlobalChanged_.emplace(useGlobal->GetValueChangedEventProvider(), this,
                              &CPresetMIDILearner::OnUseGlobalChanged);
}

void CPresetMIDILearner::SetEnabled(bool enabled) {
    alive_.WhileAlive(
        [&] {
            if (enabled && useGlobal_) useGlobal_->SetValue(false);
        },
        [&] { CMIDILearner::SetEnabled(enabled); });
}

void CPresetMIDILearner::Bind(int channel, int number) {
    if (useGlobal_ && useGlobal_->GetValue()) return;  // `Stop` will run next
    // Moving a controller sends many messages, but only the first one changes the setting.
    if (target_.GetChannel() == channel && target_.GetNumber() == number &&
        (target_.IsMIDIEnabled() || !enablesMIDI_)) {
        return;
    }
    Core::ICapture& skin = skin_;
    alive_.WhileAlive([&] { skin.BeginCapture(); }, [&] { CMIDILearner::Bind(channel, number); },
                      [&] {
                          if (enablesMIDI_) target_.SetMIDIEnabled(true);
                      });
    skin.EndCapture();
}

void CPresetMIDILearner::OnUseGlobalChanged() {
    if (useGlobal_->GetValue()) stop_.Execute();
}

}  // namespace Orvel::Audio::Plugin
