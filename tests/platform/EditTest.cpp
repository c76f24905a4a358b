/*
 * Types, selects and pastes in an edit field and checks its text, selection, notifications and
 * colours. Show turns text and selection into one string, so that a single comparison covers both.
 * Positions count bytes of UTF-8, in which the accented letter of these tests takes two, and the
 * field must not split it.
 */
#include "platform/windowing/Clipboard.h"
#include "tests/platform/ControlsTest.h"

namespace {

class EditTest : public CControlsTest {
protected:
    /// Returns the text with the selection in brackets.
    static std::string Show(HWND edit) {
        std::string text = GetName(edit);
        const LRESULT selection = SendMessageA(edit, EM_GETSEL, 0, 0);
        // The end goes in first, because a bracket at the start would shift it.
        text.insert(HIWORD(selection), "]");
        return text.insert(LOWORD(selection), "[");
    }

    const HWND edit_ = CreateControl("Edit", ES_AUTOHSCROLL, {10, 10, 90, 30});
};

}  // namespace

TEST_F(EditTest, NotifiesAfterEachChange) {
    std::string reported;
    onCommand_ = [&](int) { reported += GetName(edit_) + '|'; };
    Click(20, 20);
    // Tab, Return and Escape change no text, so only the two letters are reported.
    Type("a\xC3\xA9\t\r\x1B");
    EXPECT_EQ(reported, "a|a\xC3\xA9|");
    Type("\b");
    SetWindowTextA(edit_, "b");
    // Setting the same text again is no change and sends nothing.
    SetWindowTextA(edit_, "b");
    EXPECT_EQ(reported, "a|a\xC3\xA9|a|b|");
    // The parentheses matter: this is a list of four equal codes, while braces would make a list
    // of two numbers.
    EXPECT_EQ(TakeCodes(), Codes(4, EN_UPDATE));
    EXPECT_EQ(SendMessageA(edit_, WM_GETDLGCODE, 0, 0), DLGC_HASSETSEL);
}

TEST_F(EditTest, KeysMoveSelectAndDelete) {
    SetWindowTextA(edit_, "one \xC3\xA9\xC3\xA9 two");
    SetFocus(edit_);
    // Each step continues from the result of the one before, and held is 0 if no second key is
    // down. The clipboard links some of them: Ctrl+X takes "one ", which Ctrl+V puts at the end,
    // and Shift+Insert brings back what Ctrl+C copied.
    const struct {
        int held;
        int key;
        const char* result;
    } kSteps[]{{0, VK_RIGHT, "o[]ne \xC3\xA9\xC3\xA9 two"},
               {VK_CONTROL, VK_RIGHT, "one []\xC3\xA9\xC3\xA9 two"},
               {VK_SHIFT, VK_RIGHT, "one [\xC3\xA9]\xC3\xA9 two"},
               {0, VK_DELETE, "one []\xC3\xA9 two"},
               {VK_SHIFT, VK_END, "one [\xC3\xA9 two]"},
               {0, VK_LEFT, "one []\xC3\xA9 two"},
               {VK_SHIFT, VK_HOME, "[one ]\xC3\xA9 two"},
               {VK_CONTROL, 'X', "[]\xC3\xA9 two"},
               {0, VK_END, "\xC3\xA9 two[]"},
               {VK_CONTROL, 'V', "\xC3\xA9 twoone []"},
               {VK_CONTROL, VK_BACK, "\xC3\xA9 []"},
               {VK_CONTROL, 'A', "[\xC3\xA9 ]"},
               {VK_CONTROL, 'C', "[\xC3\xA9 ]"},
               {0, VK_BACK, "[]"},
               {VK_SHIFT, VK_INSERT, "\xC3\xA9 []"}};
    for (const auto& [held, key, result] : kSteps) {
        held ? PressWith(held, key) : PressKey(key);
        EXPECT_EQ(Show(edit_), result) << held << ' ' << key;
    }
    // If the clipboard holds no text, the selected text stays.
    Platform::SetClipboardText("");
    PressWith(VK_CONTROL, 'A');
    PressWith(VK_CONTROL, 'V');
    EXPECT_EQ(Show(edit_), "[\xC3\xA9 ]");
    // The selection cannot begin inside a character.
    SendMessageA(edit_, EM_SETSEL, 1, -1);
    // Byte 1 is the second half of the first letter, so the start moves back to 0. The end of -1
    // means the end of the text.
    EXPECT_EQ(Show(edit_), "[\xC3\xA9 ]");
}

TEST_F(EditTest, MouseSelects) {
    SetWindowTextA(edit_, "Long text that scrolls");
    Click(12, 20);
    EXPECT_EQ(Show(edit_), "[]Long text that scrolls");
    // Lets enough time pass that the next press does not form a double click with the last one.
    Step(1000);
    Platform::PressButton(MK_LBUTTON);
    // The pointer leaves the field, which ends at x = 90, but the selection still follows it to
    // the end of the text.
    MoveTo(199, 20);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_EQ(Show(edit_), "[Long text that scrolls]");
    Step(1000);
    // Scrolls back to the start, so that x = 12 hits the first word again. The two clicks then
    // follow without a pause and select this word with the space behind it.
    PressKey(VK_HOME);
    Click(12, 20);
    Click(12, 20);
    EXPECT_EQ(Show(edit_), "[Long ]text that scrolls");
}

TEST_F(EditTest, ParentChoosesTheColours) {
    const LOGBRUSH description{RGB(0, 0, 40)};
    const HBRUSH brush = CreateBrushIndirect(&description);
    const auto answer = [&](HWND, WPARAM wParam, LPARAM lParam) {
        EXPECT_EQ(reinterpret_cast<HWND>(lParam), edit_);
        // Differs from the colour of the brush to tell the two apart: the brush fills the field,
        // and this colour lies behind the text.
        SetBkColor(reinterpret_cast<HDC>(wParam), RGB(0, 40, 0));
        return reinterpret_cast<LRESULT>(brush);
    };
    On("P", WM_CTLCOLOREDIT, answer);
    SetWindowTextA(edit_, "x");
    EXPECT_EQ(At(80, 20), RGB(0, 0, 40));
    EXPECT_EQ(At(13, 20 - 4), RGB(0, 40, 0));
    EnableWindow(edit_, FALSE);
    EXPECT_NE(At(80, 20), RGB(0, 0, 40));
    // A disabled field asks with this message instead, so the first handler had no effect on it.
    On("P", WM_CTLCOLORSTATIC, answer);
    // A new handler alone does not make the field paint again.
    InvalidateRect(edit_, nullptr, TRUE);
    EXPECT_EQ(At(80, 20), RGB(0, 0, 40));
    DeleteObject(brush);
}
