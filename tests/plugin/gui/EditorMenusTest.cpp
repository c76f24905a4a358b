/*
 * Operates the editor's menus, settings dialogs and message boxes with a test editor that logs
 * what they ask it to do. A menu or dialog does not return until it is closed, so a test first
 * installs an idle handler, which reads the screen and types or clicks while the call waits. A
 * handler can install the next one for a dialog that follows. The log shows the order of the
 * steps: "before" precedes a change, and "history" appears when it becomes an undo step. Files
 * live in a temporary folder, so a test can make saving or loading fail.
 */
#include "plugin/gui/EditorMenus.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "platform/controls/Controls.h"
#include "platform/controls/MessageBox.h"
#include "plugin/MIDIController.h"
#include "tests/gui/TestWidgets.h"
#include "tests/plugin/PluginDriver.h"
#include "tests/plugin/gui/TestEditor.h"

#include <optional>

#include <sys/stat.h>

using namespace Orvel;
using namespace Orvel::Audio;
using namespace Orvel::Audio::Plugin;

namespace {

// Points the plug-in's paths into the temporary folder. It creates no files there, so the manual,
// the legal folder and the about skin are missing until a test writes them.
class CTestPaths : public CAudioPluginFilePathsBase {
public:
    explicit CTestPaths(const CTemporaryFolder& folder) {
        Set(kUserPresets, folder.GetPath("user").c_str(), {});
        Set(kUserManual, folder.GetPath("manual.pdf").c_str(), {});
        Set(kLegal, folder.GetPath("Legal").c_str(), {});
        Set(kAboutSkin, folder.GetPath("about.xml").c_str(), {});
    }
};

class EditorMenusTest : public CDesktopTest {
protected:
    EditorMenusTest() {
        Platform::SetScreenSize(800, 600);
        // The connections get a plain pointer. `paths_` is declared before `editor_`, so it
        // outlives the editor that uses it.
        editor_.connections.GetObjects().dataPath = &paths_;
        ShowSkin();
    }

    // Also called by tests after they have destroyed the window. A failed ASSERT_TRUE leaves only
    // this function, not the test; it also needs a function that returns void, so it could not
    // stand in the constructor itself.
    void ShowSkin() {
        const std::string skin = folder_.Write(
            "skin.xml", R"(<SKIN name="Dark" width="100" height="100"><LAYER_STACK/></SKIN>)");
        ASSERT_TRUE(editor_.window.Open(host_.GetWidget(), skin.c_str()));
    }
    /// Returns the text of the menu, without its sub-menus.
    std::string Read(void (CEditorMenus::*open)()) {
        std::string text;
        // Runs while the menu waits. The menu is the topmost sibling of the host's window, and
        // Escape closes it without a choice. If no menu opens, the handler does not run and the
        // result is an empty string.
        Platform::SetModalIdleHandler([&] {
            text = GUI::GetWindowTextString(GetWindow(host_.GetHandle(), GW_HWNDFIRST)).GetString();
            Platform::TypeText("\x1B");
        });
        ((*menus_).*open)();
        // The handler refers to `text`, which ends with this call, so it must not stay installed.
        Platform::SetModalIdleHandler(nullptr);
        return text;
    }
    // Opens a menu and gives one text to each menu or dialog in turn: an item's label, or keys
    // such as "\x1B" for Escape. Returns what the editor has logged since the log was last taken.
    std::string Choose(void (CEditorMenus::*open)(), std::vector<std::string> texts) {
        Answer(std::move(texts));
        ((*menus_).*open)();
        return editor_.TakeLog();
    }
    // Input 2 stands for the whole preset in these tests: its value shows whether a preset was
    // stored or loaded.
    double GetSpeed() { return plugin_.inputs.GetAt(2).GetValue(); }
    void SetSpeed(double speed) { plugin_.inputs.GetAt(2).SetValue(speed); }

