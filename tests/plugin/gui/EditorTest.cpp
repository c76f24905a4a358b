/*
 * Runs an analyser with its skin editor in a host's window and checks how mouse, menus, MIDI and
 * the host change its state. Tests write small skins into the plug-in's folder, open one as the
 * global skin and then act on it at fixed positions. Results are read from the parameters, the
 * knob's picture and the undo history, which the editor shares with the plug-in. Some commands are
 * posted as messages and some changes glide with timers, so the helpers handle messages or advance
 * the clock before a result is read.
 */
#include "dsp/analyser/StereoSpectrel.h"
#include "graphics/Color.h"
#include "plugin/MIDIController.h"
#include "plugin/gui/AudioPluginSkinGUI.h"
#include "serialization/MemDataObject.h"
#include "serialization/incremental/HistoryManager.h"
#include "tests/graphics/PictureFile.h"
#include "tests/gui/TestWidgets.h"
#include "tests/plugin/PluginDriver.h"

using namespace Orvel;
using namespace Orvel::Audio;
using Serialization::CMemDataObject;

namespace {

/// The editor of an analyser in a host's window.
class EditorTest : public CDesktopTest {
protected:
    // The skins name "knob.png" without a folder, so the picture has to lie beside them before one
    // is opened.
    EditorTest() { WriteKnob(plugin_.GetFolder()); }

    std::string WriteSkin(const char* name, const std::string& content) {
        return plugin_.GetFolder().Write(name,
                                         "<SKIN width='100' height='40'>" + content + "</SKIN>");
    }
    // Stores the skin as the global one, which the editor shows unless the preset has a skin of
    // its own. Message boxes can already open during this call, so tests that expect some install
    // their answers first.
    void OpenWith(const std::string& skin) {
        GetConnections().GetDefaultSettings()->SetSkinFile(skin.c_str());
        EXPECT_TRUE(editor_.Open(host_.GetHandle(), nullptr));
        editor_.Show(true);
        HandleMessages();
    }
    // The red part of the pixel at the knob's centre is the number of the frame shown, from 0 to
    // 100. A speed of 100 in a range up to 200 gives frame 50, and 150 gives 75.
    int GetKnobFrame() const { return GetRValue(At(50, 20)); }
    /// Turns the knob up by a quarter of its range.
    void TurnKnob() {
        Step(1000);  // avoids a double click
        MoveTo(50, 20);
        Platform::PressButton(MK_LBUTTON);
        // 15 pixels upwards are a quarter of the range, for example from a speed of 100 to 150.
        MoveTo(50, 5);
        Platform::ReleaseButton(MK_LBUTTON);
        HandleMessages();
    }
    /// Turns the wheel by one notch, then waits.
    static void TurnWheel(int ms) {
        // One notch raises the speed by 2. With an animated knob the value only glides there, so
        // `ms` decides whether the glide is over when this returns.
        MoveTo(50, 20);
        Platform::TurnWheel(WHEEL_DELTA);
        Wait(ms);
    }
    /// Runs all timers at their times.
    static void Wait(int ms) {
        // Advances in steps of 10 ms instead of one jump, and rounds up: 15 would wait for 20.
        for (int time = 0; time < ms; time += 10) Step(10);
    }
    void ChooseInMenu(std::vector<std::string> texts) {
        // The answers must be ready first, since OpenMenu returns only after the menu and its
        // dialogs are closed.
        Answer(std::move(texts));
        OpenMenu();
    }
    static void OpenMenu() {
        // This spot is outside the knob and the MIDI buttons of the skins below, the last of which
        // ends at x = 80.
        MoveTo(90, 30);
        Platform::PressButton(MK_RBUTTON);
        Platform::ReleaseButton(MK_RBUTTON);
        HandleMessages();
    }
    void MoveController(int channel, int number) {
        Plugin::CMIDICCMessage message;
        // Puts a message in the place where the MIDI controller keeps the last one it received.
        // The wait afterwards gives the editor time to notice it.
        message.Store(channel, number, 1);
        auto& last = GetConnections().GetMIDIController()->GetLastCCMessage();
        dynamic_cast<Plugin::CMIDICCMessage&>(last).Assign(message, true);
        Step(200);
    }
    /// Chooses an item in the MIDI menu of a parameter, whose button is at `x`.
    void ChooseInMIDIMenu(int x, const char* item) {
        Answer({item});
        Step(1000);  // avoids a double click
        Click(x, 20);
    }
    const Plugin::IPluginGUIConnections& GetConnections() {
        return plugin_.internals.GetGUIConnections();
    }
    double GetSpeed() { return plugin_.inputs.GetAt(2).GetValue(); }

