/*
 * Builds window messages by hand and checks what the event classes read from them, without
 * creating a window. The first test covers numbers that are packed into the message parameters and
 * may be negative. The second one lets a control answer WM_GETDLGCODE with various codes and
 * checks which keys the keyboard target then takes for it.
 */
#include "gui/KeyboardTarget.h"
#include "gui/NativeEvents.h"
#include "gui/interfaces/Object.h"
#include "platform/windowing/Input.h"

#include <iterator>
#include <set>

#include <gtest/gtest.h>

using namespace Orvel;
using GUI::CWin32NativeEvent;
using GUI::IKeyEvent;

namespace {

CWin32NativeEvent Message(UINT message, WPARAM wParam, LPARAM lParam) {
    return CWin32NativeEvent(nullptr, message, wParam, lParam);
}

/// Answers WM_GETDLGCODE with `codes`, like a control that handles certain keys itself.
class CDialogControl : public virtual GUI::IWindowProc {
public:
    explicit CDialogControl(LRESULT codes) : codes_(codes) {}

    void CallDefaultWindowProc(GUI::INativeEvent& event) override {
        if (event.GetMessage() == WM_GETDLGCODE) event.SetResult(codes_);
    }

private:
    const LRESULT codes_;
};

}  // namespace

TEST(Events, ReadSignedNumbersFromTheirMessages) {
    const auto getWheelDelta = [](int delta) {
        auto message = Message(WM_MOUSEWHEEL, static_cast<WPARAM>(delta) << 16, 0);
        return GUI::CWin32MouseWheelEvent(message).GetWheelDelta();
    };
    // A notch is 120, and the division rounds towards zero: 60 and -119 give 0, and -240 gives -2.
    EXPECT_EQ(getWheelDelta(60), 0);
    EXPECT_EQ(getWheelDelta(-119), 0);
    EXPECT_EQ(getWheelDelta(-240), -2);

    // The low word 0xFFFF is the width and must be read as -1, not as 65535. The high word 7 is
    // the height.
    auto size = Message(WM_SIZE, 0, 0x0007FFFF);
    EXPECT_EQ(GUI::CWin32SizeEvent(size).GetSize(), Core::C2DSize(-1, 7));
    auto move = Message(WM_MOUSEMOVE, MK_XBUTTON2, MAKELPARAM(-3, 5));
    const GUI::CWin32MouseEvent mouse(move);
    EXPECT_EQ(mouse.GetPosition(), Core::C2DPoint(-3, 5));
    EXPECT_TRUE(mouse.IsButtonDown(GUI::IMouseEvent::kExtra) && mouse.IsAnyButtonDown());
    EXPECT_FALSE(mouse.IsButtonDown(GUI::IMouseEvent::kLeft));

    auto typed = Message(WM_CHAR, 'A', 1);
    EXPECT_EQ(GUI::CWin32KeyEvent(typed).GetKey(), IKeyEvent::kCharacter);
    EXPECT_EQ(GUI::CWin32KeyEvent(typed).GetCharacter(), 'A');
    // A WM_KEYDOWN for 'A' is not a character; that comes with WM_CHAR. The repeat count 3 is in
    // the low word of the last parameter.
    auto pressed = Message(WM_KEYDOWN, 'A', 3);
    EXPECT_EQ(GUI::CWin32KeyEvent(pressed).GetKey(), IKeyEvent::kOther);
    EXPECT_EQ(GUI::CWin32KeyEvent(pressed).GetRepeatCount(), 3);
}

TEST(Events, ControlsGetTheKeysThatTheyAskFor) {
    // The 0 stands for a typed character: the loop below sends it as WM_CHAR and the others as
    // WM_KEYDOWN.
    const std::set<WPARAM> all{0, VK_RETURN, VK_SPACE, VK_TAB, VK_ESCAPE, VK_LEFT, VK_DELETE};
    const auto without = [&](std::set<WPARAM> keys) {
        std::set<WPARAM> rest;
        // `set_difference` needs sorted ranges, which sets are.
        std::ranges::set_difference(all, keys, std::inserter(rest, rest.end()));
        return rest;
    };
    // Pairs an answer to WM_GETDLGCODE with the keys to be taken. For example, a plain button
    // takes Space, and a default button takes Return as well.
    const struct {
        LRESULT codes;
        std::set<WPARAM> taken;
    } cases[]{
        {0, {}},
        {DLGC_WANTALLKEYS, all},
        {DLGC_HASSETSEL | DLGC_WANTCHARS, without({VK_RETURN, VK_TAB, VK_ESCAPE})},
        {DLGC_HASSETSEL | DLGC_WANTTAB, without({VK_RETURN, VK_ESCAPE})},
        {DLGC_BUTTON | DLGC_UNDEFPUSHBUTTON, {VK_SPACE}},
        {DLGC_BUTTON | DLGC_DEFPUSHBUTTON, {VK_SPACE, VK_RETURN}},
        {DLGC_WANTARROWS | DLGC_WANTCHARS, {VK_LEFT, 0}},
    };
    for (const auto& [codes, expected] : cases) {
        CDialogControl control(codes);
        GUI::CNativeKeyboardTarget target(control);
        std::set<WPARAM> taken;
        for (const WPARAM key : all) {
            auto message = Message(key == 0 ? WM_CHAR : WM_KEYDOWN, key, 0);
            if (target.FilterKey(GUI::CWin32KeyEvent(message))) taken.insert(key);
        }
        EXPECT_EQ(taken, expected) << std::hex << codes;
    }
}
