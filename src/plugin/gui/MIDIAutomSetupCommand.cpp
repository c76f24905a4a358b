/*
 * Shows a popup menu for one parameter's MIDI setting and carries out the chosen item. `Execute`
 * only queues `ShowMenu`, which gets the choice from `ChooseItem` and passes it to `Apply` within
 * a capture on the skin. Independently of the menu, changes of the setting or of the global flag
 * run the skin window's two commands.
 */
#include "plugin/gui/MIDIAutomSetupCommand.h"

#include "gui/Menu.h"
#include "gui/Window.h"
#include "gui/WindowFunctions.h"
#include "gui/interfaces/Widget.h"
#include "plugin/gui/GUIControlSetupDialog.h"

namespace Orvel::Audio::Plugin {

CMIDIAutomSetupCommand::CMIDIAutomSetupCommand(
    GUI::IWidget& skinWindow, IMIDICCSetting& setting, IConstMIDICCMessage& lastMessage,
    const DataModel::Objects::IConstParamInfo& param, Core::ICapture& skin,
    Core::CEventProvider& stopLearning, Core::ICommand& markChanged, Core::ICommand& postChanged,
    Core::TIValue<bool>* useDefault, bool automationSwitchable)
    : skinWindow_(skinWindow),
      setting_(setting),
      lastMessage_(lastMessage),
      param_(param),
      skin_(skin),
      stopLearning_(stopLearning),
      useDefault_(useDefault),
      automationSwitchable_(automationSwitchable),
      markOnSetting_(&setting.GetChangedEventProvider(), &markChanged),
      postOnSetting_(&setting.GetChangedEventProvider(), &postChanged),
      learner_(lastMessage, setting, skin, stopLearning, useDefault, true),
      showMenu_(&skinWindow.GetThreadInvoker(), this, &CMIDIAutomSetupCommand::ShowMenu) {
    if (!useDefault) return;
    markOnUseDefault_.emplace(&useDefault->GetValueChangedEventProvider(), &markChanged);
    postOnUseDefault_.emplace(&useDefault->GetValueChangedEventProvider(), &postChanged);
}

// Defined here because destroying `dialog_` needs the complete dialog class, which the header only
// declares.
CMIDIAutomSetupCommand::~CMIDIAutomSetupCommand() = default;

void CMIDIAutomSetupCommand::ShowMenu() {
    // The mark is taken before the menu opens, since this object may be destroyed meanwhile. Until
    // `expired` has been checked, only local variables may be used.
    const std::weak_ptr<void> alive = alive_.Watch();
    const unsigned item = ChooseItem();
    if (alive.expired() || item == GUI::CPopupMenu::kNoItem) return;
    // The capture encloses all of `Apply`, so clearing the global flag and changing the setting
    // form one gesture.
    skin_.BeginCapture();
    Apply(item);
    skin_.EndCapture();
}

unsigned CMIDIAutomSetupCommand::ChooseItem() const {
    GUI::CPopupMenu menu;
    // The texts must keep the order of `EItem`, whose values serve as item numbers: "MIDI Learn"
    // is 0 and "Settings..." is 3.
    for (const char* const text :
         {"MIDI Learn", "MIDI Unlearn", "Enable Automation", "Settings..."}) {
        menu.AddTextItem(text);
    }
    menu.CheckItem(kLearn, learner_.IsEnabled());
    menu.CheckItem(kAutomation, setting_.IsAutomationEnabled());
    menu.EnableItem(kAutomation, automationSwitchable_);
    return menu.Track(skinWindow_, GUI::GetPointerPosition());
}

void CMIDIAutomSetupCommand::Apply(unsigned item) {
    switch (item) {
        case kLearn:
            // This only starts or stops the learner, so the flag is left alone here. The learner
            // was given the flag itself.
            return learner_.SetEnabled(!learner_.IsEnabled());
        case kUnlearn:
            learner_.SetEnabled(false);
            // If MIDI is already off, there is nothing to change, and the preset goes on using the
            // global settings.
            if (!setting_.IsMIDIEnabled()) return;
            StopUsingDefault();
            return setting_.SetMIDIEnabled(false);
        case kAutomation:
            StopUsingDefault();
            return setting_.SetAutomationEnabled(!setting_.IsAutomationEnabled());
        case kSettings:
            StopUsingDefault();
            return ShowDialog();
        default:
            return;
    }
}

void CMIDIAutomSetupCommand::StopUsingDefault() {
    if (useDefault_) useDefault_->SetValue(false);
}

void CMIDIAutomSetupCommand::ShowDialog() {
    // The dialog is made on first use and then kept. Later calls only create its window again, or
    // leave it alone if it is still open.
    if (!dialog_) {
        dialog_ = std::make_unique<CGUIControlSetupDialog>(setting_, lastMessage_, param_, skin_,
                                                           stopLearning_, useDefault_,
                                                           automationSwitchable_);
    }
    if (dialog_->IsCreated()) return;
    // The window stays hidden until it has been placed, so it does not appear in one spot and jump
    // to another.
    dialog_->Show(false);
    dialog_->CreateInWidget(skinWindow_);
    dialog_->BringToFront();
    const Core::C2DPoint pointer = GUI::GetPointerPosition();
    GUI::PlaceOnMonitor(*dialog_, pointer, pointer);
    dialog_->Show(true);
}

}  // namespace Orvel::Audio::Plugin