    // Reads the flag from a saved state, which is also what a host would store. If the state has
    // no "GUI" object, the check fails and the result is false.
    bool IsModified() {
        struct CFlagReader : public virtual Serialization::IDeSerialize {
            bool DeSerialize(const Serialization::IReadDataStream& stream) override {
                return stream.ReadBool("changedSincePresetLoaded", isModified);
            }
            bool isModified = false;
        } reader;
        CMemDataObject state;
        plugin_.internals.Serialize(state);
        EXPECT_TRUE(state.ReadObject("GUI", reader));
        return reader.isModified;
    }

    Plugin::CPluginDriver plugin_{std::make_unique<PluginsFilters::CStereoSpectrel>(),
                                  std::make_unique<Plugin::CAudioPluginSkinGUI>()};
    Plugin::IPluginGUI& editor_ = *plugin_.internals.GetGUI();
    // Declared after the plug-in and therefore destroyed before it, so the host's window
    // disappears first at the end of a test, even if the editor is still open.
    const CHostWindow host_{{0, 0, 200, 200}};
};

// Shows input 2 directly, with a frame for each percent from 0 to 100.
const std::string kKnob =
    R"(<IMAGE_PARAM_KNOB param_id="dsp.input2" images_count="101" image="knob.png"/>)";
// Shows a parameter "a", which the skin must define with a PARAM_ANIMATOR. The animator passes the
// value on to a parameter of the plug-in.
const std::string kAnimatedKnob =
    R"(<IMAGE_PARAM_KNOB param_id="a" images_count="101" image="knob.png"/>)";

TEST_F(EditorTest, KnobsChangeThePluginAndCanBeUndone) {
    OpenWith(WriteSkin("k.xml", kKnob));
    EXPECT_EQ(editor_.GetSize(), Core::C2DSize(100, 40));
    EXPECT_EQ(GetKnobFrame(), 50);
    EXPECT_FALSE(IsModified());

    TurnKnob();
    EXPECT_EQ(GetSpeed(), 150);
    EXPECT_EQ(GetKnobFrame(), 75);
    EXPECT_TRUE(IsModified());
    TurnKnob();
    EXPECT_EQ(GetSpeed(), 200);

    auto& history = *GetConnections().GetHistoryManager();
    // Each drag is one step, although it moves the value more than once. Back at the first state,
    // the preset no longer counts as modified.
    history.Undo();
    EXPECT_EQ(GetSpeed(), 150);
    history.Undo();
    EXPECT_EQ(GetSpeed(), 100);
    EXPECT_FALSE(IsModified());
    EXPECT_FALSE(history.CanUndo());
    history.Redo();
    EXPECT_EQ(GetSpeed(), 150);
}

/// The knob's value changes gradually, after the wheel's gesture has ended.
TEST_F(EditorTest, AnimatedKnobsCanBeUndone) {
    OpenWith(
        WriteSkin("k.xml", R"(<PARAM_ANIMATOR id="a" param_id="dsp.input2"/>)" + kAnimatedKnob));
    TurnWheel(300);
    EXPECT_EQ(GetSpeed(), 102);
    EXPECT_TRUE(IsModified());
    // The drag ends before the value arrives, so the wait is needed to see 102 + 50 = 152.
    TurnKnob();
    Wait(300);
    EXPECT_EQ(GetSpeed(), 152);

    auto& history = *GetConnections().GetHistoryManager();
    // The wait after each undo shows that no glide brings the undone value back.
    for (const int speed : {102, 100}) {
        history.Undo();
        Wait(300);
        EXPECT_EQ(GetSpeed(), speed);
    }
    EXPECT_FALSE(history.CanUndo());

    // Notches during a glide belong to the same undo step.
    for (int i = 0; i < 5; ++i) TurnWheel(100);
    Wait(300);
    EXPECT_DOUBLE_EQ(GetSpeed(), 110);
    history.Undo();
    EXPECT_EQ(GetSpeed(), 100);
    EXPECT_FALSE(history.CanUndo());
    history.Redo();
    EXPECT_DOUBLE_EQ(GetSpeed(), 110);

    // Undo during a glide, then another notch.
    history.Undo();
    for (int i = 0; i < 2; ++i) {
        TurnWheel(100);
        // The notch has replaced what the previous undo left to redo.
        EXPECT_FALSE(history.CanRedo());
        history.Undo();
        EXPECT_EQ(GetSpeed(), 100);
        EXPECT_FALSE(history.CanUndo());
    }
    // Long enough for a glide to finish: the undo has to stop it, not only reset the value.
    Wait(300);
    EXPECT_EQ(GetSpeed(), 100);

    TurnWheel(100);
    // Closing during a glide jumps to its target, 102, and must release the parameter, which is
    // captured while it moves.
    editor_.Close();
    EXPECT_EQ(GetSpeed(), 102);
    EXPECT_FALSE(plugin_.inputs.GetAt(2).IsCaptured());
}

TEST_F(EditorTest, ClosingItDuringAGlideKeepsALoadedProgram) {
    OpenWith(
        WriteSkin("k.xml", R"(<PARAM_ANIMATOR id="a" param_id="dsp.input1"/>)" + kAnimatedKnob));
    CMemDataObject state;
    plugin_.internals.Serialize(state);
    const DataModel::ICaptureParam& precision = plugin_.inputs.GetAt(1);
    const double value = precision.GetValue();
    TurnWheel(100);
    // Makes sure that the glide has started, otherwise the test would prove nothing.
    EXPECT_GT(precision.GetValue(), value);
    plugin_.internals.DeSerialize(state);
    // Closing normally completes a glide, but the program loaded meanwhile is newer, so its value
    // has to win.
    editor_.Close();
    EXPECT_EQ(precision.GetValue(), value);
}

TEST_F(EditorTest, UndoKeepsChangesByMIDIAndTheHost) {
    OpenWith(WriteSkin("k.xml", kKnob));
    auto& history = *GetConnections().GetHistoryManager();
    auto& setting = GetConnections().GetMIDIController()->GetInputCCSettings().GetAt(3);
    DataModel::ICaptureParam& release = plugin_.inputs.GetAt(4);
    // Lets the preset have MIDI settings of its own, which the test then changes.
    GetConnections().GetUseDefaultMIDIInput()->SetValue(false);
    // One user action per round: an empty list stands for turning the knob, the others are choices
    // in the menu. The speed goes from 100 to 150, which is saved as the default, then to 200, and
    // the default brings it back to 150.
    const std::vector<std::string> steps[] = {
        {},
        {"Presets", "Save As Default"},
        {},
        {"Presets", "Default"},
        {"Set Preset Skin...", WriteSkin("own.xml", kKnob) + '\r'},
        {"Use Global Skin"},
    };
    for (const std::vector<std::string>& items : steps) {
        // Another MIDI controller is assigned, and the host automates a parameter.
        const int number = setting.GetNumber() + 1;
        const double value = release.GetValue() + 100;
        setting.SetNumber(number);
        release.SetValue(value);
        const double speed = GetSpeed();
        items.empty() ? TurnKnob() : ChooseInMenu(items);
        const double newSpeed = GetSpeed();

        // Undo may take back the user's action alone. The controller and the release value changed
        // just before it, without an undo step of their own, and must survive.
        history.Undo();
        EXPECT_EQ(GetSpeed(), speed);
        EXPECT_EQ(setting.GetNumber(), number) << testing::PrintToString(items);
        EXPECT_EQ(release.GetValue(), value) << testing::PrintToString(items);
        history.Redo();
        EXPECT_EQ(GetSpeed(), newSpeed);
    }
    // Each round ended with a redo, so the history holds exactly one step for each entry.
    for (std::size_t i = 0; i < std::size(steps); ++i) history.Undo();
    EXPECT_FALSE(history.CanUndo());
}

TEST_F(EditorTest, APresetIsItsOwnUndoStepEvenBeforeAQuickDrag) {
    OpenWith(WriteSkin("k.xml", kKnob));
    ChooseInMenu({"Presets", "Save As Default"});
    TurnKnob();
    Answer({"Presets", "Default"});
    // The same clicks as in OpenMenu, but without handling the messages, since the test has to
    // stop in the middle of them.
    MoveTo(90, 30);
    Platform::PressButton(MK_RBUTTON);
    Platform::ReleaseButton(MK_RBUTTON);
    // Dispatches one message at a time until the preset has changed the speed from 150 to 100.
    // Commands posted after that remain in the queue.
    for (MSG message; GetSpeed() == 150 && PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE);) {
        DispatchMessageA(&message);
    }
    // The drag begins before the editor has handled the commands that were posted.
    Platform::MovePointer(50, 20);
    Platform::PressButton(MK_LBUTTON);
    for (const int y : {15, 5}) {
        Platform::MovePointer(50, y);
        Step(1000);
    }
    Platform::ReleaseButton(MK_LBUTTON);
    Step(1000);
    EXPECT_GT(GetSpeed(), 150);
    // The first undo takes back the drag alone and the second one the preset, so the two have not
    // been merged.
    for (const int speed : {100, 150}) {
        GetConnections().GetHistoryManager()->Undo();
        EXPECT_EQ(GetSpeed(), speed);
    }
}

