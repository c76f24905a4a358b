/*
 * Drives the settings panes and their dialog as a user would: it creates them in a host window,
 * finds controls by their place on the screen, sends clicks and keys, and then reads the settings
 * behind them. FindControls() supplies the rows that the tests index by line and column, so a
 * change of layout shifts these indexes. The panes work on objects that the fixture or the test
 * declares earlier, which therefore outlive them.
 */
#include "datamodel/capture/CaptureText.h"
#include "datamodel/objects/ParamInfo.h"
#include "gui/WindowFunctions.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"
#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"
#include "plugin/gui/PluginSettingsDialog.h"
#include "serialization/MemDataObject.h"
#include "tests/TemporaryFolder.h"
#include "tests/gui/TestWidgets.h"

#include <algorithm>

using namespace Orvel;
using namespace Orvel::Audio::Plugin;
using namespace Orvel::DataModel::Objects;

namespace {

/// The visible controls in a window: lines from top to bottom, each from left to right.
using CLines = std::vector<std::vector<HWND>>;

// Walks the window tree and keeps only visible windows without children, so containers are
// searched but not returned. A hidden window is skipped with everything inside it.
CLines FindControls(HWND window) {
    std::vector<HWND> controls;
    // The lambda gets itself as an argument because it can't name itself while its type is still
    // being deduced.
    const auto collect = [&](const auto& self, HWND parent) -> void {
        for (HWND child = GetWindow(parent, GW_CHILD); child;
             child = GetWindow(child, GW_HWNDNEXT)) {
            if (!IsWindowVisible(child)) continue;
            if (GetWindow(child, GW_CHILD)) {
                self(self, child);
            } else {
                controls.push_back(child);
            }
        }
    };
    collect(collect, window);
    const auto getX = [](HWND control) { return GUI::GetWindowRectangle(control).GetX(); };
    const auto getMiddle = [](HWND control) {
        const Core::C2DRectangle place = GUI::GetWindowRectangle(control);
        return place.GetY() + place.GetSize().GetHeight() / 2;
    };
    // Middles are compared rather than tops, because controls of one row may differ in height.
    std::ranges::sort(controls, {}, getMiddle);
    CLines lines;
    for (HWND control : controls) {
        // The distance is measured from the first control of the line, so small offsets can't add
        // up: middles of 100, 102 and 103 share a line, but 104 starts a new one.
        if (lines.empty() || getMiddle(control) > getMiddle(lines.back()[0]) + 3)
            lines.emplace_back();
        lines.back().push_back(control);
    }
    for (std::vector<HWND>& line : lines) std::ranges::sort(line, {}, getX);
    return lines;
}

// Replaces the whole text and confirms it with Return, which goes to the control that has the
// focus.
void Enter(HWND editBox, const char* text) {
    SetFocus(editBox);
    SetWindowTextA(editBox, text);
    PressKey(VK_RETURN);
}

bool IsChecked(HWND box) { return SendMessageA(box, BM_GETCHECK, 0, 0) == BST_CHECKED; }

class SettingsTest : public CDesktopTest {
protected:
    SettingsTest() { Platform::SetScreenSize(800, 600); }

    void Open(GUI::ICreatableWidget& pane) {
        pane.SetSize({780, 510});
        ASSERT_TRUE(pane.CreateInWidget(host_.GetWidget()));
        HandleMessages();
    }
    static void ClickOn(HWND control) {
        const Core::C2DRectangle place = GUI::GetWindowRectangle(control);
        Click(place.GetX() + place.GetSize().GetWidth() / 2,
              place.GetY() + place.GetSize().GetHeight() / 2);
    }

    const CParamInfo attack_{kContinuous, 0, 100, 20, "Attack", "ms", "", nullptr};
    const CParamInfo speed_{kContinuous, 10, 200, 100, "Speed", "", "", nullptr};
    CMIDICCSettings settings_{2};
    CMIDICCMessage message_;
    const CHostWindow host_{{0, 0, 800, 600}};
};

// The columns of a row. The row for all parameters has no number and no "Learn" button.
enum EInputColumn { kMIDI, kChannel, kNumber, kLearn, kCurve, kMasterCurve = 2 };

}  // namespace

