/*
 * Runs the open and save dialogs on a temporary folder and operates them like a user. The call
 * that opens a dialog returns only when it closes, so a test passes its input as steps, and the
 * modal idle handler runs one of them each time the dialog waits. A step only queues input, and
 * its effect is visible to the next step at the earliest. Message boxes on top of a dialog take
 * their steps from the same list.
 */
#include "platform/controls/FileDialogs.h"
#include "platform/controls/MessageBox.h"
#include "platform/controls/ScrollBars.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform/ControlsTest.h"

namespace {

class FileDialogsTest : public CControlsTest {
protected:
    using Steps = std::vector<std::function<void()>>;

    FileDialogsTest() {
        // The steps click at fixed screen coordinates, so the screen needs a known size.
        Platform::SetScreenSize(640, 480);
        folder_.Write("a.preset", "");
        folder_.Write("B.PRESET", "");
        folder_.Write("c.xml", "");
        std::filesystem::create_directory(folder_.GetNative("sub"));
        dialog_.lpstrInitialDir = path_.c_str();
    }

    /// Runs the dialog, and one step each time it waits for the user. Returns the chosen path, or
    /// "" if there is none.
    std::string Run(BOOL (*run)(OPENFILENAMEA*), Steps steps) {
        std::size_t next = 0;
        // Is called for message boxes too. Once the steps are used up, it does nothing, so a test
        // has to end with a step that closes the dialog.
        Platform::SetModalIdleHandler([&] {
            if (next < steps.size()) steps[next++]();
        });
        // The dialog gets the same buffer in each run, so the path of an earlier run has to go.
        std::fill(std::begin(file_), std::end(file_), '\0');
        const bool isChosen = run(&dialog_);
        // Fails if the dialog closed before all steps were used.
        EXPECT_EQ(next, steps.size());
        EXPECT_TRUE(IsWindowEnabled(parent_));
        return isChosen ? file_ : "";
    }
    static std::function<void()> Keys(std::string text) {
        return [text] { Platform::TypeText(text.c_str()); };
    }
    /// Chooses a row of the list, which is the last control in the order of the Tab key.
    static std::function<void()> Choose(int row) {
        // Shift+Tab goes backwards from the first control to the last. The first Down selects row
        // 0, so row 2 takes three presses. A row beyond the end stops at the last one.
        return [row] {
            Platform::PressKey(VK_SHIFT);
            Platform::PressKey(VK_TAB);
            Platform::ReleaseKey(VK_SHIFT);
            for (int i = 0; i <= row; ++i) Platform::PressKey(VK_DOWN);
            Platform::PressKey(VK_RETURN);
        };
    }

    // Hides the Click of the base class. It leaves the messages to the loop of the dialog.
    static std::function<void()> Click(int y, int times) {
        return [y, times] {
            Platform::MovePointer(200, y);
            for (int i = 0; i < times; ++i) {
                Platform::PressButton(MK_LBUTTON);
                Platform::ReleaseButton(MK_LBUTTON);
            }
        };
    }

    const CTemporaryFolder folder_;
    const std::string path_ = Platform::FromNativePath(folder_.GetNative());
    char file_[520]{};
    // Points to file_ and takes its size, so file_ is declared first. The filter is a name and a
    // pattern, each ended by a null, and the end of the literal adds the second null that closes
    // the list.
    OPENFILENAMEA dialog_{
        parent_, "Preset Files (*.preset)\0*.preset\0", 1, file_, sizeof file_, nullptr, nullptr, 0,
        "preset"};
};

}  // namespace

TEST_F(FileDialogsTest, ListShowsFoldersAndMatchingFiles) {
    dialog_.Flags = OFN_FILEMUSTEXIST;
    const auto look = [] {
        const HWND list = GetWindow(GetWindow(GetActiveWindow(), GW_CHILD), GW_HWNDLAST);
        // Folders come first, then the files in an order that ignores case. The pattern ignores
        // case too, and c.xml does not match it.
        EXPECT_EQ(GetName(list), "..\nsub\na.preset\nB.PRESET\n");
    };
    EXPECT_EQ(Run(GetOpenFileNameA, {look, Choose(2)}), path_ + "\\a.preset");
    EXPECT_EQ(Run(GetOpenFileNameA, {Choose(9)}), path_ + "\\B.PRESET");
    // A double click below the last file opens nothing.
    EXPECT_EQ(Run(GetOpenFileNameA, {Click(124, 1), Click(224, 2), Click(144, 2)}),
              path_ + "\\B.PRESET");
    dialog_.lpstrFilter = nullptr;
    EXPECT_EQ(Run(GetOpenFileNameA, {Choose(9)}), path_ + "\\c.xml");
    // Enter a folder, and leave it again.
    EXPECT_EQ(Run(GetOpenFileNameA, {Choose(1), Keys("\t..\r"), Keys("c.xml\r")}),
              path_ + "\\c.xml");
}

