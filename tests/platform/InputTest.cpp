/*
 * Tests how pointer, button, wheel and key input turns into window messages, and how capture,
 * focus, tracking and cursors follow from it. The tests inject input through platform calls, let
 * the messages be handled and compare a textual log of what each window received. A handler set
 * with On replaces a window's answer to one message. Tests often take the log once just to discard
 * the messages of their preparation.
 */
#include "platform/windowing/Cursors.h"
#include "tests/platform/WindowLog.h"

namespace {

/// A window "P" with the children "A" and, above it, "B".
class InputTest : public CWindowLogTest {
protected:
    // The windows are members and already exist when this body runs. The messages caused by
    // creating and raising them are dropped, so that each test starts with an empty log.
    InputTest() {
        SetWindowPos(above_, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
        HandleMessages();
        TakeLog();
    }

    // The children name this window as their parent, so it has to be created first. They overlap
    // between 30 and 50 in both directions.
    const HWND parent_ = Create("P", WS_VISIBLE, {0, 0, 100, 100});
    const HWND child_ = CreateChild("A", {10, 10, 50, 50}, parent_);
    const HWND above_ = CreateChild("B", {30, 30, 70, 70}, parent_);
};

// With this answer to a hit test, a window lets the mouse through to whatever lies below it.
LRESULT PassOn(HWND, WPARAM, LPARAM) { return HTTRANSPARENT; }

}  // namespace

TEST_F(InputTest, MouseFindsTheWindowUnderThePointer) {
    const auto press = [](int x, int y) {
        Click(x, y);
        return TakeLog({"down"});
    };
    // Both children cover this point and the upper one gets the click. Positions are relative to
    // the window, so 40 becomes 10 in "B". The final 1 is MK_LBUTTON, the button that is held.
    EXPECT_EQ(press(40, 40), (Log{"B down 10 10 with 1"}));
    EXPECT_EQ(press(20, 20), (Log{"A down 10 10 with 1"}));
    EXPECT_EQ(press(5, 95), (Log{"P down 5 95 with 1"}));
    EXPECT_EQ(press(150, 150), Log());

    On("B", WM_NCHITTEST, PassOn);
    EXPECT_EQ(press(41, 41), (Log{"A down 31 31 with 1"}));
    EXPECT_EQ(press(60, 60), (Log{"P down 60 60 with 1"}));
    EnableWindow(child_, FALSE);
    // A disabled child is skipped and its parent gets the click, whereas a disabled parent leaves
    // nobody to receive it.
    EXPECT_EQ(press(20, 20), (Log{"P down 20 20 with 1"}));
    EnableWindow(parent_, FALSE);
    EXPECT_EQ(press(5, 5), Log());
}

TEST_F(InputTest, MouseSendsMovesButtonsAndDoubleClicks) {
    MoveTo(20, 20);
    // The cursor is requested before the move is reported, first from the window and then from its
    // parent.
    EXPECT_EQ(TakeLog(), (Log{"A cursor", "P cursor", "A mouse 10 10"}));
    for (const WPARAM button : {MK_LBUTTON, MK_RBUTTON, MK_MBUTTON, MK_XBUTTON1, MK_XBUTTON2}) {
        Platform::PressButton(button);
    }
    HandleMessages();
    // The low word holds the buttons that are down and the high word the number of the extra
    // button. 65587 is 65536 + 51, with 51 = 1 + 2 + 16 + 32, and 131187 is 2 * 65536 + 115, where
    // the second extra button adds 64.
    EXPECT_EQ(TakeLog({"down", "extra"}),
              (Log{"A down 10 10 with 1", "A extra 65587", "A extra 131187"}));
    for (const WPARAM button : {MK_XBUTTON2, MK_MBUTTON, MK_LBUTTON, MK_RBUTTON, MK_XBUTTON1}) {
        Platform::ReleaseButton(button);
    }
    HandleMessages();
    // When the left button is released, the right one (2) and the first extra one (32) are still
    // down.
    EXPECT_EQ(TakeLog({"up"}), (Log{"A up 10 10 with 34"}));

    // Two quick clicks are a double click. A third one is a single click again.
    Step(1000);
    for (int i = 0; i < 3; ++i) Click(20, 20);
    EXPECT_EQ(TakeLog({"down", "double"}),
              (Log{"A down 10 10 with 1", "A double", "A down 10 10 with 1"}));
    // One more than the default double-click time of 500, so the next click starts afresh. The
    // click after it is quick enough, but five pixels away.
    Step(501);
    Click(20, 20);
    Click(25, 20);
    EXPECT_EQ(TakeLog({"double"}), Log());

    // A click on another window in between prevents the double click, even if the class of that
    // window has no double clicks.
    CreateWindowExA(0, "Button", "", WS_CHILD | WS_VISIBLE, 70, 70, 20, 20, parent_, nullptr);
    for (const int place : {20, 80, 20}) Click(place, place);
    EXPECT_EQ(TakeLog({"double"}), Log());
}

TEST_F(InputTest, CaptureKeepsTheMouse) {
    On("A", WM_LBUTTONDOWN, [](HWND window, WPARAM, LPARAM) {
        SetCapture(window);
        return 0;
    });
    // A successful release returns TRUE, so the handler returns 0. If there were nothing to
    // release, it would return -1.
    On("A", WM_LBUTTONUP, [](HWND, WPARAM, LPARAM) { return ReleaseCapture() - TRUE; });
    MoveTo(20, 20);
    TakeLog();
    Platform::PressButton(MK_LBUTTON);
    MoveTo(150, 5);
    EXPECT_EQ(GetCapture(), child_);
    Platform::ReleaseButton(MK_LBUTTON);
    MoveTo(40, 40);
    // The captured window is told about moves far outside it, so its coordinates can be negative:
    // 5 - 10 = -5. Once the capture ends, "B" gets the mouse again.
    EXPECT_EQ(TakeLog({"down", "up", "mouse"}), (Log{"A down 10 10 with 1", "A mouse 140 -5",
                                                     "A up 140 -5 with 0", "B mouse 10 10"}));
    EXPECT_EQ(GetCapture(), nullptr);
}

TEST_F(InputTest, EndOfTheCaptureSendsButtonUp) {
    // Undoes what the previous step disabled or hid, then holds the button over "A" with the
    // capture set.
    const auto press = [this] {
        EnableWindow(parent_, TRUE);
        ShowWindow(child_, SW_SHOWNORMAL);
        MoveTo(20, 20);
        Platform::PressButton(MK_LBUTTON);
        HandleMessages();
        SetCapture(child_);
        TakeLog();
    };
    press();
    EnableWindow(parent_, FALSE);
    // The button is still held, but the window learns that it is up before its parent is disabled.
    // Otherwise it would go on waiting for a release that it can no longer receive.
    EXPECT_EQ(TakeLog({"up", "disable"}), (Log{"A up 10 10 with 0", "P disable"}));
    EXPECT_EQ(GetCapture(), nullptr);
    // The real release brings the button back to its initial state, so that the next press counts
    // as a new one.
    Platform::ReleaseButton(MK_LBUTTON);
    press();
    ShowWindow(child_, SW_HIDE);
    EXPECT_EQ(TakeLog({"up"}), (Log{"A up 10 10 with 0"}));
    Platform::ReleaseButton(MK_LBUTTON);
    press();
    DestroyWindow(parent_);
    // The button is reported as up before any window is destroyed. Then the parent comes first and
    // its children follow from top to bottom.
    EXPECT_EQ(TakeLog({"up", "destroy"}),
              (Log{"A up 10 10 with 0", "P destroy", "B destroy", "A destroy"}));
    Platform::ReleaseButton(MK_LBUTTON);
}

TEST_F(InputTest, MouseIsTrackedUntilItRestsOrLeaves) {
    const auto track = [this] {
        const TRACKMOUSEEVENT tracking{TME_HOVER | TME_LEAVE, child_, HOVER_DEFAULT};
        EXPECT_TRUE(TrackMouseEvent(&tracking));
    };
    MoveTo(20, 20);
    track();
    Step(300);
    MoveTo(21, 20);
    Step(300);
    // The pointer moved by one pixel in between, so the two waits of 300 do not add up. Another
    // 100 completes the default time of 400.
    EXPECT_EQ(TakeLog({"hover"}), Log());
    Step(100);
    // A long further rest brings no second hover, since one request reports it only once.
    Step(1000);
    EXPECT_EQ(TakeLog({"hover"}), (Log{"A hover 11 10"}));
    MoveTo(40, 40);
    MoveTo(150, 150);
    EXPECT_EQ(TakeLog({"leave", "mouse"}), (Log{"A leave", "B mouse 10 10"}));

    MoveTo(20, 20);
    // Leaving ended the earlier request, so tracking has to be asked for again.
    track();
    MoveTo(150, 150);
    EXPECT_EQ(TakeLog({"leave"}), (Log{"A leave"}));
}

TEST_F(InputTest, MouseEntersAgainWhenADialogCloses) {
    MoveTo(5, 5);
    const TRACKMOUSEEVENT leave{TME_LEAVE, parent_, 0};
    TrackMouseEvent(&leave);
    const HWND dialog = Create("D", WS_VISIBLE, {100, 100, 150, 150}, parent_);
    HandleMessages();
    TakeLog();
    DestroyWindow(dialog);
    HandleMessages();
    // The pointer has not moved, yet closing the dialog makes the window below report that it was
    // left and entered again at the same position.
    EXPECT_EQ(TakeLog({"focus", "leave", "mouse"}), (Log{"P focus", "P leave", "P mouse 5 5"}));
}

TEST_F(InputTest, PointerHasTheCursorOfTheWindow) {
    On("A", WM_SETCURSOR, [](HWND, WPARAM, LPARAM) {
        SetCursor(LoadCursorA(IDC_HAND));
        return TRUE;
    });
    MoveTo(20, 20);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_HAND));
    MoveTo(40, 40);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_ARROW));
    // The parent chooses the cursor for children that do not set one.
    On("P", WM_SETCURSOR, [](HWND, WPARAM, LPARAM) {
        SetCursor(LoadCursorA(IDC_WAIT));
        return TRUE;
    });
    // A small move is enough to have the cursor requested again, now with the parent's handler in
    // place.
    MoveTo(41, 40);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_WAIT));
}

