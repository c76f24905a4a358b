#pragma once

#include "core/Capture.h"
#include "core/Listener.h"
#include "gui/Window.h"
#include "plugin/gui/MIDICCFields.h"
#include "plugin/gui/PresetMIDILearner.h"

#include <list>
#include <memory>
#include <thread>

namespace Orvel::Audio::Plugin {

class CForm;

/// A small window beside the editor with the MIDI setting of one parameter. It stays open until the
/// user closes it. Each change by the user applies at once, and is a gesture on `skin`, after which
/// the preset no longer uses the global settings.
///
/// Other threads may change the setting while the dialog is open.
class CGUIControlSetupDialog : public GUI::CDialogWindow {
public:
    /// `stopLearning` is the event that all `CPresetMIDILearner` of the editor share. `useGlobal`
    /// says whether the preset uses the global settings, and may be null. All arguments must
    /// outlive the dialog. Only outputs get a check box for automation.
    CGUIControlSetupDialog(IMIDICCSetting& setting, IConstMIDICCMessage& lastMessage,
                           const DataModel::Objects::IConstParamInfo& param, Core::ICapture& skin,
                           Core::CEventProvider& stopLearning, Core::TIValue<bool>* useGlobal,
                           bool isOutput);
    ~CGUIControlSetupDialog() override;

private:
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;
    void OnSettingChanged();

    const bool isOutput_;
    const std::thread::id thread_ = std::this_thread::get_id();
    Core::CEventProvider settingChanged_;  // fires on the dialog's thread only
    CPresetMIDILearner learner_;
    const CMIDICCFields fields_;
    const CMIDICCField learn_;
    std::list<Core::TListener<Core::ICapture>> gestures_;
    std::unique_ptr<CForm> form_;  // exists while the dialog has a window
    Core::TListener<CGUIControlSetupDialog> anyThreadChangedSetting_;
};

}  // namespace Orvel::Audio::Plugin