// A skin with a parameter of its own, unknown to the plug-in. Its default of 5 out of 10 shows
// frame 50, and a quarter turn leads to 7.5 and frame 75. As it is persistent, it is saved with
// the plug-in's state.
const std::string kOwnParam =
    R"(<MODEL><PARAM id="p" persistent="true" max="10" default="5"/></MODEL>
       <IMAGE_PARAM_KNOB param_id="p" images_count="101" image="knob.png"/>)";

TEST_F(EditorTest, LoadedValuesOutliveTheWindow) {
    OpenWith(WriteSkin("k.xml", kKnob));
    ChooseInMenu({"Set Preset Skin...", WriteSkin("p.xml", kOwnParam) + '\r'});
    TurnKnob();
    EXPECT_EQ(GetKnobFrame(), 75);
    CMemDataObject saved, savedAgain;
    plugin_.internals.Serialize(saved);
    TurnKnob();
    EXPECT_EQ(GetKnobFrame(), 100);
    // Leaves the skin that owns the parameter, so loading `saved` has to bring back both the skin
    // and its value.
    ChooseInMenu({"Use Global Skin"});

    // The host closes the editor before it has shown the loaded state.
    plugin_.internals.DeSerialize(saved);
    editor_.Close();
    // No message was handled since the load, so the value must come from the loaded state itself
    // and not from a window that showed it.
    plugin_.internals.Serialize(savedAgain);
    editor_.Open(host_.GetHandle(), nullptr);
    editor_.Show(true);
    EXPECT_EQ(GetKnobFrame(), 75);

    // Moves the knob to 100, so the 75 below must come from `savedAgain`.
    TurnKnob();
    plugin_.internals.DeSerialize(savedAgain);
    EXPECT_EQ(GetKnobFrame(), 75);

    // Loading a state is an undo step.
    plugin_.internals.SaveHistoryState();
    HandleMessages();
    auto& history = *GetConnections().GetHistoryManager();
    history.Undo();
    EXPECT_EQ(GetKnobFrame(), 100);
    history.Redo();
    EXPECT_EQ(GetKnobFrame(), 75);
}

