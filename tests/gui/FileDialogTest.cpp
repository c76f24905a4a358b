/*
 * Shows the file dialogs for opening and saving in a temporary folder and answers them with typed
 * keys. The answers are prepared before a dialog is shown, because showing it blocks until it is
 * closed. The result is the chosen path, or "none" if the dialog was cancelled.
 */
#include "gui/FileDialog.h"
#include "tests/TemporaryFolder.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel::GUI;

namespace {

class FileDialogTest : public CDesktopTest {
protected:
    FileDialogTest() { Platform::SetScreenSize(640, 480); }

    // The dialog returns an empty pointer when it is cancelled, which becomes "none" so that the
    // tests can compare strings.
    std::string Show(Dialogs::CFileDialog& dialog) {
        dialog.SetInitialFolder(folder_.GetPath("").c_str());
        const auto path = dialog.Show(host_.GetWidget());
        return path ? path.get() : "none";
    }
    std::string Type(Dialogs::CFileDialog& dialog, std::vector<std::string> texts) {
        Answer(std::move(texts));
        return Show(dialog);
    }

    const CTemporaryFolder folder_;
    const CHostWindow host_;
};

TEST_F(FileDialogTest, SavesUnderANewNameWithTheExtension) {
    Dialogs::CFileSaveDialog dialog;
    dialog.AddFilter("Preset Files (*.preset)", "preset");
    dialog.SetDefaultExtension("preset");
    // The ".2" in the name must not count as an extension, so ".preset" is still added.
    EXPECT_EQ(Type(dialog, {"Mix v1.2\r"}), folder_.GetPath("Mix v1.2.preset"));
    EXPECT_EQ(Type(dialog, {"\x1B"}), "none");
    // Longer than MAX_PATH (260), so the name must not be cut off.
    const std::string longName(600, 'x');
    EXPECT_EQ(Type(dialog, {longName + '\r'}), folder_.GetPath(longName + ".preset"));

    folder_.Write("Mix v1.2.preset", "");
    // The dialog asks before it replaces a file. Return answers "No", and the dialog stays open.
    EXPECT_EQ(Type(dialog, {"Mix v1.2\r", "\r", "\x1B"}), "none");
    // Tab moves from "No" to the other answer, and Return then accepts the existing file.
    EXPECT_EQ(Type(dialog, {"Mix v1.2\r", "\t\r"}), folder_.GetPath("Mix v1.2.preset"));
}

TEST_F(FileDialogTest, OpensOnlyExistingFiles) {
    folder_.Write("a.preset", "");
    Dialogs::CFileOpenDialog dialog;
    EXPECT_EQ(Type(dialog, {"a.preset\r"}), folder_.GetPath("a.preset"));
    // The file does not exist: the first Return tries to open it, the second closes the message,
    // and Escape cancels the dialog, which is still open.
    EXPECT_EQ(Type(dialog, {"b.preset\r", "\r", "\x1B"}), "none");
    dialog.SetFileMustExist(false);
    EXPECT_EQ(Type(dialog, {"b.preset\r"}), folder_.GetPath("b.preset"));
}

TEST_F(FileDialogTest, StartsWithItsSettings) {
    const std::string path = folder_.Write("c.xml", "");
    std::string start = path;
    // The dialog gets the path with forward slashes but must return it with backslashes.
    std::ranges::replace(start, '\\', '/');
    Dialogs::CFileOpenDialog dialog;
    dialog.SetTitle("Load Skin");
    dialog.AddFilter("Preset Files (*.preset)", "preset");
    dialog.AddFilter("Skin Files (*.xml)", "xml");
    // The index starts at 0, so this selects the filter for "xml", and the list below can show
    // "c.xml".
    dialog.SetFilterIndex(1);
    dialog.SetInitialPath(start.c_str());
    // Runs while the dialog waits for input, when it is the active window. The list is found as
    // the last of its child windows. Return then accepts the initial path, without which `Show`
    // would not come back.
    Platform::SetModalIdleHandler([] {
        const HWND window = GetActiveWindow();
        EXPECT_STREQ(GetWindowTextString(window).GetString(), "Load Skin");
        const HWND list = GetWindow(GetWindow(window, GW_CHILD), GW_HWNDLAST);
        EXPECT_STREQ(GetWindowTextString(list).GetString(), "..\nc.xml\n");
        Platform::TypeText("\r");
    });
    EXPECT_EQ(Show(dialog), path);
}

}  // namespace
