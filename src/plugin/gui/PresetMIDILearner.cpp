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

void CPresetMIDILearner::Bind(int channel, int number) {
    // Moving a controller sends many messages, but only the first one changes the setting.
    if (!UsesGlobal() && target_.GetChannel() == channel && target_.GetNumber() == number &&
        (target_.IsMIDIEnabled() || !enablesMIDI_)) {
        return;
    }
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