TEST_F(EditorTest, TheFirstStateThatTheHostLoadsCanBeUndone) {
    CMemDataObject state;
    plugin_.internals.Serialize(state);
    // The state holds a speed of 100, but the editor opens with 150. That value must be in the
    // history already, although the user has not done anything yet.
    plugin_.inputs.GetAt(2).SetValue(150);
    OpenWith(WriteSkin("k.xml", kKnob));
    plugin_.internals.DeSerialize(state);
    plugin_.internals.SaveHistoryState();
    HandleMessages();
    EXPECT_EQ(GetSpeed(), 100);
    GetConnections().GetHistoryManager()->Undo();
    EXPECT_EQ(GetSpeed(), 150);
}

TEST_F(EditorTest, ABrokenSkinChangesNothing) {
    OpenWith(WriteSkin("a.xml", kOwnParam));
    TurnKnob();
    // Saving clears the modified flag, so a change caused by the failed skins would show.
    ChooseInMenu({"Presets", "Save As Default"});
    EXPECT_FALSE(IsModified());

    const std::string kChoose = "Choose skin for current preset";
    // The first skin is well-formed but names an unknown parameter, while the second is not valid
    // XML. Both must lead through the same dialogs.
    for (const char* const content : {R"(<PARAM_TEXT param_id="nope"/>)", "<TEXT"}) {
        // One answer for each window in turn: the menu, the file dialog, two message boxes, and
        // the file dialog that opens again.
        const std::string answers[]{"Set Preset Skin...", WriteSkin("b.xml", content) + '\r', "\r",
                                    "\r", "\x1B"};
        std::vector<std::string> titles;
        Platform::SetModalIdleHandler([&] {
            // Guards the index below. It leaves only the handler, so the comparison of the titles
            // still runs.
            ASSERT_LT(titles.size(), std::size(answers));
            // Without an owner, a dialog could disappear behind the editor that waits for it.
            EXPECT_TRUE(titles.empty() || GetWindow(GetActiveWindow(), GW_OWNER));
            ChooseOrType(answers[titles.size()]);
            titles.push_back(GUI::GetWindowTextString(GetActiveWindow()).GetString());
        });
        OpenMenu();
        // The first title is empty because it belongs to the menu.
        EXPECT_EQ(titles,
                  (std::vector<std::string>{"", kChoose, "Skin Parsing Error", "Error", kChoose}));
    }
    EXPECT_EQ(GetKnobFrame(), 75);
    EXPECT_FALSE(IsModified());

    // The preset gets its own skin, and then uses the global one again.
    ChooseInMenu({"Set Preset Skin...", WriteSkin("k.xml", kKnob) + '\r'});
    EXPECT_TRUE(IsModified());
    TurnKnob();
    EXPECT_EQ(GetSpeed(), 150);
    EXPECT_EQ(GetKnobFrame(), 75);
    ChooseInMenu({"Use Global Skin"});
    // The global skin is loaded anew, so its parameter is back at its default and no longer at
    // frame 75.
    EXPECT_EQ(GetKnobFrame(), 50);
}

