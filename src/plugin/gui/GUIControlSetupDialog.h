#pragma once

#include "core/Capture.h"
#include "core/Listener.h"
#include "gui/Window.h"
#include "plugin/MIDILearner.h"
#include "plugin/gui/MIDICCFields.h"

#include <list>
#include <memory>
#include <thread>

namespace Orvel::Audio::Plugin {

class CForm;

/// The small window that stays open beside the editor and shows the MIDI setting of one parameter.
/// What the user changes there counts at once, as a gesture of the skin.
///
/// Other threads may change the setting meanwhile.
class CGUIControlSetupDialog : public GUI::CDialogWindow {
public:
    /// All that is given must outlive the dialog. An output's automation can be switched.
    CGUIControlSetupDialog(IMIDICCSetting& setting, IConstMIDICCMessage& lastMessage,
                           const DataModel::Objects::IConstParamInfo& param, Core::ICapture& skin,
                           bool isOutput);
    ~CGUIControlSetupDialog() override;

private:
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;
    void OnSettingChanged();

    const bool isOutput_;
    const std::thread::id thread_ = std::this_thread::get_id();
    Core::CEventProvider settingChanged_;  // on this thread
    CMIDILearner learner_;
    const CMIDICCFields fields_;
    const CMIDICCField learn_;
    std::list<Core::TListener<Core::ICapture>> gestures_;
    std::unique_ptr<CForm> form_;  // while there is a window
    Core::TListener<CGUIControlSetupDialog> anyThreadChangedSetting_;
};

}  // namespace Orvel::Audio::Plugin
