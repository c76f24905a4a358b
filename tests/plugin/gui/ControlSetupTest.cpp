/*
 * Tests the two ways in which a user sets up the MIDI controller of a parameter: a dialog and a
 * context menu. Both work on the same setting, message and capture, which the base fixture owns,
 * and are driven by simulated clicks, keys and menu answers. Each edit is expected to form one
 * gesture of `skin_` and to clear `useGlobal_`, because the loaded preset then has settings of its
 * own. `Receive` stands for a moved controller, and `LoadPreset` for a preset that arrives in the
 * middle of an edit. Changes from other threads and deferred menus take effect in
 * `HandleMessages`.
 */
#include "core/Capture.h"
#include "core/FunctionCommand.h"
#include "datamodel/objects/ParamInfo.h"
#include "gui/Window.h"
#include "platform/controls/Controls.h"
#include "plugin/gui/GUIControlSetupDialog.h"
#include "plugin/gui/MIDIAutomSetupCommand.h"
#include "tests/datamodel/objects/ListenerCount.h"
#include "tests/gui/TestWidgets.h"

#include <thread>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;

namespace {

/// A parameter with its MIDI setting, and a count of the gestures that the editor reports.
class ControlSetupTest : public CDesktopTest {
protected:
    ControlSetupTest() {
        Platform::SetScreenSize(640, 200);
        param_.SetName("Attack");
        param_.SetMin(5);
        param_.SetMax(200);
    }

    void Receive(int channel, int number) {
        CMIDICCMessage message;
        message.Store(channel, number, 0);
        message_.Assign(message, false);
    }
    std::pair<int, int> GetController() const {
        return {setting_.GetChannel(), setting_.GetNumber()};
    }
    /// Loads a preset that uses the global settings.
    void LoadPreset() {
        useGlobal_.SetValue(true);
        stopLearning_.Notify();
    }

    DataModel::Objects::CParamInfo param_;
    CMIDICCSetting setting_;
    CMIDICCMessage message_;
    // True while the preset follows the global settings. Tests read it to see whether an action
    // has changed the preset.
    Core::TValue<bool> useGlobal_{true};
    Core::CEventProvider stopLearning_;
    Core::CCapture skin_;
    // Returns the number of gestures that have ended since its last call, so a call without a
    // comparison just discards earlier ones.
    CListenerCount takeGestures_{skin_.GetEndCaptureEventProvider()};
    const CHostWindow host_{{0, 0, 640, 200}};
};

class ControlSetupDialogTest : public ControlSetupTest {
protected:
    void Open(bool isOutput) {
        dialog_ = std::make_unique<CGUIControlSetupDialog>(setting_, message_, param_, skin_,
                                                           stopLearning_, &useGlobal_, isOutput);
        // A failed assertion only returns from this method, not from the test that called it.
        ASSERT_TRUE(dialog_->CreateInWidget(host_.GetWidget()));
    }
    /// Returns one of the controls that have their own window, counted from the left.
    HWND GetControl(int index) const {
        // The controls are children of the dialog's first child window. The walk starts at the
        // last sibling and goes backwards, and `GetWindow` returns null once it runs past the
        // first, so an index that is too high gives null.
        HWND control = GetWindow(GetWindow(dialog_->GetHandle(), GW_CHILD), GW_CHILD);
        control = GetWindow(control, GW_HWNDLAST);
        while (index-- > 0) control = GetWindow(control, GW_HWNDPREV);
        return control;
    }
    void ClickControl(int index) const {
        RECT place{};
        ASSERT_TRUE(GetWindowRect(GetControl(index), &place));
        // `GetWindowRect` gives screen coordinates, and the click goes to the centre of the
        // control.
        Click((place.left + place.right) / 2, (place.top + place.bottom) / 2);
    }
    std::string GetText(int index) const {
        return GUI::GetWindowTextString(GetControl(index)).GetString();
    }

    std::unique_ptr<CGUIControlSetupDialog> dialog_;
};

}  // namespace

TEST_F(ControlSetupDialogTest, ChangesTheSettingAtOnceByGesturesOfTheSkin) {
    for (const bool isOutput : {false, true}) {
        Open(isOutput);
        EXPECT_STREQ(dialog_->GetTitle(), "\"Attack\" - MIDI & Automation Settings");
        // Outputs have an additional box for automation at the left, which moves all other
        // controls up by one.
        int control = 0;
        if (isOutput) {
            ClickControl(control++);
            EXPECT_TRUE(setting_.IsAutomationEnabled());
            EXPECT_EQ(takeGestures_(), 1);
        }
        setting_.SetMIDIEnabled(false);
        setting_.SetChannel(5);
        ClickControl(control++);
        EXPECT_TRUE(setting_.IsMIDIEnabled());
        EXPECT_EQ(takeGestures_(), 1);

        SetWindowTextA(GetControl(control), "0");
        // Clicking the channel and then the number takes the focus away from the channel, which
        // applies its text. That is the one gesture counted below; the one for the number is still
        // open until Enter is pressed.
        ClickControl(control++);
        ClickControl(control++);
        Type("999");
        EXPECT_EQ(takeGestures_(), 1);
        PressKey(VK_RETURN);
        // Entries are limited to the valid range: 999 becomes 127, and channel 0 is possible for
        // inputs but becomes 1 for outputs.
        EXPECT_EQ(GetController(), std::pair(isOutput ? 1 : 0, 127));
        EXPECT_EQ(GetText(3 + isOutput), "Learn");
        EXPECT_FALSE(GetControl(5 + isOutput));
        dialog_.reset();
        EXPECT_FALSE(skin_.IsCaptured());
        // Discards what closing the dialog may have added, so the next round starts from zero.
        takeGestures_();
    }
}