TEST_F(EditorTest, TheDefaultSkinReplacesAMissingGlobalSkin) {
    // A skin of this name in the plug-in's folder is the one to fall back on.
    const std::string factory = WriteSkin("default.xml", kKnob);
    Answer({"\r", "\r", "\x1B"});
    OpenWith(plugin_.GetFolder().GetPath("missing.xml"));
    EXPECT_EQ(GetKnobFrame(), 50);
    // The fallback also becomes the stored global skin, so the missing file is not tried again.
    EXPECT_EQ(GetConnections().GetDefaultSettings()->GetSkinFile().get(), factory);
}

TEST_F(EditorTest, ThePreviousSkinReturnsIfANewOneCannotBeLoaded) {
    OpenWith(WriteSkin("p.xml", kOwnParam));
    ChooseInMenu({"Set Preset Skin...", WriteSkin("k.xml", kKnob) + '\r'});
    TurnKnob();
    const std::string missing = plugin_.GetFolder().GetPath("missing.xml");
    GetConnections().GetDefaultSettings()->SetSkinFile(missing.c_str());
    // The second round shows that a failed change leaves an editor whose menu still works.
    for (int i = 0; i < 2; ++i) {
        ChooseInMenu({"Use Global Skin", "\r", "\r", "\x1B"});
        EXPECT_EQ(GetKnobFrame(), 75);
    }
    // Unlike at the first opening, the setting keeps the missing path, because the preset still
    // has its own skin to show.
    EXPECT_EQ(GetConnections().GetDefaultSettings()->GetSkinFile().get(), missing);
}