TEST_F(SettingsTest, EveryControlSetsItsValue) {
    for (const bool isOutput : {false, true}) {
        CMIDICCSetting& setting = settings_.GetStorage()[1];
        // Both passes share this setting, so the values that the first one left must be reset.
        setting = CMIDICCSetting();
        setting.SetChannel(3);
        setting.SetMax(200);
        CMIDICCSettingsPane pane(message_, {{&attack_, &speed_}, settings_}, isOutput);
        Open(pane);
        const CLines lines = FindControls(pane.GetHandle());
        ASSERT_EQ(lines.size(), 3);
        std::vector<HWND> line = lines[2];
        if (isOutput) {
            ClickOn(line[0]);
            // Rows of outputs begin with one more control, which switches automation. Once it is
            // removed, the column indexes fit both kinds of row.
            line.erase(line.begin());
        }
        ASSERT_EQ(line.size(), 5);
        EXPECT_EQ(setting.IsAutomationEnabled(), isOutput);

        ClickOn(line[kMIDI]);
        EXPECT_TRUE(setting.IsMIDIEnabled());
        Enter(line[kChannel], "0");
        // Channel 0 is accepted for inputs, while outputs raise it to 1. The number is limited
        // too: 300 becomes 127.
        EXPECT_EQ(setting.GetChannel(), isOutput ? 1 : 0);
        Enter(line[kNumber], "300");
        EXPECT_EQ(setting.GetNumber(), 127);
        SetFocus(line[kCurve]);
        PressKey(VK_UP, 6);
        EXPECT_EQ(setting.GetCurve(), kLog3Curve);
        // The same curve has a different name for each direction.
        EXPECT_STREQ(GUI::GetWindowTextString(line[kCurve]).GetString(),
                     isOutput ? "Slow 5" : "Fast 5");

        // To the right of the list are the minimum and the maximum, as texts without their own
        // windows.
        const Core::C2DRectangle list = GUI::GetWindowRectangle(line[kCurve]);
        MoveTo(list.GetX() + list.GetSize().GetWidth() + 20, list.GetY() + 10);
        Platform::TurnWheel(10 * WHEEL_DELTA);
        HandleMessages();
        // The wheel turns over the minimum alone, so it must rise above 10, the lower end of the
        // range of "Speed", while the maximum stays.
        EXPECT_GT(setting.GetMin(), 10);
        EXPECT_EQ(setting.GetMax(), 200);
    }
}

TEST_F(SettingsTest, OneRowLearnsAtATime) {
    CMIDICCSettingsPane pane(message_, {{&attack_, &speed_}, settings_}, false);
    Open(pane);
    const CLines lines = FindControls(pane.GetHandle());
    // Writes each row as "channel:number", with a star if its "Learn" button is checked. Messages
    // are handled first, so that the pane has reacted to the last click or controller.
    const auto show = [&] {
        HandleMessages();
        std::string text;
        for (int i = 0; i < 2; ++i) {
            const CMIDICCSetting& setting = settings_.GetStorage()[i];
            text += std::to_string(setting.GetChannel()) + ':' +
                    std::to_string(setting.GetNumber()) +
                    (IsChecked(lines[i + 1][kLearn]) ? "* " : " ");
        }
        return text;
    };
    // Stands in for a moved controller by changing the message that the pane was given.
    const auto move = [&](int channel, int number) {
        CMIDICCMessage moved;
        moved.Store(channel, number, 0);
        message_.Assign(moved, false);
    };
    // A number other than 0 reveals whether "Learn" wrongly writes the empty message into the row.
    settings_.GetAt(0).SetNumber(7);
    ClickOn(lines[1][kLearn]);
    EXPECT_EQ(show(), "0:7* 0:0 ") << "no controller has moved yet";
    move(3, 74);
    EXPECT_EQ(show(), "3:74* 0:0 ");
    ClickOn(lines[2][kLearn]);
    // Starting to learn in the second row stops the first, and the second takes the last moved
    // controller at once.
    EXPECT_EQ(show(), "3:74 3:74* ");
    move(4, 75);
    EXPECT_EQ(show(), "3:74 4:75* ");
    ClickOn(lines[2][kLearn]);
    move(5, 76);
    // A second click ended the learning, so 5:76 reaches neither row.
    EXPECT_EQ(show(), "3:74 4:75 ");
}

