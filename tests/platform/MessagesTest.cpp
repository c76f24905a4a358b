/*
 * Checks in which order window messages arrive, how timers follow a clock that the test moves, and
 * how message boxes behave. The windows write what they receive into a log, which TakeLog returns
 * and empties, so each comparison covers just what happened since the last one. A message box
 * blocks its caller, so the tests install an idle handler beforehand, which plays the user while
 * the box waits. What the handler sees is checked inside it, and the answer is checked after
 * MessageBoxA returns.
 */
#include "platform/controls/MessageBox.h"
#include "platform/controls/ScrollBars.h"
#include "tests/platform/WindowLog.h"

namespace {

class MessagesTest : public CWindowLogTest {
protected:
    // The member initialisers create the windows before this body runs. Handling and dropping the
    // resulting messages here lets each test start with an empty log.
    MessagesTest() {
        HandleMessages();
        TakeLog();
    }

    const HWND window_ = Create("A", WS_VISIBLE, {10, 10, 60, 60});
    const HWND other_ = Create("B", 0, {0, 0, 1, 1}, window_);
};

}  // namespace

TEST_F(MessagesTest, AreHandledInTheRightOrder) {
    // The causes are set up in a different order from the one expected below: posted messages come
    // first, then input, painting and timers. The pointer at (20, 20) is reported as 10 10,
    // relative to the window's corner at (10, 10).
    InvalidateRect(window_, nullptr, TRUE);
    Platform::MovePointer(20, 20);
    SetTimer(window_, 5, 10);
    SetClockForward(10);
    for (const WPARAM number : {1, 2}) PostMessageA(window_, WM_APP, number, 0);
    PostMessageA(other_, WM_APP, 3, 0);

    MSG message;
    // PM_NOREMOVE leaves the message in the queue, so the second call finds it again and the third
    // finds nothing. The filter for `other_` passes over numbers 1 and 2, although they were
    // posted earlier. Peeking alone must not reach a window procedure, so the log stays empty.
    EXPECT_TRUE(PeekMessageA(&message, other_, WM_APP, WM_APP, PM_NOREMOVE));
    EXPECT_TRUE(PeekMessageA(&message, other_, WM_APP, WM_APP, PM_REMOVE));
    EXPECT_EQ(message.wParam, 3u);
    EXPECT_FALSE(PeekMessageA(&message, other_, WM_APP, WM_APP, PM_REMOVE));
    EXPECT_EQ(TakeLog(), Log());
    HandleMessages();
    EXPECT_EQ(TakeLog(), (Log{"A app 1", "A app 2", "A cursor", "A mouse 10 10",
                              "A paint 0 0 50 50", "A timer 5"}));
}

TEST_F(MessagesTest, EndlessPostsDoNotBlockInputAndPainting) {
    CreateChild("C", {0, 0, 9, 9}, window_);
    SetTimer(window_, 5, 10);
    // Each message posts its successor, so the queue never runs dry. It also makes the timer due
    // again and the whole window invalid, so all kinds of messages compete. PostMessageA returns
    // TRUE on success, which makes the handler's result 0.
    On("A", WM_APP, [](HWND window, WPARAM, LPARAM) {
        SetClockForward(30);
        InvalidateRect(window, nullptr, TRUE);
        return PostMessageA(window, WM_APP, 0, 0) - TRUE;
    });
    PostMessageA(window_, WM_APP, 0, 0);
    Platform::MovePointer(30, 30);
    Platform::PressButton(MK_LBUTTON);
    Platform::TypeText("x\r");
    SetFocus(window_);
    TakeLog();
    MSG message{};
    const auto handleSome = [&message] {
        // The number of rounds is limited because waiting for an empty queue would never end. A
        // quit message ends the loop early.
        for (int i = 0; i < 30 && message.message != WM_QUIT; ++i) {
            PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE);
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
    };
    handleSome();
    // The filter leaves out the endless posts. Painting and timers repeat as well, so only the
    // first ten entries are compared: the input in the order it was made, then one paint for each
    // window, then the timer.
    Log log = TakeLog({"down", "key", "char", "paint", "timer"});
    log.resize(10);
    EXPECT_EQ(log, (Log{"A down 20 20 with 1", "A key 88 x1", "A char x", "A key up 88",
                        "A key 13 x1", "A char \r", "A key up 13", "A paint 0 0 50 50",
                        "C paint 0 0 9 9", "A timer 5"}));
    PostQuitMessage(0);
    handleSome();
    EXPECT_EQ(message.message, WM_QUIT);
}