TEST_F(InputTest, ADisabledWindowHasAnArrow) {
    // The user moves the pointer from a text in a dialog to the window that waits for the dialog.
    const HWND owner = Create("Owner", WS_VISIBLE, {0, 0, 100, 100});
    Create("Dialog", WS_VISIBLE, {100, 0, 200, 100}, owner);
    EnableWindow(owner, FALSE);
    On("Dialog", WM_SETCURSOR, [](HWND, WPARAM, LPARAM) -> LRESULT {
        SetCursor(LoadCursorA(IDC_IBEAM));
        return TRUE;
    });
    MoveTo(150, 50);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_IBEAM));
    MoveTo(50, 50);
    // The disabled owner is not asked for a cursor, so the arrow has to replace the one that the
    // dialog set.
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_ARROW));
}

TEST_F(InputTest, FocusMovesInOrder) {
    EXPECT_EQ(GetActiveWindow(), parent_);
    EXPECT_EQ(SetFocus(child_), parent_);
    // The result is the window that had the focus before. Setting it to the same window again
    // sends no messages.
    EXPECT_EQ(SetFocus(child_), child_);
    EXPECT_EQ(TakeLog(), (Log{"P unfocus", "A focus"}));

    // A window that loses the focus may give it to another one.
    On("A", WM_KILLFOCUS, [this](HWND, WPARAM, LPARAM) {
        SetFocus(parent_);
        return 0;
    });
    SetFocus(above_);
    // "B" already counts as focused when "A" hands the focus on, so it is told that it loses it,
    // but never that it got it.
    EXPECT_EQ(TakeLog(), (Log{"A unfocus", "B unfocus", "P focus"}));

    // Showing a window does not take the focus from its child.
    const HWND dialog = Create("D", 0, {0, 0, 9, 9}, parent_);
    const HWND box = CreateChild("E", {0, 0, 9, 9}, dialog);
    SetFocus(box);
    // Focusing a child activates its top-level window, even one that is still hidden.
    EXPECT_EQ(GetActiveWindow(), dialog);
    TakeLog();
    ShowWindow(dialog, SW_SHOWNORMAL);
    EXPECT_EQ(GetFocus(), box);
    EXPECT_EQ(TakeLog({"focus", "unfocus"}), Log());

    EnableWindow(box, FALSE);
    // Disabling the focused child moves the focus to its active window, and a disabled window
    // cannot take it back.
    EXPECT_EQ(GetFocus(), dialog);
    EXPECT_EQ(SetFocus(box), nullptr);
    DestroyWindow(dialog);
    // Closing the dialog returns the focus to its owner.
    EXPECT_EQ(GetFocus(), parent_);
    Click(150, 150);
    EXPECT_EQ(GetFocus(), parent_);
    const HWND other = Create("O", WS_VISIBLE, {100, 100, 200, 200});
    EXPECT_EQ(GetFocus(), other);
    Click(5, 5);
    EXPECT_EQ(GetFocus(), parent_);
    // The click also raised the window, so the other one now comes right after it in the order.
    EXPECT_EQ(GetWindow(parent_, GW_HWNDNEXT), other);
}