TEST_F(SettingsTest, TheFirstRowSetsAllOthers) {
    CMIDICCSettingsPane pane(message_, {{&attack_, &speed_}, settings_}, false);
    settings_.GetAt(1).SetMIDIEnabled(true);
    settings_.GetAt(1).SetCurve(kLog3Curve);
    Open(pane);
    const CLines lines = FindControls(pane.GetHandle());
    // Creating the pane must not copy the state of the first row into the others.
    EXPECT_TRUE(settings_.GetAt(1).IsMIDIEnabled());
    ClickOn(lines[0][kMIDI]);
    Enter(lines[0][kChannel], "5");
    // "Linear" is selected already, but must still be written to the other rows.
    ClickOn(lines[0][kMasterCurve]);
    PressKey(VK_RETURN);
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(settings_.GetAt(i).IsMIDIEnabled());
        EXPECT_EQ(settings_.GetAt(i).GetChannel(), 5);
        EXPECT_EQ(settings_.GetAt(i).GetCurve(), kLinearCurve);
    }
    Enter(lines[1][kChannel], "6");
    // Changes don't flow back: a new channel in one parameter's row alters neither the first row's
    // text nor the other parameter.
    EXPECT_STREQ(GUI::GetWindowTextString(lines[0][kChannel]).GetString(), "5");
    EXPECT_EQ(settings_.GetAt(1).GetChannel(), 5);

    // A channel that the user types again must also be written to the other rows, but not one that
    // is only clicked.
    for (const char* const text : {"", "\b5"}) {
        // The first row still shows "5" while the first parameter has channel 6, so the
        // parameter's channel tells whether the first row was written again. The case without
        // typing must come first, since the other one sets the channel back to 5.
        ClickOn(lines[0][kChannel]);
        PressKey(VK_END);
        // Backspace and "5" leave the same text as before, so comparing texts alone would miss
        // this edit.
        Type(text);
        // Clicking another control takes the focus from the edit box, which ends the edit without
        // Return.
        ClickOn(lines[1][kLearn]);
        EXPECT_EQ(settings_.GetAt(0).GetChannel(), *text ? 5 : 6);
    }
}

TEST_F(SettingsTest, TheWheelScrollsThePageOverAnyControl) {
    CMIDICCSettings settings(20);
    // Twenty rows make the page taller than the pane, so that there is something to scroll.
    CMIDICCSettingsPane pane(message_, {{20, &attack_}, settings}, false);
    Open(pane);
    const HWND button = FindControls(pane.GetHandle())[1][kLearn];
    const int top = GUI::GetWindowRectangle(button).GetY();
    ClickOn(button);
    Platform::TurnWheel(-WHEEL_DELTA);
    HandleMessages();
    // One notch towards the user moves the page up by 20 pixels, even with the pointer over a
    // button.
    EXPECT_EQ(GUI::GetWindowRectangle(button).GetY(), top - 20);
}

TEST_F(SettingsTest, DisablesItsControlsWhileGlobalSettingsAreUsed) {
    Core::TValue<bool> useGlobal(true);
    DataModel::CCaptureText path("");
    CMIDICCSettingsPane midi(message_, {{&attack_}, settings_, &useGlobal}, true);
    CGeneralSettingsPane general(path, &useGlobal, nullptr);
    // The numbers count all controls of a pane. The 11 are the switch for global settings, 4 in
    // the row for all parameters and 6 in the row of "Attack"; the 3 are the switch, the path and
    // its button.
    const std::pair<GUI::ICreatableWidget*, int> kPanes[]{{&midi, 11}, {&general, 3}};
    for (const auto& [pane, controlsCount] : kPanes) {
        useGlobal.SetValue(true);
        Open(*pane);
        const CLines lines = FindControls(pane->GetHandle());
        const auto countEnabled = [&] {
            int count = 0;
            for (const auto& line : lines) {
                count += static_cast<int>(std::ranges::count_if(line, &IsWindowEnabled));
            }
            return count;
        };
        // Only the switch itself stays enabled, or the user could not leave the global settings.
        EXPECT_EQ(countEnabled(), 1);
        ClickOn(lines[0][0]);
        EXPECT_FALSE(useGlobal.GetValue());
        EXPECT_EQ(countEnabled(), controlsCount);
        // Both panes use the same host window, so this one must go before the next is opened.
        pane->Destroy();
    }
}

