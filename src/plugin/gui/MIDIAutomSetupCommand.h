#pragma once

#include "core/DestroyAdapter.h"
#include "core/Value.h"
#include "core/system/AsyncCommand.h"
#include "plugin/gui/PresetMIDILearner.h"

#include <optional>

namespace Orvel::Core {
class ICapture;
}

namespace Orvel::DataModel::Objects {
class IConstParamInfo;
}

namespace Orvel::GUI {
class IWidget;
}

namespace Orvel::Audio::Plugin {

class CGUIControlSetupDialog;
class IConstMIDICCMessage;
class IMIDICCSetting;

/// Opens the menu in which the user binds a parameter to a MIDI controller, or lets the host
/// automate it. Each change by the user is a gesture on `skin`.
class CMIDIAutomSetupCommand : public virtual Core::ICommand {
public:
    /// `stopLearning` is the event that all `CPresetMIDILearner` of the editor share. `markChanged`
    /// and `postChanged` are the skin window's commands for changes of its state. They run on each
    /// change of the setting or of `useDefault`, on the thread that makes the change. `useDefault`
    /// says whether the preset uses the global MIDI settings, and may be null. All arguments must
    /// outlive the command.
    CMIDIAutomSetupCommand(GUI::IWidget& skinWindow, IMIDICCSetting& setting,
                           IConstMIDICCMessage& lastMessage,
                           const DataModel::Objects::IConstParamInfo& param, Core::ICapture& skin,
                           Core::CEventProvider& stopLearning, Core::ICommand& markChanged,
                           Core::ICommand& postChanged, Core::TIValue<bool>* useDefault,
                           bool automationSwitchable);
    ~CMIDIAutomSetupCommand() override;

    /// Opens the menu after the current call. While the menu is open, the host may load another
    /// skin, which destroys this command and its caller.
    void Execute() override { showMenu_.Execute(); }

private:
    enum EItem { kLearn, kUnlearn, kAutomation, kSettings };

    void ShowMenu();
    unsigned ChooseItem() const;
    void Apply(unsigned item);

    void StopUsingDefault();
    void ShowDialog();

    GUI::IWidget& skinWindow_;
    IMIDICCSetting& setting_;
    IConstMIDICCMessage& lastMessage_;
    const DataModel::Objects::IConstParamInfo& param_;
    Core::ICapture& skin_;
    Core::CEventProvider& stopLearning_;
    Core::TIValue<bool>* const useDefault_;
    const bool automationSwitchable_;

    CoreUtilities::CCallbackHelper markOnSetting_;
    CoreUtilities::CCallbackHelper postOnSetting_;
    std::optional<CoreUtilities::CCallbackHelper> markOnUseDefault_;
    std::optional<CoreUtilities::CCallbackHelper> postOnUseDefault_;

    CPresetMIDILearner learner_;
    std::unique_ptr<CGUIControlSetupDialog> dialog_;
    System::TAsyncCommand<CMIDIAutomSetupCommand> showMenu_;
    System::CAliveMark alive_;
};

}  // namespace Orvel::Audio::Plugin