TEST_F(EditorTest, AStateMayNameItsSkinByALinuxPath) {
    WriteSkin("k.xml", kKnob);
    CMemDataObject state;
    state.WriteBool("useDefault", false);
    state.WriteString("skinFile", plugin_.GetFolder().GetNative("k.xml").c_str());
    // Loaded before the editor is opened, so the preset's skin has to be remembered until then.
    editor_.DeSerialize(state);
    OpenWith(WriteSkin("a.xml", kOwnParam));
    TurnKnob();
    // Only the preset's skin has a knob for the speed. The global skin opened above would have
    // turned its own parameter.
    EXPECT_EQ(GetSpeed(), 150);
}

TEST_F(EditorTest, HostMayDestroyItsWindow) {
    const std::string skin = WriteSkin("k.xml", kKnob);
    {
        // Ends with this block while the editor is still open, without a call of Close. The editor
        // has to notice this and open again in another window.
        const CHostWindow other{{0, 0, 200, 200}};
        GetConnections().GetDefaultSettings()->SetSkinFile(skin.c_str());
        EXPECT_TRUE(editor_.Open(other.GetHandle(), nullptr));
    }
    OpenWith(skin);
    EXPECT_EQ(GetKnobFrame(), 50);
}

TEST_F(EditorTest, IgnoresLateChangesAfterDisconnecting) {
    OpenWith(WriteSkin("empty.xml", "<LAYER_STACK/>"));
    plugin_.internals.GetPresets().SetCurrentPresetName("Late");
    editor_.SetGUIConnections(nullptr);
    EXPECT_TRUE(editor_.Open(host_.GetHandle(), nullptr));
    // Time for a late change of the program's name to arrive. Nothing is compared: the editor has
    // to ignore it without its connections.
    Step(50);
}

TEST_F(EditorTest, HostMayCloseItWhileABoxIsOpen) {
    Platform::SetModalIdleHandler([&] {
        // Runs while Open is still waiting for the box. Open still returns true, which OpenWith
        // checks, but the window is gone afterwards.
        editor_.Close();
        Platform::TypeText("\r");
    });
    OpenWith(WriteSkin("b.xml", R"(<PARAM_TEXT param_id="nope"/>)"));
    EXPECT_FALSE(editor_.GetHandle());
}

TEST_F(EditorTest, HostMayRemoveThePluginWhileABoxIsOpen) {
    const char* const warning = "<VARIABLE id='a' value='1'/><VARIABLE id='a' value='2'/>";
    // Three skins that open a box for different reasons, so the plug-in disappears at different
    // points of the loading.
    for (const char* const content : {"<PARAM_LINK/>", "<PARAM_TEXT param_id='nope'/>", warning}) {
        // A separate plug-in, since the fixture's own one cannot be destroyed during a test. The
        // host's window remains.
        auto plugin = std::make_unique<Plugin::CPluginDriver>(
            std::make_unique<PluginsFilters::CStereoSpectrel>(),
            std::make_unique<Plugin::CAudioPluginSkinGUI>());
        Platform::SetModalIdleHandler([&] {
            plugin.reset();
            Platform::TypeText("\r");
        });
        auto& internals = plugin->internals;
        internals.GetGUIConnections().GetDefaultSettings()->SetSkinFile(
            WriteSkin("b.xml", content).c_str());
        internals.GetGUI()->Open(host_.GetHandle(), nullptr);
        // The pointer is empty only if the handler ran, so this also proves that a box was opened.
        EXPECT_FALSE(plugin) << content;
    }
}