TEST_F(InputTest, KeysAndWheelGoToTheFocus) {
    SetFocus(child_);
    TakeLog();
    Platform::TurnWheel(-2 * WHEEL_DELTA);
    Type("a\xC3\xA9 \r");
    // The wheel goes on to the parent because "A" does not handle it. The accented letter is a
    // single press of key 231, VK_PACKET, but sends one character message for each of its two
    // UTF-8 bytes.
    EXPECT_EQ(TakeLog(),
              (Log{"A wheel -240", "P wheel -240", "A key 65 x1", "A char a", "A key up 65",
                   "A key 231 x1", "A char \xC3", "A char \xA9", "A key up 231", "A key 32 x1",
                   "A char  ", "A key up 32", "A key 13 x1", "A char \r", "A key up 13"}));

    Platform::PressKey(VK_SHIFT);
    Platform::PressKey('Z');
    HandleMessages();
    EXPECT_EQ(TakeLog(), (Log{"A key 16 x1", "A key 90 x1", "A char Z"}));
    // A negative state means that the key is down.
    EXPECT_LT(GetKeyState(VK_SHIFT), 0);
    Platform::ReleaseKey(VK_SHIFT);
    Platform::ReleaseKey('Z');
    HandleMessages();
    SetFocus(nullptr);
    Type("b");
    EXPECT_EQ(GetKeyState(VK_SHIFT), 0);
    // Without a focused window, the typed "b" is reported to nobody, so only the two earlier
    // releases remain.
    EXPECT_EQ(TakeLog({"key"}), (Log{"A key up 16", "A key up 90"}));
}