TEST_F(ControlSetupDialogTest, ClosingEndsLearningAndTheGesture) {
    Open(false);
    // For inputs the controls are the MIDI switch at 0, the channel at 1, the number at 2 and the
    // Learn button at 3.
    ClickControl(3);
    Receive(3, 74);
    EXPECT_EQ(GetController(), std::pair(3, 74));
    EXPECT_EQ(GetText(1), "3");
    EXPECT_EQ(GetText(2), "74");
    // A click into a field starts a gesture that lasts until the entry is finished. Escape has to
    // end it, or the skin would stay captured.
    ClickControl(1);
    EXPECT_TRUE(skin_.IsCaptured());

    PressKey(VK_ESCAPE);
    EXPECT_FALSE(dialog_->IsCreated());
    EXPECT_FALSE(skin_.IsCaptured());
    Receive(5, 75);
    EXPECT_EQ(GetController(), std::pair(3, 74));

    setting_.SetNumber(9);
    // The same dialog can be opened again. It reads the setting anew, and learning does not
    // resume.
    ASSERT_TRUE(dialog_->CreateInWidget(host_.GetWidget()));
    EXPECT_EQ(GetText(2), "9");
    EXPECT_EQ(SendMessageA(GetControl(3), BM_GETCHECK, 0, 0), BST_UNCHECKED);
}

TEST_F(ControlSetupDialogTest, EachChangeBelongsToThePresetThatWasLoadedMeanwhile) {
    Open(false);
    ClickControl(1);
    EXPECT_TRUE(useGlobal_.GetValue());
    Type("5");
    LoadPreset();  // before the user has finished typing
    // The typed channel is applied to the preset loaded meanwhile, which therefore stops using the
    // global settings.
    PressKey(VK_RETURN);
    EXPECT_FALSE(useGlobal_.GetValue());

    ClickControl(3);
    LoadPreset();
    Receive(3, 74);
    EXPECT_EQ(GetController(), std::pair(5, 0)) << "loading a preset ends learning";
    // Starting to learn does not change the preset yet; only the controller that arrives does.
    ClickControl(3);
    EXPECT_TRUE(useGlobal_.GetValue());
    takeGestures_();
    Receive(4, 74);
    EXPECT_EQ(GetController(), std::pair(4, 74));
    EXPECT_FALSE(useGlobal_.GetValue());
    // Learning in the dialog leaves the MIDI switch alone, unlike "MIDI Learn" in the menu.
    EXPECT_FALSE(setting_.IsMIDIEnabled());
    EXPECT_EQ(takeGestures_(), 1);
}

TEST_F(ControlSetupDialogTest, ShowsChangesByOtherThreads) {
    Open(false);
    std::thread([&] { setting_.SetNumber(9); }).join();
    // The other thread must not touch the window itself, so the text stays old until this thread
    // handles its messages.
    EXPECT_EQ(GetText(2), "0");
    HandleMessages();
    EXPECT_EQ(GetText(2), "9");
    std::thread([&] { setting_.SetNumber(10); }).join();
    // The update for number 10 is still waiting when the dialog goes, and handling messages
    // afterwards must not reach the destroyed dialog.
    dialog_.reset();
    HandleMessages();
}

namespace {

class MIDIAutomSetupCommandTest : public ControlSetupTest {
protected:
    void Make(bool isOutput) {
        command_ = std::make_unique<CMIDIAutomSetupCommand>(host_.GetWidget(), setting_, message_,
                                                            param_, skin_, stopLearning_, mark_,
                                                            post_, &useGlobal_, isOutput);
    }
    void Choose(const char* item) {
        // The answer has to be ready before the menu opens, because the menu waits for input while
        // it is shown.
        Answer({item, "\x1B"});  // Escape closes the menu if the item is disabled
        command_->Execute();
        HandleMessages();
    }

    int marks_ = 0;
    int posts_ = 0;
    Core::CFunctionCommand mark_{[this] { ++marks_; }};
    Core::CFunctionCommand post_{[this] { ++posts_; }};
    std::unique_ptr<CMIDIAutomSetupCommand> command_;
};

}  // namespace