    /// Opens a settings dialog, replaces the text `from` by `to`, and clicks `button`. Returns the
    /// dialog's title. Message boxes that open afterwards are read into `boxes_`.
    std::string ChangeSettings(void (CEditorMenus::*show)(), const std::string& from,
                               const char* to, const char* button) {
        std::string title;
        // Works in two turns of the modal loop: the first edits the text, the second clicks the
        // button. `from` must be the complete text of a control, since FindText compares whole
        // strings.
        Platform::SetModalIdleHandler([&] {
            const HWND dialog = GetActiveWindow();
            title = GUI::GetWindowTextString(dialog).GetString();
            SetFocus(FindText(dialog, from));
            SetWindowTextA(GetFocus(), to);
            Platform::SetModalIdleHandler([this, found = FindText(dialog, button)] {
                // Must come before the click, because the click may open a message box and does
                // not return until that box is closed.
                ReadBoxes();
                SendMessageA(found, BM_CLICK, 0, 0);
            });
        });
        ((*menus_).*show)();
        return title;
    }
    // Searches depth-first, testing a window before its descendants, and returns the first one
    // whose text is equal, or null.
    static HWND FindText(HWND parent, const std::string& text) {
        for (HWND child = GetWindow(parent, GW_CHILD); child;
             child = GetWindow(child, GW_HWNDNEXT)) {
            if (GUI::GetWindowTextString(child).GetString() == text) return child;
            if (const HWND found = FindText(child, text)) return found;
        }
        return nullptr;
    }

    /// Adds the text of each message box to `boxes_`, and closes the box.
    void ReadBoxes() {
        // Stays installed after a box, so boxes that follow are added too. A box is written as its
        // title, a colon and the text of its first child, such as "Open Error: Could not open
        // ...".
        Platform::SetModalIdleHandler([this] {
            const HWND box = GetActiveWindow();
            boxes_ += GUI::GetWindowTextString(box).GetString();
            boxes_ += ": ";
            boxes_ += GUI::GetWindowTextString(GetWindow(box, GW_CHILD)).GetString();
            Platform::TypeText("\r");
        });
    }

