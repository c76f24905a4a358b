#include "plugin/gui/PresetMIDILearner.h"

namespace Orvel::Audio::Plugin {

CPresetMIDILearner::CPresetMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& setting,
                                       Core::ICapture& skin, Core::IEventProvider& loaded,
                                       Core::TIValue<bool>* useGlobal, bool enablesMIDI)
    : CMIDILearner(source, setting),
      skin_(skin),
      useGlobal_(useGlobal),
      enablesMIDI_(enablesMIDI),
      loaded_(loaded, this, &CPresetMIDILearner::OnLoaded) {}

void CPresetMIDILearner::SetEnabled(bool enabled) {
    usedGlobal_ = UsesGlobal();
    CMIDILearner::SetEnabled(enabled);
}

void CPresetMIDILearner::Bind(int channel, int number) {
    if (UsesGlobal() && !usedGlobal_) return SetEnabled(false);
    // Moving a controller sends many messages, but only the first one changes the setting.
    if (!UsesGlobal() && target_.GetChannel() == channel && target_.GetNumber() == number &&
        (target_.IsMIDIEnabled() || !enablesMIDI_)) {
        return;
    }
    usedGlobal_ = false;
    Core::ICapture& skin = skin_;
    alive_.WhileAlive([&] { skin.BeginCapture(); },
                      [&] {
                          if (useGlobal_) useGlobal_->SetValue(false);
                      },
                      [&] { CMIDILearner::Bind(channel, number); },
                      [&] {
                          if (enablesMIDI_) target_.SetMIDIEnabled(true);
                      });
    skin.EndCapture();
}

void CPresetMIDILearner::OnLoaded() {
    if (UsesGlobal()) SetEnabled(false);
}

}  // namespace Orvel::Audio::Plugin