TEST_F(EditorTest, LoadedValuesAreShownAfterADialog) {
    OpenWith(WriteSkin("p.xml", kOwnParam));
    TurnKnob();
    CMemDataObject state;
    plugin_.internals.Serialize(state);
    TurnKnob();
    Platform::SetModalIdleHandler([&] {
        // Installed before the menu item is chosen, so it runs in the file dialog that the item
        // opens.
        Platform::SetModalIdleHandler([&] {
            // The knob stands at 100 and the state holds 75. Handling the messages here lets the
            // editor react while its own dialog is still waiting.
            plugin_.internals.DeSerialize(state);
            HandleMessages();
            Platform::TypeText("\x1B");
        });
        ChooseOrType("Set Preset Skin...");
    });
    OpenMenu();
    EXPECT_EQ(GetKnobFrame(), 75);
}

TEST_F(EditorTest, SkinsCanOpenTheMIDIMenuOfAParameter) {
    OpenWith(WriteSkin("m.xml", R"(<INVISIBLE_ACTION_BUTTON width="100" height="40"
        action_id="Show_dsp.input3_ControlSetup"/>)"));
    ChooseInMIDIMenu(50, "MIDI Learn");
    MoveController(3, 74);
    const Plugin::IMIDICCSetting& setting =
        GetConnections().GetMIDIController()->GetInputCCSettings().GetAt(3);
    EXPECT_EQ(setting.GetChannel(), 3);
    EXPECT_EQ(setting.GetNumber(), 74);
    EXPECT_TRUE(setting.IsMIDIEnabled());
    // Learning gives the preset its own MIDI settings, so it stops using the global ones.
    EXPECT_FALSE(GetConnections().GetUseDefaultMIDIInput()->GetValue());
    EXPECT_TRUE(IsModified());
    auto& history = *GetConnections().GetHistoryManager();
    history.Undo();
    EXPECT_FALSE(setting.IsMIDIEnabled());
    history.Redo();
    EXPECT_EQ(setting.GetNumber(), 74);
    EXPECT_TRUE(setting.IsMIDIEnabled());

    // The host loads another skin while the menu is open.
    CMemDataObject state;
    plugin_.internals.Serialize(state);
    // The preset has no skin of its own, so loading the state makes the editor switch to this one.
    GetConnections().GetDefaultSettings()->SetSkinFile(WriteSkin("k.xml", kKnob).c_str());
    Platform::SetModalIdleHandler([&] {
        plugin_.internals.DeSerialize(state);
        Platform::TypeText("\x1B");
    });
    Step(1000);
    Click(50, 20);
    // The menu belonged to the old skin. The knob's frame shows that the new one has replaced it.
    EXPECT_EQ(GetKnobFrame(), 50);
}

/// A knob at its usual place, buttons for the MIDI menus of two other parameters, and one that
/// returns to the global MIDI settings.
const std::string kMIDIMenus = R"(<LAYER_STACK width="100" height="40">
    <IMAGE_PARAM_KNOB param_id="dsp.input2" images_count="101" image="knob.png" h_position="40"
        v_position="10"/>
    <INVISIBLE_ACTION_BUTTON width="20" height="40" h_position="0"
        action_id="Show_dsp.input3_ControlSetup"/>
    <INVISIBLE_ACTION_BUTTON width="20" height="40" h_position="20"
        action_id="Show_dsp.input4_ControlSetup"/>
    <INVISIBLE_ACTION_BUTTON width="20" height="40" h_position="60"
        action_id="ResetPresetMIDISettings"/></LAYER_STACK>)";

TEST_F(EditorTest, OneParameterAtATimeLearnsItsController) {
    OpenWith(WriteSkin("m.xml", kMIDIMenus));
    ChooseInMIDIMenu(10, "MIDI Learn");
    MoveController(1, 74);
    // Starting to learn here ends it for input 3, so the next controller must reach input 4 alone.
    ChooseInMIDIMenu(30, "MIDI Learn");
    MoveController(1, 75);
    const auto& settings = GetConnections().GetMIDIController()->GetInputCCSettings();
    EXPECT_EQ(settings.GetAt(3).GetNumber(), 74);
    EXPECT_EQ(settings.GetAt(4).GetNumber(), 75);
}

