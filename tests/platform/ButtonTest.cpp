/*
 * Drives push buttons and check boxes by simulated mouse and keyboard input and by messages, and
 * compares the codes that reach the parent. The codes pile up in the base class until TakeCodes
 * empties them, so an expectation covers all input since the previous call. The last test compares
 * pixels instead, on the screen and on a canvas.
 */
#include "tests/platform/ControlsTest.h"

namespace {

class ButtonTest : public CControlsTest {};

}  // namespace

TEST_F(ButtonTest, ClicksByMouseKeyAndMessage) {
    const HWND button = CreateControl("Button", BS_PUSHBUTTON, {10, 10, 90, 40}, "OK");
    EXPECT_EQ(SendMessageA(button, WM_GETDLGCODE, 0, 0), DLGC_BUTTON);
    Click(20, 20);
    EXPECT_EQ(TakeCodes(), Codes{BN_CLICKED});
    EXPECT_EQ(GetFocus(), button);
    PressKey(VK_SPACE);
    SendMessageA(button, BM_CLICK, 0, 0);
    EXPECT_EQ(TakeCodes(), (Codes{BN_CLICKED, BN_CLICKED}));
    // Return must not click the button. The next expectation of an empty list covers this key too.
    PressKey(VK_RETURN);

    // Moving the pointer away before the mouse button is released cancels the click.
    MoveTo(20, 20);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(100, 100);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    // Hiding a pressed button does not click it.
    MoveTo(20, 20);
    Platform::PressButton(MK_LBUTTON);
    // Lets the button see the press before it is hidden, so that the release meets a button that
    // was really pressed.
    HandleMessages();
    ShowWindow(button, SW_HIDE);
    Platform::ReleaseButton(MK_LBUTTON);
    ShowWindow(button, SW_SHOWNORMAL);
    EnableWindow(button, FALSE);
    Click(20, 20);
    SendMessageA(button, BM_CLICK, 0, 0);
    EXPECT_EQ(TakeCodes(), Codes());

    EnableWindow(button, TRUE);
    // Destroys the button from within its own notification, so the button must not rely on its
    // window once the parent has answered.
    onCommand_ = [button](int) { DestroyWindow(button); };
    Click(20, 20);
    EXPECT_FALSE(IsWindow(button));
}

TEST_F(ButtonTest, CheckBoxTogglesBeforeItNotifies) {
    const HWND box = CreateControl("Button", BS_AUTOCHECKBOX, {10, 10, 23, 23});
    // No check state has this value, so a missing notification fails the first expectation.
    LRESULT reported = -1;
    onCommand_ = [&](int) { reported = SendMessageA(box, BM_GETCHECK, 0, 0); };
    Click(15, 15);
    EXPECT_EQ(reported, BST_CHECKED);
    PressKey(VK_SPACE);
    EXPECT_EQ(reported, BST_UNCHECKED);
    // Drops the codes of the click and the key, so that the empty list below shows that
    // BM_SETCHECK does not notify.
    TakeCodes();
    SendMessageA(box, BM_SETCHECK, BST_CHECKED, 0);
    EXPECT_EQ(SendMessageA(box, BM_GETCHECK, 0, 0), BST_CHECKED);
    EXPECT_EQ(TakeCodes(), Codes());
}

TEST_F(ButtonTest, ShowsTheParentsBackgroundBehindIt) {
    // The parent's background is red from x = 12 on.
    On("P", WM_ERASEBKGND, [](HWND, WPARAM wParam, LPARAM) {
        const LOGBRUSH red{RGB(255, 0, 0)};
        const HBRUSH brush = CreateBrushIndirect(&red);
        const RECT right{12, 0, 200, 200};
        FillRect(reinterpret_cast<HDC>(wParam), &right, brush);
        DeleteObject(brush);
        return TRUE;
    });
    const HWND box = CreateControl("Button", BS_AUTOCHECKBOX, {10, 10, 30, 50});
    EXPECT_EQ(At(11, 11), 0u);
    EXPECT_EQ(At(12, 11), RGB(255, 0, 0));
    EXPECT_EQ(At(29, 49), RGB(255, 0, 0));

    // WM_PRINTCLIENT draws the same.
    const CCanvas canvas(20, 40);
    SendMessageA(box, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(canvas.GetDC()), PRF_CLIENT);
    // The points are relative to the box at (10, 10): x = 1 and x = 2 lie on either side of the
    // colour change at 12.
    for (const POINT& point : {POINT{1, 1}, {2, 1}, {0, 20}, {6, 20}, {19, 39}}) {
        EXPECT_EQ(GetPixel(canvas.GetDC(), point.x, point.y), At(10 + point.x, 10 + point.y));
    }
}