TEST_F(SettingsTest, BrowsesForASkin) {
    const CTemporaryFolder folder;
    folder.Write("a.xml", "");
    const std::string skin = folder.GetNative("a.xml");
    DataModel::CCaptureText path("/missing.xml");
    Core::TValue<double> rate(20.4);
    CGeneralSettingsPane pane(path, nullptr, &rate);
    Open(pane);
    const CLines lines = FindControls(pane.GetHandle());
    // The answer is prepared before the click that opens the file dialog. Escape cancels it, and
    // the path must stay as it was.
    Answer({"\x1B"});
    ClickOn(lines[0][1]);
    EXPECT_STREQ(path.GetValue(), "/missing.xml");
    Answer({skin + '\r'});
    ClickOn(lines[0][1]);
    EXPECT_EQ(path.GetValue(), skin);
    EXPECT_EQ(GUI::GetWindowTextString(lines[0][0]).GetString(), skin);

    // The rate is shown rounded, 20.4 as "20", and an entry of 1000 is limited to 500.
    EXPECT_STREQ(GUI::GetWindowTextString(lines[1][0]).GetString(), "20");
    Enter(lines[1][0], "1000");
    EXPECT_EQ(rate.GetValue(), 500);
}

TEST_F(SettingsTest, TheDialogMayBeDestroyedWhileTheUserBrowses) {
    DataModel::CCaptureText path("");
    CMIDICCSettings none(0);
    auto dialog = std::make_unique<CPluginSettingsDialog>(CPluginSettings{
        .lastMessage = message_, .skinPath = path, .inputs = {{}, none}, .outputs = {{}, none}});
    ASSERT_TRUE(dialog->Create(host_.GetHandle()));
    CenterWindow(*dialog);
    HandleMessages();
    // Runs inside the modal loop that the click below starts, so the dialog is destroyed while its
    // own click handler is still waiting for the file dialog.
    Platform::SetModalIdleHandler([&] { dialog.reset(); });
    ClickOn(FindControls(dialog->GetHandle())[0][1]);
    EXPECT_FALSE(dialog);
}

TEST_F(SettingsTest, TheDialogReturnsWhetherItWasConfirmedAndKeepsItsPage) {
    DataModel::CCaptureText path("");
    CMIDICCSettings none(0);
    CPluginSettingsDialog dialog({.lastMessage = message_,
                                  .skinPath = path,
                                  .inputs = {{}, none},
                                  .outputs = {{&attack_, &speed_}, settings_}});
    // Shows the same dialog object again and lets the given function act as the user. The handler
    // must be set before RunModal(), which returns only when the dialog has closed.
    const auto run = [&](std::function<void(const CLines&)> user) {
        EXPECT_TRUE(dialog.Create(host_.GetHandle()));
        CenterWindow(dialog);
        Platform::SetModalIdleHandler([&] {
            // The handler may also be called when the window is already gone, and then there are
            // no controls to find.
            if (dialog.IsCreated()) user(FindControls(dialog.GetHandle()));
        });
        return dialog.RunModal();
    };
    Serialization::CMemDataObject state;
    // A state without any values is refused, and the dialog then opens on its first page.
    EXPECT_FALSE(dialog.DeSerialize(state));
    EXPECT_TRUE(run([](const CLines& lines) {
        EXPECT_EQ(lines.size(), 2) << "the general page and the buttons";
        ClickOn(lines.back()[0]);
    }));
    state.WriteInt("v", 0);
    state.WriteInt("tab", 1);
    EXPECT_TRUE(dialog.DeSerialize(state));
    EXPECT_FALSE(run([](const CLines& lines) {
        // The inputs have no parameters and get no page, so tab 1 is the page of outputs. Its
        // lines are the row for all parameters, two parameters and the buttons.
        EXPECT_EQ(lines.size(), 4) << "the only page of parameters";
        ClickOn(lines.back()[1]);
    }));
    // Escape counts as cancelling, like the second button.
    EXPECT_FALSE(run([](const CLines&) { PressKey(VK_ESCAPE); }));
    int tab = 0;
    EXPECT_TRUE(dialog.Serialize(state) && state.ReadInt("tab", tab));
    EXPECT_EQ(tab, 1);
}
