#pragma once

#include "core/DestroyAdapter.h"
#include "core/Value.h"
#include "core/system/AsyncCommand.h"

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
class CMIDILearner;
class IConstMIDICCMessage;
class IMIDICCSetting;

/// Opens the menu in which the user gives a control's parameter to a MIDI controller or to the
/// host's automation. What he changes there is a gesture of the skin.
class CMIDIAutomSetupCommand : public virtual Core::ICommand {
public:
    /// `markChanged` and `postChanged` hear of each change of the setting and of the flag, on the
    /// thread that makes it. The flag says whether the preset leaves its settings to the global
    /// ones; null for none. All that is given must outlive the command.
    CMIDIAutomSetupCommand(GUI::IWidget& skinWindow, IMIDICCSetting& setting,
                           IConstMIDICCMessage& lastMessage,
                           const DataModel::Objects::IConstParamInfo& param, Core::ICapture& skin,
                           Core::ICommand& markChanged, Core::ICommand& postChanged,
                           Core::TIValue<bool>* useDefault, bool automationSwitchable);
    ~CMIDIAutomSetupCommand() override;

    /// The menu opens as soon as the present call is over: a host may load another skin meanwhile,
    /// and the command would be gone for its caller.
    void Execute() override { showMenu_.Execute(); }

private:
    enum EItem { kLearn, kUnlearn, kAutomation, kSettings };

    void ShowMenu();
    unsigned ChooseItem() const;
    void Apply(unsigned item);

    void StopUsingDefault();
    void ToggleLearning();
    void ShowDialog();

    GUI::IWidget& skinWindow_;
    IMIDICCSetting& setting_;
    IConstMIDICCMessage& lastMessage_;
    const DataModel::Objects::IConstParamInfo& param_;
    Core::ICapture& skin_;
    Core::TIValue<bool>* const useDefault_;
    const bool automationSwitchable_;

    CoreUtilities::CCallbackHelper settingMarks_;
    CoreUtilities::CCallbackHelper settingPosts_;
    std::optional<CoreUtilities::CCallbackHelper> flagMarks_;
    std::optional<CoreUtilities::CCallbackHelper> flagPosts_;

    std::unique_ptr<CMIDILearner> learner_;  // while it learns
    std::unique_ptr<CGUIControlSetupDialog> dialog_;
    System::TAsyncCommand<CMIDIAutomSetupCommand> showMenu_;
    System::CAliveMark alive_;
};

}  // namespace Orvel::Audio::Plugin
