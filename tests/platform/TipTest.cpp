/*
 * Drives a tooltip through simulated mouse moves and time, and checks when it shows, where it is
 * placed and how it looks. Mouse messages reach the parent window, whose handler relays them to
 * the tip. Time passes through Step, so the delays are counted exactly.
 */
#include "tests/platform/ControlsTest.h"

namespace {

/// A tip for the window "P", which forwards its mouse messages to the tip, but without their
/// position.
class TipTest : public CControlsTest {
protected:
    TipTest() {
        On("P", WM_MOUSEMOVE, [this](HWND, WPARAM, LPARAM) {
            MSG message{parent_, WM_MOUSEMOVE, 0, 0};
            SendMessageA(tip_, TTM_RELAYEVENT, 0, reinterpret_cast<LPARAM>(&message));
            return 0;
        });
        SendTool(TTM_ADDTOOLA, "Tip");
    }

    void SendTool(UINT message, const char* text) const {
        // With TTF_IDISHWND the tool is identified by a window handle, here the whole parent.
        // Adding and updating must name the same tool.
        const TOOLINFOA tool{TTF_IDISHWND, parent_, reinterpret_cast<std::uintptr_t>(parent_),
                             text};
        SendMessageA(tip_, message, 0, reinterpret_cast<LPARAM>(&tool));
    }
    void Activate(bool isActive) const { SendMessageA(tip_, TTM_ACTIVATE, isActive, 0); }
    bool IsShown() const { return IsWindowVisible(tip_); }
    RECT GetPlace() const {
        RECT place{};
        GetWindowRect(tip_, &place);
        return place;
    }

    // Initialised before the constructor's body runs, which already sends the tool to this window.
    const HWND tip_ = CreateWindowExA(0, "tooltips_class32", "", TTS_ALWAYSTIP | TTS_NOPREFIX, 0, 0,
                                      0, 0, parent_, nullptr);
};

}  // namespace

TEST_F(TipTest, AppearsWhereTheMouseRests) {
    MoveTo(50, 50);
    Step(400);
    // A move restarts the delay: 400 after it are too few, although 800 have passed in all, and
    // 100 more complete the 500.
    MoveTo(55, 50);
    Step(400);
    EXPECT_FALSE(IsShown());
    Step(100);
    EXPECT_TRUE(IsShown());
    EXPECT_EQ(GetActiveWindow(), parent_);
    EXPECT_GT(GetPlace().top, 50);
    Activate(false);
    EXPECT_FALSE(IsShown());
    Activate(true);

    // In the corner of the screen, the whole tip is visible and does not cover the pointer.
    MoveTo(198, 198);
    Step(500);
    const auto [left, top, right, bottom] = GetPlace();
    EXPECT_LE(right, 200);
    // The pointer is at y = 198, so the tip has to end above it instead of opening below.
    EXPECT_LE(bottom, 198);
    // The tip disappears after a while, and appears again only after TTM_ACTIVATE.
    Step(10000);
    EXPECT_FALSE(IsShown());
    MoveTo(50, 50);
    Step(1000);
    EXPECT_FALSE(IsShown());
    Activate(false);
    Activate(true);
    MoveTo(51, 50);
    Step(1000);
    EXPECT_TRUE(IsShown());
    ShowWindow(parent_, SW_HIDE);
    Step(1000);
    EXPECT_FALSE(IsShown());
}

TEST_F(TipTest, TextAndColoursChangeWhileItIsShown) {
    EXPECT_TRUE(SendMessageA(tip_, WM_GETFONT, 0, 0));
    SendMessageA(tip_, TTM_SETDELAYTIME, TTDT_INITIAL, 20);
    MoveTo(50, 50);
    Step(20);
    EXPECT_TRUE(IsShown());
    const RECT before = GetPlace();
    SendTool(TTM_UPDATETIPTEXTA, "Two\nlines");
    const RECT after = GetPlace();
    EXPECT_EQ(after.top, before.top);
    // The second line must make the tip grow downwards while its top stays in place.
    EXPECT_GT(after.bottom, before.bottom + 8);
    SendMessageA(tip_, TTM_SETTIPBKCOLOR, RGB(1, 2, 3), 0);
    EXPECT_EQ(At(after.left + 2, after.top + 2), RGB(1, 2, 3));
    // An empty text hides the tip at once, without a TTM_ACTIVATE.
    SendTool(TTM_UPDATETIPTEXTA, "");
    EXPECT_FALSE(IsShown());
}
