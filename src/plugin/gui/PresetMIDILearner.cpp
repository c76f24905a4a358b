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
            hasLearned_ = false;
            CMIDILearner::SetEnabled(enabled);
        });
}

void CPresetMIDILearner::Bind(int channel, int number) {
    // Moving a controller sends many messages, but only the first one changes the setting.
    const bool usesGlobal = useGlobal_ && useGlobal_->GetValue();
    if (!usesGlobal && target_.GetChannel() == channel && target_.GetNumber() == number &&
        (target_.IsMIDIEnabled() || !enablesMIDI_)) {
        return;
    }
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
    // A gesture that begins after the change updates the last undo step instead of adding one.
    if (!isFirst) skin.BeginCapture();
    skin.EndCapture();
}

}  // namespace Orvel::Audio::Plugin