    // The order of these members matters: the folder belongs to the plug-in, the paths are made
    // from the folder, and the editor needs the plug-in's connections.
    CPluginDriver plugin_{std::make_unique<PluginsFilters::CStereoSpectrel>()};
    const CTemporaryFolder& folder_ = plugin_.GetFolder();
    const CTestPaths paths_{folder_};
    const CHostWindow host_{{0, 0, 200, 200}};
    CTestEditor editor_{plugin_.internals.GetGUIConnections()};
    // Optional, so that a test can destroy the menus while one of their own calls is still
    // waiting.
    std::optional<CEditorMenus> menus_{editor_};
    std::string boxes_;
};

constexpr auto kMain = &CEditorMenus::OpenMenu;
constexpr auto kPresets = &CEditorMenus::OpenPresetsMenu;

TEST_F(EditorMenusTest, MainMenuHasOnlyItemsThatWork) {
    EXPECT_EQ(Read(kMain),
              "Presets\n\nSet Preset Skin...\nUse Global Skin\n\nUndo\nRedo\n\nPreset Settings...\n"
              "Global Settings...\n\n"
              "Check for Updates\nGet More Skins\n\nAbout\n");
    EXPECT_EQ(Choose(kMain, {"Set Preset Skin..."}), "choose ");
    ShowSkin();
    // While the global skin is in use, this item does nothing and the menu stays open, so Escape
    // has to close it. With `useGlobal` off, the same item reaches the editor.
    EXPECT_EQ(Choose(kMain, {"Use Global Skin", "\x1B"}), "");
    editor_.choice.useGlobal = false;
    EXPECT_EQ(Choose(kMain, {"Use Global Skin"}), "global ");
    EXPECT_EQ(Choose(kMain, {"Undo"}), "undo ");

    // The items for the manual and the legal information appear once their files exist.
    folder_.Write("manual.pdf", "");
    std::filesystem::create_directory(folder_.GetNative("Legal"));
    // Without a presets manager, the sub-menu disappears from the main menu, and the presets menu
    // does not open.
    editor_.connections.GetObjects().presetsManager = nullptr;
    EXPECT_EQ(Read(kMain),
              "Set Preset Skin...\nUse Global Skin\n\nUndo\nRedo\n\nPreset Settings...\n"
              "Global Settings...\n\n"
              "User Manual\nCheck for Updates\nGet More Skins\n\nLegal Information\nAbout\n");
    EXPECT_EQ(Read(kPresets), "");
}

TEST_F(EditorMenusTest, PresetsAreSavedAndChosen) {
    EXPECT_EQ(Read(kPresets), "(None)\n\nLoad...\nSave As...\n\nSave As Default\nReset Default\n");

    SetSpeed(150);
    editor_.modified.SetValue(true);
    EXPECT_EQ(Choose(kPresets, {"Save As...", "Slow v1.2\r"}), "before history ");
    EXPECT_FALSE(editor_.modified.GetValue());
    // The next menu shows this folder and the file below without a separate refresh. Folders come
    // before files, and only the extension is cut off, so the dot in "Slow v1.2" stays.
    std::filesystem::create_directory(folder_.GetNative("user/Empty"));
    folder_.Write("user/Broken.preset", "<");
    EXPECT_EQ(Read(kPresets),
              "Empty\nBroken\nSlow v1.2\n\nLoad...\nSave As...\n\nSave As Default\n"
              "Reset Default\n");

    // Differs from the 150 in the saved preset, so loading it later has a visible effect.
    SetSpeed(100);
    editor_.modified.SetValue(true);
    Platform::SetModalIdleHandler([&] {
        // Replaces this handler before the choice, since the broken preset opens a message box at
        // once.
        ReadBoxes();
        ChooseOrType("Broken");
    });
    menus_->OpenPresetsMenu();
    // "before" without "history": the attempt was announced, but a failed load adds no undo step.
    EXPECT_EQ(editor_.TakeLog(), "before ");
    EXPECT_EQ(boxes_, "Load Preset Error: Could not load preset file. Invalid preset file.");
    EXPECT_TRUE(editor_.modified.GetValue());
    EXPECT_EQ(Choose(kMain, {"Presets", "Slow v1.2"}), "before history ");
    EXPECT_FALSE(editor_.modified.GetValue());
    EXPECT_EQ(GetSpeed(), 150);

    // The program's name may come from a file, so it must not lead to another folder.
    plugin_.internals.GetPresets().SetCurrentPresetName("C:\\A/B");
    // Accepts the name that the dialog proposes, which is made from the program's name.
    Platform::SetModalIdleHandler([] { Platform::TypeText("\r"); });
    menus_->SavePreset();
    // Both separators have become underscores while the colon stays, so "C:\A/B" is a single file
    // name in the user's folder.
    EXPECT_TRUE(std::filesystem::exists(folder_.GetNative("user/C:_A_B.preset")));
}

TEST_F(EditorMenusTest, FailedLoadingAndSavingKeepsTheModifiedFlag) {
    editor_.modified.SetValue(true);
    // The path is captured by value, because the handler runs later, inside LoadPreset. The boxes'
    // handler is again installed before the keys that cause the error.
    Platform::SetModalIdleHandler([this, broken = folder_.Write("broken.preset", "<")] {
        ReadBoxes();
        Platform::TypeText((broken + '\r').c_str());
    });
    menus_->LoadPreset();
    EXPECT_EQ(std::exchange(boxes_, {}),
              "Load Preset Error: Could not load preset file. Invalid preset file.");
    EXPECT_TRUE(editor_.modified.GetValue());

    folder_.Write("user/Broken.preset", "<");
    // Makes the manager notice the broken file. It is the only preset there, so stepping in either
    // direction has to try it.
    editor_.connections.GetPresetsManager()->RefreshPresets();
    menus_->NextPreset();
    menus_->PreviousPreset();
    EXPECT_TRUE(editor_.modified.GetValue());

    // Saving fails, since a folder has the name of the file.
    std::filesystem::create_directories(folder_.GetNative("user/Default.preset/a"));
    menus_->SaveAsDefaultPreset();
    EXPECT_EQ(boxes_, "Save Preset Error: Could not save preset file.");
    EXPECT_TRUE(editor_.modified.GetValue());

    // Drops the entries of the failed attempts, so the empty log below belongs to the cancelled
    // dialog alone.
    editor_.TakeLog();
    Answer({"\x1B"});
    menus_->SavePreset();
    EXPECT_EQ(editor_.TakeLog(), "");
}

TEST_F(EditorMenusTest, StopsIfTheSkinIsReplacedMeanwhile) {
    SetSpeed(150);
    // In the first round, the window gets a new skin while the dialog waits. In the second, the
    // menus object itself is destroyed during its own SavePreset, which must then return without
    // using its members.
    for (const bool endsEditor : {false, true}) {
        Platform::SetModalIdleHandler([&] {
            if (endsEditor) menus_.reset();
            editor_.window.Destroy();
            if (!endsEditor) ShowSkin();
            // Still confirms the dialog with a name, so it is the lost window that prevents the
            // preset from being written, not a cancelled dialog.
            Platform::SetModalIdleHandler([] { Platform::TypeText("New\r"); });
        });
        menus_->SavePreset();
        EXPECT_EQ(editor_.TakeLog(), "");
        EXPECT_FALSE(std::filesystem::exists(folder_.GetNative("user/New.preset")));
    }
    // The second round left neither menus nor a window, so both are made again.
    menus_.emplace(editor_);
    ShowSkin();
    // Here no key is typed: the settings dialog has to end by itself when its window is destroyed.
    Platform::SetModalIdleHandler([&] { editor_.window.Destroy(); });
    menus_->ShowPresetSettings();
    EXPECT_EQ(editor_.TakeLog(), "");

    ShowSkin();
    // The test owns this action and the editor has only a pointer to it, so it can be deleted
    // while the menu that offers it is open.
    auto undo = std::make_unique<DataModel::Objects::CAction>(nullptr, Core::kOwned);
    editor_.undo = undo.get();
    Platform::SetModalIdleHandler([&] {
        editor_.window.Destroy();
        undo.reset();
    });
    // There is no value to check: the call has to return without touching the deleted action.
    menus_->OpenMenu();
}

TEST_F(EditorMenusTest, ResetsMIDISettingsToTheGlobalOnes) {
    auto& settings = editor_.connections.GetMIDIController()->GetInputCCSettings();
    const int number = settings.GetAt(1).GetNumber();
    // Makes the preset's controller number differ from the global one, so that the reset has
    // something to restore.
    settings.GetAt(1).SetNumber(number + 1);
    editor_.connections.GetUseDefaultMIDIInput()->SetValue(false);
    menus_->ResetPresetMIDISettings();
    EXPECT_EQ(settings.GetAt(1).GetNumber(), number);
    EXPECT_TRUE(editor_.connections.GetUseDefaultMIDIInput()->GetValue());
    EXPECT_EQ(editor_.TakeLog(), "before history ");
}

TEST_F(EditorMenusTest, AppliesPresetSettingsWhenConfirmed) {
    // The dialogs show such a path in its Linux form: "C:\a.xml" appears as "/a.xml", and an
    // entered "/b.xml" is stored as "C:\b.xml".
    editor_.choice = {.useGlobal = false, .path = "C:\\a.xml"};
    auto& settings = editor_.connections.GetMIDIController()->GetInputCCSettings();
    const int number = settings.GetAt(1).GetNumber();
    settings.GetAt(1).SetNumber(number + 1);
    EXPECT_EQ(ChangeSettings(&CEditorMenus::ShowPresetSettings, "/a.xml", "/b.xml", "Cancel"),
              "Marvane's Spectrel (Stereo) Current Preset Settings");
    // Cancelling leaves no trace, not even "before", although the text had been edited.
    EXPECT_EQ(editor_.TakeLog(), "");

    // The preset is set to use the global MIDI settings, which replace its own when the dialog is
    // confirmed.
    ChangeSettings(&CEditorMenus::ShowPresetSettings, "/a.xml", "/b.xml", "Ok");
    EXPECT_EQ(editor_.TakeLog(), "before skin history ");
    EXPECT_STREQ(editor_.choice.path.GetString(), "C:\\b.xml");
    EXPECT_FALSE(editor_.choice.useGlobal);
    EXPECT_TRUE(editor_.modified.GetValue());
    EXPECT_EQ(settings.GetAt(1).GetNumber(), number);

    // If the preset uses the global skin, the path in the dialog is ignored.
    editor_.connections.GetDefaultSettings()->SetSkinFile("C:\\global.xml");
    editor_.choice.useGlobal = true;
    ChangeSettings(&CEditorMenus::ShowPresetSettings, "/b.xml", "C:\\c.xml", "Ok");
    EXPECT_STREQ(editor_.choice.path.GetString(), "C:\\global.xml");
}

TEST_F(EditorMenusTest, GlobalSettingsAreSaved) {
    auto& defaults = *editor_.connections.GetDefaultSettings();
    // The editor already has the global skin, so confirming the dialog does not load a skin, and
    // "before" is the only entry.
    editor_.choice.path = defaults.GetSkinFile().get();
    const std::string rate = std::to_string(static_cast<int>(defaults.GetOutputRefreshRate()));
    EXPECT_EQ(ChangeSettings(&CEditorMenus::ShowGlobalSettings, rate, "7", "Ok"),
              "Marvane's Spectrel (Stereo) Global Settings");
    EXPECT_EQ(editor_.TakeLog(), "before ");
    // Changes the value in memory, so the 7 after Load can only come from the saved file.
    defaults.SetOutputRefreshRate(8);
    defaults.Load();
    EXPECT_EQ(defaults.GetOutputRefreshRate(), 7);

    EXPECT_EQ(boxes_, "");

    // Saving fails, since a folder has the name of the file. The settings still apply until the
    // plug-in is unloaded.
    folder_.Remove("global.pref");
    std::filesystem::create_directories(folder_.GetNative("global.pref/a"));
    defaults.SetSkinFile("C:\\a.xml");
    ChangeSettings(&CEditorMenus::ShowGlobalSettings, "/a.xml", "/b.xml", "Ok");
    EXPECT_EQ(boxes_, "Save Settings Error: Could not save global settings.");
    EXPECT_EQ(editor_.TakeLog(), "before skin history ");
    EXPECT_STREQ(editor_.choice.path.GetString(), "C:\\b.xml");
    EXPECT_STREQ(defaults.GetSkinFile().get(), "C:\\a.xml") << "only a skin that loads is stored";
}

TEST_F(EditorMenusTest, AnEditorWithItsOwnSkinOnlyStoresGlobalSkinsThatExist) {
    auto& defaults = *editor_.connections.GetDefaultSettings();
    defaults.SetSkinFile("C:\\a.xml");
    editor_.choice.useGlobal = false;
    // The first path does not exist and the second is a folder, so neither counts as a skin file.
    // The stored path stays as it was, which lets the next round find "/a.xml" in the dialog
    // again.
    for (const char* const path : {"/b.xml", "/"}) {
        ChangeSettings(&CEditorMenus::ShowGlobalSettings, "/a.xml", path, "Ok");
        EXPECT_STREQ(defaults.GetSkinFile().get(), "C:\\a.xml");
        EXPECT_EQ(std::exchange(boxes_, {}), "Save Settings Error: Could not find the skin file.");
    }
    const std::string skin = folder_.GetPath("skin.xml");
    ChangeSettings(&CEditorMenus::ShowGlobalSettings, "/a.xml", skin.c_str(), "Ok");
    EXPECT_EQ(defaults.GetSkinFile().get(), skin);
    // One "before" for each of the three dialogs. There is no "skin", since the editor keeps its
    // own skin whatever the global one is.
    EXPECT_EQ(editor_.TakeLog(), "before before before ");
}

TEST_F(EditorMenusTest, OpensDocumentsAndWebPages) {
    // This `xdg-open` writes its argument into a pipe, on which the test can wait.
    const std::string oldPath = std::getenv("PATH");
    const std::string pipe = folder_.GetNative("pipe");
    folder_.Write("xdg-open", "#!/bin/sh\nprintf '%s' \"$1\" >'" + pipe + "'\n");
    // A script needs the permission to be executed, which a newly written file lacks.
    std::filesystem::permissions(folder_.GetNative("xdg-open"), std::filesystem::perms::owner_all);
    // Checked before PATH is changed, so leaving the test here does not affect the tests that
    // follow.
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    // The folder comes first, so its `xdg-open` is found before an installed one.
    setenv("PATH", (folder_.GetNative().string() + ":" + oldPath).c_str(), 1);

    folder_.Write("manual.pdf", "");
    std::filesystem::create_directory(folder_.GetNative("Legal"));
    const std::pair<void (CEditorMenus::*)(), std::string> targets[] = {
        {&CEditorMenus::OpenManual, folder_.GetNative("manual.pdf")},
        {&CEditorMenus::OpenLegalInformation, folder_.GetNative("Legal")},
        {&CEditorMenus::OpenWebsite, "https://marvane.example/?plugin"},
        {&CEditorMenus::OpenSkinsWebPage, "https://marvane.example/Skins/?plugin"},
    };
    for (const auto& [open, target] : targets) {
        ((*menus_).*open)();
        std::string opened;
        // Opening the pipe waits until the script opens its other end, so no delay has to be
        // guessed. The script writes no line break, and the line ends when it closes the pipe.
        std::getline(std::ifstream(pipe), opened);
        EXPECT_EQ(opened, target);
    }
    // If there is no `xdg-open`, a message box says so.
    setenv("PATH", folder_.GetNative("none").c_str(), 1);
    // One call serves both boxes below, as the handler stays installed. The text is emptied
    // between them.
    ReadBoxes();
    menus_->OpenWebsite();
    EXPECT_EQ(std::exchange(boxes_, {}),
              "Open Error: Could not open https://marvane.example/?plugin");
    menus_->OpenManual();
    EXPECT_EQ(boxes_, "Open Error: Could not open " + folder_.GetNative("manual.pdf").string());
    // The environment belongs to the whole process, so later tests need the old value back.
    setenv("PATH", oldPath.c_str(), 1);
}

TEST_F(EditorMenusTest, AboutBoxIsASkinOrAText) {
    // There is no "about.xml" yet, so the text appears in a message box. Once the file is written
    // below, the same command opens it as a skin.
    ReadBoxes();
    menus_->DisplayAbout();
    EXPECT_EQ(boxes_,
              "About Marvane's Spectrel (Stereo): Marvane's Spectrel (Stereo) (v2.0)\n"
              "Marvane Audio, https://marvane.example\n\nSkin: Dark\n"
              "Skinning engine version: 1.9\n"
              "Copyright Marvane Audio. All rights reserved.");

    folder_.Write("about.xml", R"(<SKIN width="60" height="40">
        <TEXT value="$SKIN_NAME$ $SKIN_AUTHOR$ $SKIN_ENGINE_VERSION$"/></SKIN>)");
    Platform::SetModalIdleHandler([] {
        const HWND window = GetActiveWindow();
        EXPECT_STREQ(GUI::GetWindowTextString(window).GetString(),
                     "About Marvane's Spectrel (Stereo)");
        // The window is centred on the host's 200 by 200 window: (200 - 60) / 2 = 70 and (200 -
        // 40) / 2 = 80.
        EXPECT_EQ(GUI::GetWindowRectangle(window), Core::C2DRectangle(70, 80, 60, 40));
        Platform::TypeText("\x1B");
    });
    menus_->DisplayAbout();
}

}  // namespace
