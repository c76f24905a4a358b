#include "plugin/gui/PresetMIDILearner.h"

#include <utility>

namespace Orvel::Audio::Plugin {

CPresetMIDILearner::CPresetMIDILearner(IConstMIDICCMessage& source, IMIDICCSetting& setting,
                                       Core::ICapture& skin, Core::CEventProvider& stop,
                                       Core::TIValue<bool>* useGlobal, bool enablesMIDI)
    : CMIDILearner(source, setting),
      skin_(skin),
      stop_(stop),
      useGlobal_(useGlobal),
      enablesMIDI_(enablesMIDI),
      stopped_(stop, this, &CPresetMIDILearner::Stop) {}

void CPresetMIDILearner::SetEnabled(bool enabled) {
    if (enabled == IsEnabled()) return;
    alive_.WhileAlive(
        [&] {
            if (enabled) stop_.Notify();
        },
        [&] {
            usedGlobal_ = UsesGlobal();
            hasLearned_ = false;
            CMIDILearner::SetEnabled(enabled);
        });
}

void CPresetMIDILearner::Bind(int channel, int number) {
    if (UsesGlobal() && !usedGlobal_) return SetEnabled(false);
    // Moving a controller sends many messages, but only the first one changes the setting.
    if (!UsesGlobal() && target_.GetChannel() == channel && target_.GetNumber() == number &&
        (target_.IsMIDIEnabled() || !enablesMIDI_)) {
        return;
    }
    usedGlobal_ = false;
    const bool isFirst = !std::exchange(hasLearned_, true);
    Core::ICapture& skin = skin_;
    alive_.WhileAlive(
        [&] {
            if (isFirst) skin.BeginCapture();
        },
        [&] {
            if (useGlobal_) useGlobal_->SetValue(false);
        },
        [&] { CMIDILearner::Bind(channel, number); },
        [&] {
            if (enablesMIDI_) target_.SetMIDIEnabled(true);
        });
    if (isFirst) skin.EndCapture();
}

}  // namespace Orvel::Audio::Plugin