/// The user forgets to end "MIDI Learn", and plays with two controllers.
TEST_F(EditorTest, LearningIsOneUndoStep) {
    OpenWith(WriteSkin("m.xml", kMIDIMenus));
    TurnKnob();
    ChooseInMIDIMenu(10, "MIDI Learn");
    // Alternates between controllers 11 and 1 and ends with 1. The ten changes make one undo step.
    for (int i = 0; i < 10; ++i) MoveController(1, i % 2 ? 1 : 11);
    TurnKnob();
    // Learning is still on after the knob was turned, so this replaces controller 1 by 11.
    MoveController(1, 11);

    const auto& setting = GetConnections().GetMIDIController()->GetInputCCSettings().GetAt(3);
    auto& history = *GetConnections().GetHistoryManager();
    // Takes back the second turn of the knob together with the controller that came after it: the
    // speed is 150 and the number 1 again.
    history.Undo();
    EXPECT_EQ(GetSpeed(), 150);
    EXPECT_EQ(setting.GetNumber(), 1);
    history.Undo();
    EXPECT_FALSE(setting.IsMIDIEnabled());
    MoveController(1, 2);
    EXPECT_FALSE(setting.IsMIDIEnabled()) << "undo ends learning";
    history.Undo();
    EXPECT_EQ(GetSpeed(), 100);
    EXPECT_FALSE(history.CanUndo());
    // Redoes the first turn, the learning and the second turn. The last step also brings back
    // controller 11, which was learned after it.
    for (int i = 0; i < 3; ++i) history.Redo();
    EXPECT_EQ(GetSpeed(), 200);
    EXPECT_EQ(setting.GetNumber(), 11);
}

/// The user moves two controllers while learning. Then the host loads a program.
TEST_F(EditorTest, UndoRestoresTheLastLearnedController) {
    OpenWith(WriteSkin("m.xml", kMIDIMenus));
    CMemDataObject state;
    plugin_.internals.Serialize(state);
    ChooseInMIDIMenu(10, "MIDI Learn");
    for (const int number : {1, 74}) MoveController(1, number);
    plugin_.internals.DeSerialize(state);
    // The state before the load must include controller 74, although learning was still on and had
    // not been ended by the user.
    plugin_.internals.SaveHistoryState();
    HandleMessages();
    GetConnections().GetHistoryManager()->Undo();
    const auto& setting = GetConnections().GetMIDIController()->GetInputCCSettings().GetAt(3);
    EXPECT_EQ(setting.GetNumber(), 74);
}

TEST_F(EditorTest, CommandsForTheWholePresetEndLearning) {
    OpenWith(WriteSkin("m.xml", kMIDIMenus));
    const auto& setting = GetConnections().GetMIDIController()->GetInputCCSettings().GetAt(3);
    // Counts from 11 to 15 in this test, so it differs from the 75 that must not be learned.
    int number = 10;
    const auto learn = [&] {
        ChooseInMIDIMenu(10, "MIDI Learn");  // would end learning if it were still on
        MoveController(1, ++number);
        EXPECT_EQ(setting.GetNumber(), number);
    };
    // The last entry opens the settings and cancels them, which has to end learning as well.
    const std::vector<std::string> commands[] = {
        {"Presets", "Save As Default"}, {"Presets", "Default"}, {"Preset Settings...", "\x1B"}};
    for (const std::vector<std::string>& items : commands) {
        learn();
        ChooseInMenu(items);
        MoveController(1, 75);
        EXPECT_NE(setting.GetNumber(), 75) << testing::PrintToString(items);
    }
    learn();
    // The third button of the skin, from x = 60 to 80, returns to the global MIDI settings.
    Click(70, 20);
    MoveController(1, 75);
    // If controller 75 had been learned, the preset would have its own settings again and this
    // would be false.
    EXPECT_TRUE(GetConnections().GetUseDefaultMIDIInput()->GetValue());
    learn();
}

}  // namespace