TEST_F(MessagesTest, QuitComesAfterPostedMessages) {
    PostQuitMessage(7);
    PostMessageA(window_, WM_APP, 1, 0);
    MSG message;
    EXPECT_TRUE(PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE));
    EXPECT_EQ(message.message, WM_APP);
    // The quit message belongs to no window, so a search limited to `window_` misses it. The
    // search without a window finds it, and only once.
    EXPECT_FALSE(PeekMessageA(&message, window_, 0, 0, PM_REMOVE));
    EXPECT_TRUE(PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE));
    EXPECT_EQ(message.message, WM_QUIT);
    EXPECT_EQ(message.wParam, 7u);
    EXPECT_FALSE(PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE));
}

TEST_F(MessagesTest, TimersFollowTheClock) {
    SetTimer(window_, 0, 50);
    SetTimer(window_, 1, 30);
    // After 49 ms only the 30 ms timer has run out. One more millisecond completes the 50 ms of
    // timer 0, whose number is as valid as any other.
    Step(49);
    EXPECT_EQ(TakeLog(), (Log{"A timer 1"}));
    Step(1);
    EXPECT_EQ(TakeLog(), (Log{"A timer 0"}));
    // A late timer sends only one message.
    Step(1000);
    // Both timers are overdue here, which gives one message from each.
    EXPECT_EQ(TakeLog().size(), 2u);
    // Setting an existing number again replaces its interval, so two steps of 20 ms give two
    // messages instead of none.
    SetTimer(window_, 0, 20);
    EXPECT_TRUE(KillTimer(window_, 1));
    EXPECT_FALSE(KillTimer(window_, 1));
    Step(20);
    Step(20);
    EXPECT_EQ(TakeLog(), (Log{"A timer 0", "A timer 0"}));
    // Timers end with their window, so the last step logs nothing.
    DestroyWindow(window_);
    TakeLog();
    Step(100);
    EXPECT_EQ(TakeLog(), Log());
}

TEST_F(MessagesTest, BoxIsModalUntilItsButtonIsPressed) {
    const HWND child = CreateChild("C", {0, 0, 9, 9}, window_);
    SetFocus(child);
    Platform::SetModalIdleHandler([this] {
        const HWND box = GetActiveWindow();
        EXPECT_EQ(GetName(box), "Title");
        // The box was given the child, but its owner must be the top-level window around it. That
        // is the one which gets disabled while the box is open and enabled afterwards.
        EXPECT_EQ(GetWindow(box, GW_OWNER), window_);
        EXPECT_FALSE(IsWindowEnabled(window_));
        Platform::TypeText("\r");
    });
    EXPECT_EQ(MessageBoxA(child, "Text", "Title", MB_ICONERROR), IDOK);
    EXPECT_TRUE(IsWindowEnabled(window_));
    EXPECT_EQ(GetFocus(), child);

    Platform::SetModalIdleHandler([] {
        RECT button;
        // The button is the last child of the box. The click lands 5 pixels inside its corner, so
        // it does not depend on the box's layout.
        GetWindowRect(GetWindow(GetWindow(GetActiveWindow(), GW_CHILD), GW_HWNDLAST), &button);
        Click(button.left + 5, button.top + 5);
    });
    EXPECT_EQ(MessageBoxA(nullptr, "Text", "Title", MB_OK), IDOK);

    // Keys can answer a question. Closing the box counts as the last button.
    struct CAnswer {
        UINT type;
        const char* keys;
        int answer;
    };
    for (const auto& [type, keys, answer] :
         {CAnswer{MB_YESNO, "\r", IDYES}, CAnswer{MB_YESNO, "\t\r", IDNO},
          CAnswer{MB_YESNO, "\x1B", IDNO}, CAnswer{MB_YESNO | MB_DEFBUTTON2, "\r", IDNO}}) {
        Platform::SetModalIdleHandler([text = keys] {
            // Only the button that Return presses may look like the default button.
            for (HWND control = GetWindow(GetActiveWindow(), GW_CHILD); control;
                 control = GetWindow(control, GW_HWNDNEXT)) {
                const LRESULT code = SendMessageA(control, WM_GETDLGCODE, 0, 0);
                EXPECT_EQ(bool(code & DLGC_DEFPUSHBUTTON), control == GetFocus());
            }
            Platform::TypeText(text);
        });
        EXPECT_EQ(MessageBoxA(window_, "Text", "Title", type | MB_ICONWARNING), answer);
    }

    Platform::SetModalIdleHandler([] {
        // The box starts on the second button. Left goes to Yes, Right back to No, Left to Yes
        // again, and Return chooses it.
        for (const int key : {VK_LEFT, VK_RIGHT, VK_LEFT, VK_RETURN}) Platform::PressKey(key);
    });
    EXPECT_EQ(MessageBoxA(window_, "Text", "Title", MB_YESNO | MB_DEFBUTTON2), IDYES);

    // A program that ends does not wait for an answer.
    Platform::SetModalIdleHandler([] { PostQuitMessage(1); });
    MessageBoxA(window_, "Text", "Title", MB_OK);
    MSG message;
    // The box must leave the quit message in the queue, or the program's own message loop would
    // never learn that it has to end.
    EXPECT_TRUE(PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE));
    EXPECT_EQ(message.message, WM_QUIT);
}