TEST_F(FileDialogsTest, PageKeysAndWheelScrollTheList) {
    for (int i = 0; i < 50; ++i) folder_.Write(std::to_string(i) + ".preset", "");
    const auto expectScroll = [](bool isScrolled) {
        const HWND list = GetWindow(GetWindow(GetActiveWindow(), GW_CHILD), GW_HWNDLAST);
        SCROLLINFO info{};
        GetScrollInfo(list, SB_VERT, &info);
        EXPECT_EQ(info.nPos > 0, isScrolled);
    };
    // Each step first checks what the step before it did, and then sends the next input.
    const auto down = [&] { expectScroll(false), Platform::PressKey(VK_NEXT); };
    const auto up = [&] { expectScroll(true), Platform::PressKey(VK_PRIOR); };
    const auto turn = [&] { expectScroll(false), Platform::TurnWheel(-WHEEL_DELTA); };
    const auto end = [&] { expectScroll(true), Platform::TypeText("\x1B"); };
    EXPECT_EQ(Run(GetOpenFileNameA, {down, up, turn, end}), "");
    // If the list has the focus, the page keys also move the selection.
    dialog_.Flags = OFN_FILEMUSTEXIST;
    // The list has 54 rows: "..", sub, 50 numbered files and two others. Nine pages reach the last
    // row, and further ones would stay there.
    Steps pages(9, [] { Platform::PressKey(VK_NEXT); });
    pages.insert(pages.begin(), Click(124, 1));
    pages.push_back(Keys("\r"));
    EXPECT_EQ(Run(GetOpenFileNameA, pages), path_ + "\\B.PRESET");
}

TEST_F(FileDialogsTest, AcceptPathsInBothForms) {
    const std::string native = folder_.GetNative("new").native();
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys(native + '\r')}), path_ + "\\new.preset");
    // The typed extension takes the case of the default one.
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys(path_ + "\\sub\\n.PRESET\r")}),
              path_ + "\\sub\\n.preset");
    // Neither ".2" counts as an extension nor "1:" as a drive, so both names get the default
    // extension and stay in the folder.
    for (const std::string name : {"Mix v1.2", "1: Intro"}) {
        EXPECT_EQ(Run(GetSaveFileNameA, {Keys(name + '\r')}), path_ + '\\' + name + ".preset");
    }
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys("\x1B")}), "");
    EXPECT_EQ(Run(GetSaveFileNameA, {[] { PostQuitMessage(0); }}), "");
    MSG message;
    // The dialog ends without a choice, but WM_QUIT has to remain for the outer loop. It is
    // removed here so that it does not end a later one.
    EXPECT_TRUE(PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_REMOVE));
}

TEST_F(FileDialogsTest, ExistingFilesAreReplacedOnlyIfTheUserAgrees) {
    folder_.Write("Mix v1.2.preset", "");
    dialog_.Flags = OFN_OVERWRITEPROMPT;
    // Return presses "No", which leaves the dialog open.
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys("Mix v1.2\r"), Keys("\r"), Keys("\x1B")}), "");
    // Tab moves from "No" to "Yes".
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys("Mix v1.2\r"), Keys("\t\r")}),
              path_ + "\\Mix v1.2.preset");
}

TEST_F(FileDialogsTest, MissingFilesCannotBeOpened) {
    dialog_.Flags = OFN_FILEMUSTEXIST;
    // The first Return after "d" closes the message about the missing file. Then "a" is completed
    // to a.preset, which exists.
    EXPECT_EQ(Run(GetOpenFileNameA, {Keys("d\r"), Keys("\r"), Keys("a\r")}), path_ + "\\a.preset");
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys("none\\d\r"), Keys("\r"), Keys("\x1B")}), "");
}

TEST_F(FileDialogsTest, StaysInItsFolderIfAnotherOneCannotBeRead) {
    std::filesystem::create_directories(folder_.GetNative("old/deep"));
    const auto goUp = [this] {
        // The dialog shows old/deep at this moment, so the way up leads to a folder that no longer
        // exists.
        std::filesystem::rename(folder_.GetNative("old"), folder_.GetNative("new"));
        Platform::TypeText("\t\t\t\t\r");
    };
    const auto readBox = [this] {
        EXPECT_EQ(GetName(GetWindow(GetActiveWindow(), GW_CHILD)),
                  folder_.GetNative("old").string() + "\ncannot be read.");
        // Restores the folder, so that the last step can save into old/deep and show that the
        // dialog never left it.
        std::filesystem::rename(folder_.GetNative("new"), folder_.GetNative("old"));
        Platform::TypeText("\r");
    };
    EXPECT_EQ(Run(GetSaveFileNameA, {Keys("old/deep\r"), goUp, readBox, Keys("\t\t\t\tx\r")}),
              path_ + "\\old\\deep\\x.preset");
}

TEST_F(FileDialogsTest, OnlyTheResolvedPathMustFitIntoTheBuffer) {
    const auto save = [this](const std::string& name) {
        return Run(GetSaveFileNameA, {Keys(name + '\r')});
    };
    // Each added part leads into sub and back, so the path grows beyond the 520 bytes of the
    // buffer but still means the same folder.
    std::string deep = path_;
    while (deep.size() < 600) deep += "\\.\\sub\\..";
    EXPECT_EQ(save(deep + "\\y"), path_ + "\\y.preset");
    EXPECT_EQ(save(std::string(600, 'x')), "");
    // "\y.preset" has 9 characters, so there is no room for the null at the end. One more byte is
    // enough.
    dialog_.nMaxFile = static_cast<DWORD>(path_.size()) + 9;
    EXPECT_EQ(save("y"), "");
    dialog_.nMaxFile += 1;
    EXPECT_EQ(save("y"), path_ + "\\y.preset");
}