TEST_F(MIDIAutomSetupCommandTest, LearnsUntilTheUserStopsIt) {
    Make(false);
    Choose("MIDI Learn");
    // Turning learning on is a gesture of its own, and the learned controller is another one
    // below.
    EXPECT_EQ(takeGestures_(), 1);
    EXPECT_EQ(std::pair(marks_, posts_), std::pair(0, 0)) << "no controller has moved yet";
    Receive(3, 74);
    Receive(3, 74);
    EXPECT_TRUE(setting_.IsMIDIEnabled());
    EXPECT_FALSE(useGlobal_.GetValue());
    EXPECT_EQ(GetController(), std::pair(3, 74));
    EXPECT_EQ(takeGestures_(), 1);
    for (const int number : {75, 74}) Receive(3, number);
    EXPECT_EQ(GetController(), std::pair(3, 74));

    // Choosing the item again stops learning but leaves MIDI on, so controller 75 on channel 4 is
    // ignored. The third choice starts learning once more, and "MIDI Unlearn" ends it together
    // with MIDI.
    Choose("MIDI Learn");
    EXPECT_TRUE(setting_.IsMIDIEnabled());
    Receive(4, 75);
    Choose("MIDI Learn");
    Choose("MIDI Unlearn");
    EXPECT_FALSE(setting_.IsMIDIEnabled());
    Receive(5, 76);
    EXPECT_EQ(GetController(), std::pair(3, 74));
}

TEST_F(MIDIAutomSetupCommandTest, UnlearningOnlyChangesThePresetIfMIDIIsOn) {
    Make(false);
    // The disabled case comes first, while `useGlobal_` still has its initial value of true.
    // Nothing sets it back between the rounds.
    for (const bool isEnabled : {false, true}) {
        setting_.SetMIDIEnabled(isEnabled);
        Choose("MIDI Unlearn");
        EXPECT_FALSE(setting_.IsMIDIEnabled());
        EXPECT_EQ(useGlobal_.GetValue(), !isEnabled);
    }
}

TEST_F(MIDIAutomSetupCommandTest, SwitchesTheAutomationOfOutputsOnly) {
    for (const bool isOutput : {false, true}) {
        Make(isOutput);
        // The item is disabled for inputs, so Escape closes the menu and neither the setting nor
        // the preset changes.
        Choose("Enable Automation");
        EXPECT_EQ(setting_.IsAutomationEnabled(), isOutput);
        EXPECT_EQ(useGlobal_.GetValue(), !isOutput);
    }
    // The command left by the loop is the one for an output, so this second choice switches
    // automation off again.
    Choose("Enable Automation");
    EXPECT_FALSE(setting_.IsAutomationEnabled());
}

TEST_F(MIDIAutomSetupCommandTest, OpensOneDialogAtThePointer) {
    Make(false);
    const auto getDialog = [&] {
        // Looks through the top-level windows for one that the host window owns, and returns null
        // if there is none.
        HWND window = GetWindow(host_.GetHandle(), GW_HWNDFIRST);
        while (window && GetWindow(window, GW_OWNER) != host_.GetHandle()) {
            window = GetWindow(window, GW_HWNDNEXT);
        }
        return window;
    };
    MoveTo(30, 20);
    Choose("Settings...");
    const HWND dialog = getDialog();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(GUI::GetWindowRectangle(dialog).GetPosition(), Core::C2DPoint(30, 20));
    EXPECT_TRUE(GUI::IsShownInParent(dialog));
    MoveTo(50, 50);
    Choose("Settings...");
    // The open dialog is used again and stays at 30, 20, although the pointer has moved to 50, 50.
    EXPECT_EQ(getDialog(), dialog);
    EXPECT_EQ(GUI::GetWindowRectangle(dialog).GetPosition(), Core::C2DPoint(30, 20));
    command_.reset();
    EXPECT_FALSE(IsWindow(dialog));
}

TEST_F(MIDIAutomSetupCommandTest, MayBeDestroyedWhileItsMenuIsOpen) {
    Make(false);
    // The handler runs while the menu waits for input. It destroys the command first and then
    // chooses an item with the keyboard, so the menu returns a choice to a command that no longer
    // exists.
    Platform::SetModalIdleHandler([&] {
        command_.reset();
        for (const int key : {VK_DOWN, VK_RETURN}) {
            Platform::PressKey(key);
            Platform::ReleaseKey(key);
        }
    });
    command_->Execute();
    ASSERT_TRUE(command_) << "the menu ran inside the call";
    // `Execute` only requests the menu, which opens here. The choice must then have no effect:
    // MIDI stays off and no gesture is reported.
    HandleMessages();
    EXPECT_FALSE(command_);
    EXPECT_FALSE(setting_.IsMIDIEnabled());
    EXPECT_EQ(takeGestures_(), 0);

    Make(false);
    command_->Execute();
    // Here the command goes before the requested menu has opened, so handling the messages must
    // not use it.
    command_.reset();
    HandleMessages();
}