TEST_F(MessagesTest, BoxIsCentredOnAVisibleOwner) {
    Platform::SetScreenSize(1000, 600);
    MoveWindow(window_, 600, 400, 200, 100, TRUE);
    POINT middle{};
    Platform::SetModalIdleHandler([&middle] {
        RECT place;
        GetWindowRect(GetActiveWindow(), &place);
        middle = {(place.left + place.right) / 2, (place.top + place.bottom) / 2};
        Platform::TypeText("\r");
    });
    MessageBoxA(window_, "Text", "Title", MB_OK);
    // The owner covers 600 to 800 and 400 to 500, so its middle is (700, 450). Once it is hidden,
    // the middle of the screen counts: (500, 300).
    EXPECT_EQ(middle.x, 700);
    EXPECT_EQ(middle.y, 450);
    ShowWindow(window_, SW_HIDE);
    MessageBoxA(window_, "Text", "Title", MB_OK);
    EXPECT_EQ(middle.x, 500);
    EXPECT_EQ(middle.y, 300);
}

TEST_F(MessagesTest, LongTextOfABoxScrolls) {
    std::string text;
    for (int i = 0; i < 300; ++i) text += "Line\n";
    int step = 0;
    Platform::SetModalIdleHandler([&step] {
        const HWND box = GetActiveWindow();
        const HWND shown = GetWindow(box, GW_CHILD);
        RECT place;
        GetWindowRect(box, &place);
        // The window's frame and the panels of the desktop need some of the screen.
        EXPECT_LE(place.bottom - place.top, 100);
        SCROLLINFO info{};
        EXPECT_TRUE(GetScrollInfo(shown, SB_VERT, &info));
        // The first call only turns the wheel, and the box handles that before it is idle again.
        // The second call can then see the new position and close the box, which counts as OK.
        if (step++ == 0) return Platform::TurnWheel(-WHEEL_DELTA);
        EXPECT_GT(info.nPos, 0);
        SendMessageA(box, WM_CLOSE, 0, 0);
    });
    EXPECT_EQ(MessageBoxA(window_, text.c_str(), "Title", MB_OK), IDOK);
}

TEST_F(MessagesTest, BoxWithALongPathFitsOnTheScreen) {
    Platform::SetScreenSize(640, 480);
    Platform::SetModalIdleHandler([] {
        RECT place;
        GetWindowRect(GetActiveWindow(), &place);
        EXPECT_LT(place.right - place.left, 640);
        EXPECT_GT(place.bottom - place.top, 150) << "The path needs several lines";
        Platform::TypeText("\r");
    });
    // The text has no spaces, so it fits only if lines are also broken inside a word.
    MessageBoxA(window_, std::string(1000, 'x').c_str(), "Title", MB_OK);
}

TEST_F(MessagesTest, BoxWithoutAUserIsPrinted) {
    testing::internal::CaptureStderr();
    // No idle handler is set here that could answer, so the call has to return by itself.
    MessageBoxA(window_, "Text", "Title", MB_ICONWARNING);
    const std::string printed = testing::internal::GetCapturedStderr();
    EXPECT_EQ(printed.find("Title\n"), 0u);
    EXPECT_NE(printed.find("\nText\n"), printed.npos);
}
