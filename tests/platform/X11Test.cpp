/*
 * These tests run the windowing code against an X server of their own and compare what both sides
 * see. Through the connection `server_.user`, a test acts as the user, the window manager or
 * another program: it fakes input, moves or unmaps windows and sets the focus. The effects reach
 * the program as events, so a test then handles messages until the log, the picture or a property
 * is as expected, or a time-out ends the wait. Requests on that connection are buffered, so they
 * have to be flushed before waiting for the program.
 */
#include "platform/windowing/Clipboard.h"
#include "platform/windowing/Menus.h"
#include "platform/windowing/WindowPlace.h"
#include "tests/TemporaryFolder.h"
#include "tests/XServer.h"
#include "tests/platform/WindowLog.h"

#include <chrono>
#include <clocale>
#include <cstring>
#include <memory>
#include <thread>
#include <utility>

#include <X11/Xutil.h>
#include <X11/extensions/Xrandr.h>
#include <X11/keysym.h>

namespace {

constexpr int kWidth = 300;
constexpr int kHeight = 200;

class X11Test : public CWindowLogTest {
protected:
    void SetUp() override {
        // Asserts instead of expecting, since the tests would go on to use a null display.
        ASSERT_NE(server_.user, nullptr);
        ASSERT_TRUE(Platform::ShowOnDisplay());
        EXPECT_EQ(GetSystemMetrics(SM_CXSCREEN), kWidth);
    }

    /// Whether the X server shows the same picture at `place` as `DrawScreen` draws.
    bool ShowsPicture(const RECT& place) const {
        const CCanvas screen(kWidth, kHeight);
        Platform::DrawScreen(screen.GetDC());
        // XDestroyImage is a macro, so a lambda has to stand in for its address.
        const std::unique_ptr<XImage, int (*)(XImage*)> image(
            XGetImage(server_.user, DefaultRootWindow(server_.user), 0, 0, kWidth, kHeight,
                      AllPlanes, ZPixmap),
            [](XImage* used) { return XDestroyImage(used); });
        for (int y = place.top; y < place.bottom; ++y) {
            for (int x = place.left; x < place.right; ++x) {
                const DWORD shown = static_cast<DWORD>(XGetPixel(image.get(), x, y));
                // Compares the 24 colour bits only. The top byte carries no colour and may differ:
                // 0xFF010203 and 0x00010203 count as equal.
                if ((shown ^ screen.At(x, y)) & 0xFFFFFF) return false;
            }
        }
        return true;
    }

    ::Window FindView(const char* title) const { return server_.FindWindow(title); }

    /// Counts the visible windows that window managers ignore.
    int CountUnmanagedViews() const {
        ::Window root;
        ::Window parent;
        ::Window* views = nullptr;
        unsigned count = 0;
        // Lists the direct children of the root only. A window inside the frame of a window
        // manager is not among them.
        XQueryTree(server_.user, DefaultRootWindow(server_.user), &root, &parent, &views, &count);
        const int found = static_cast<int>(std::count_if(views, views + count, [&](::Window view) {
            XWindowAttributes attributes{};
            XGetWindowAttributes(server_.user, view, &attributes);
            return attributes.override_redirect && attributes.map_state == IsViewable;
        }));
        XFree(views);
        return found;
    }

    /// Waits until the window with this title has the focus on the server. Returns false after a
    /// time-out.
    bool WaitForFocus(const char* title) const {
        return RunUntil([&] {
            ::Window focus;
            int revert;
            XGetInputFocus(server_.user, &focus, &revert);
            // Without the check for None, a missing window and a missing focus would both be 0 and
            // seem to match.
            return focus != None && focus == FindView(title);
        });
    }

    // Returns the first item of a property, or 0 if the window does not have it. Xlib hands out
    // 32-bit items as unsigned long, even where that type has 64 bits, hence the cast.
    unsigned long GetProperty(::Window view, const char* name) const {
        Atom type;
        int bits;
        unsigned long count;
        unsigned long rest;
        unsigned char* value = nullptr;
        XGetWindowProperty(server_.user, view, XInternAtom(server_.user, name, False), 0, 1, False,
                           AnyPropertyType, &type, &bits, &count, &rest, &value);
        const unsigned long number = value ? *reinterpret_cast<unsigned long*>(value) : 0;
        XFree(value);
        return number;
    }

    /// Waits until the log has `count` lines of one kind, and returns them.
    static Log WaitForLog(const std::string& kind, std::size_t count) {
        Log log;
        // Lines may come in over several rounds, so they are gathered here. After a time-out the
        // log is too short, and the comparison in the test fails. Lines that arrive together may
        // also make it longer than `count`.
        RunUntil([&] {
            for (std::string& line : TakeLog({kind})) log.push_back(std::move(line));
            return log.size() >= count;
        });
        return log;
    }

    // Each test gets a new fixture and so a server of its own. It is started before SetUp runs,
    // and ended before the base class is destroyed.
    CXServer server_;
};

}  // namespace

TEST_F(X11Test, ShowsWindowsAndGetsTheInput) {
    const HWND window = Create("A", WS_VISIBLE, {20, 30, 120, 130});
    const HWND child = CreateChild("B", {10, 10, 50, 50}, window);
    SetWindowLongPtrA(window, GWLP_USERDATA, RGB(1, 2, 3));
    SetWindowLongPtrA(child, GWLP_USERDATA, RGB(200, 100, 50));
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({20, 30, 120, 130}); }));

    SetFocus(child);
    // The child starts at 20 + 10 = 30 and 30 + 10 = 40 on the screen, so the point 35, 47 is 5, 7
    // in the child.
    XTestFakeMotionEvent(server_.user, 0, 35, 47, 0);
    XTestFakeButtonEvent(server_.user, 1, True, 0);
    XTestFakeButtonEvent(server_.user, 1, False, 0);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("down", 1), (Log{"B down 5 7 with 1"}));
    KeySym accented = XK_eacute;
    const KeyCode keys[]{XKeysymToKeycode(server_.user, XK_a),
                         XKeysymToKeycode(server_.user, XK_b)};
    // The key of b now types é, which is the two bytes C3 A9 in UTF-8 and therefore gives two char
    // messages. Its key code was looked up before, while the key still had its old symbol.
    XChangeKeyboardMapping(server_.user, keys[1], 1, &accented, 1);
    for (const KeyCode key : keys) server_.Type(key);
    EXPECT_EQ(WaitForLog("char", 3), (Log{"B char a", "B char \xC3", "B char \xA9"}));

    MoveWindow(window, 150, 50, 60, 70, TRUE);
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({150, 50, 210, 120}); }));
    // Covers the part of "A" from 150, 60 to 180, 90. The picture has to be right with that part
    // covered, and again after "C" is hidden.
    const HWND other = Create("C", WS_VISIBLE, {100, 60, 180, 90});
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({150, 50, 210, 120}); }));
    ShowWindow(other, SW_HIDE);
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({150, 50, 210, 120}); }));
}

TEST_F(X11Test, ShortcutsWorkInEveryLayoutAndTypeNothing) {
    // The child has the focus within the program, but the server knows only the focus of the
    // top-level window, so the wait is for "A".
    SetFocus(CreateChild("B", {10, 10, 50, 50}, Create("A", WS_VISIBLE, {20, 30, 120, 130})));
    EXPECT_TRUE(WaitForFocus("A"));
    const auto press = [this](KeyCode key, bool isDown) {
        XTestFakeKeyEvent(server_.user, key, isDown, 0);
    };
    // The keys A, C, 1 and Shift of a US keyboard.
    constexpr KeyCode kKeys[]{38, 54, 10, 50};
    struct CCase {
        const char* layout;
        /// The virtual keys that the first two keys should have in this layout.
        char first;
        char second;
    };
    // A Russian layout has no Latin letters on these keys, so they count as A and C. With "gr,fr"
    // the Latin letters come from the second layout, and French has Q where a US keyboard has A.
    for (const auto& [layout, first, second] : {CCase{"us", 'A', 'C'}, CCase{"ru", 'A', 'C'},
                                                CCase{"gr,fr", 'Q', 'C'}, CCase{"fr", 'Q', 'C'}}) {
        EXPECT_EQ(std::system((std::string("setxkbmap ") + layout).c_str()), 0);
        // Looks the symbol up at each use, because the layout changes with each case.
        const auto find = [this](KeySym symbol) { return XKeysymToKeycode(server_.user, symbol); };
        for (const KeyCode held : {find(XK_Control_L), find(XK_Alt_L), find(XK_Super_L)}) {
            press(held, true);
            for (const KeyCode key : kKeys) {
                press(key, true);
                press(key, false);
            }
            press(held, false);
        }
        // Return marks the end of the input. As its "\r" is expected as the third line, no other
        // combination can have typed anything before it.
        press(find(XK_Return), true);
        press(find(XK_Return), false);
        XFlush(server_.user);
        // Ctrl with a letter types the code of the letter minus 64: A gives 1, C gives 3 and Q
        // gives 17. The keys 1 and Shift give nothing, nor does any key with Alt or Super.
        EXPECT_EQ(WaitForLog("char", 3),
                  (Log{std::string("B char ") + static_cast<char>(first - '@'),
                       std::string("B char ") + static_cast<char>(second - '@'), "B char \r"}))
            << layout;
    }
}

TEST_F(X11Test, AccentsWorkWithoutTheUsersInputMethod) {
    // Names an input method that does not run, so the accents have to be composed without one.
    setenv("XMODIFIERS", "@im=absent", 1);
    const CTemporaryFolder folder;
    // The composed text has 2 + 98 = 100 bytes, and each byte is expected as a char message of its
    // own.
    folder.Write("compose", "<dead_acute> <e> : \"\xC3\xA9" + std::string(98, 'x') + "\"\n");
    setenv("XCOMPOSEFILE", folder.GetNative("compose").c_str(), 1);
    // Copied into a string, because the next call of setlocale may overwrite the text behind the
    // pointer.
    const std::string locale = std::setlocale(LC_CTYPE, nullptr);
    std::setlocale(LC_CTYPE, "C.UTF-8");
    Create("A", WS_VISIBLE, {20, 30, 120, 130});
    EXPECT_TRUE(WaitForFocus("A"));
    // With a null argument this only asks for the modifiers. The user's setting must still be in
    // place after the window was shown.
    EXPECT_STREQ(XSetLocaleModifiers(nullptr), "@im=absent");

    KeySym accent = XK_dead_acute;
    const KeyCode keys[]{XKeysymToKeycode(server_.user, XK_b),
                         XKeysymToKeycode(server_.user, XK_e)};
    // The key of b becomes the dead accent, which types nothing until the key of e completes the
    // sequence from the file.
    XChangeKeyboardMapping(server_.user, keys[0], 1, &accent, 1);
    for (const KeyCode key : keys) server_.Type(key);
    Log typed{"A char \xC3", "A char \xA9"};
    typed.resize(100, "A char x");
    EXPECT_EQ(WaitForLog("char", 100), typed);
    // The environment and the locale belong to the whole process, and would otherwise affect the
    // tests that run later.
    unsetenv("XCOMPOSEFILE");
    std::setlocale(LC_CTYPE, locale.c_str());
    unsetenv("XMODIFIERS");
}

TEST_F(X11Test, FocusReturnsToTheOwnerOnce) {
    const HWND owner = Create("Owner", WS_VISIBLE, {0, 0, 100, 100});
    const HWND dialog = Create("Dialog", WS_VISIBLE, {20, 20, 60, 60}, owner);
    // The point lies in both windows, so once the dialog is gone, the click below reaches the
    // owner.
    XTestFakeMotionEvent(server_.user, 0, 30, 30, 0);
    EXPECT_TRUE(WaitForFocus("Dialog"));
    int losses = 0;
    // Set only after the dialog has the focus, so that the loss when the dialog opened is not
    // counted.
    On("Owner", WM_KILLFOCUS, [&losses](HWND, WPARAM, LPARAM) -> LRESULT { return ++losses; });
    DestroyWindow(dialog);
    EXPECT_TRUE(WaitForFocus("Owner"));
    // The click serves as a mark. When its "up" is in the log, the focus events that the server
    // sent before it have been handled too, and the losses can be judged.
    XTestFakeButtonEvent(server_.user, 1, True, 0);
    XTestFakeButtonEvent(server_.user, 1, False, 0);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("up", 1).size(), 1U);
    EXPECT_EQ(losses, 0);
}

TEST_F(X11Test, ActivatingADisabledOwnerActivatesItsDialog) {
    const HWND owner = Create("Owner", WS_VISIBLE, {0, 0, 100, 100});
    const HWND field =
        CreateChild("Field", {0, 0, 9, 9}, Create("Dialog", WS_VISIBLE, {20, 20, 60, 60}, owner));
    EnableWindow(owner, FALSE);
    SetFocus(field);
    EXPECT_TRUE(WaitForFocus("Dialog"));
    // Empties the log, since focus changes from the preparation could otherwise end the wait below
    // too early.
    TakeLog();
    // As a window manager does when the owner is clicked.
    XSetInputFocus(server_.user, FindView("Owner"), RevertToParent, CurrentTime);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("unfocus", 1), (Log{"Field unfocus"}));
    EXPECT_TRUE(WaitForFocus("Dialog"));
    EXPECT_EQ(GetFocus(), field);
    // With this state, Alt+Tab offers the dialog, but not its disabled owner.
    EXPECT_EQ(GetProperty(FindView("Dialog"), "_NET_WM_STATE"),
              XInternAtom(server_.user, "_NET_WM_STATE_MODAL", False));

    // Now the dialog is disabled, too, since it waits for "Question". The topmost enabled window is
    // activated: "Question", which is above "Other".
    Create("Other", WS_VISIBLE, {30, 30, 50, 50}, owner);
    // Created after "Other" and at the same place, so it is the upper one. Its owner is the
    // dialog, which is found as the parent of the field.
    Create("Question", WS_VISIBLE, {30, 30, 50, 50}, GetParent(field));
    EnableWindow(GetParent(field), FALSE);
    EXPECT_TRUE(WaitForFocus("Question"));
    TakeLog();
    XSetInputFocus(server_.user, FindView("Owner"), RevertToParent, CurrentTime);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("unfocus", 1), (Log{"Question unfocus"}));
    EXPECT_TRUE(WaitForFocus("Question"));
}

TEST_F(X11Test, KeyUpMayGoToAnotherProgram) {
    Create("A", WS_VISIBLE, {20, 30, 120, 130});
    EXPECT_TRUE(WaitForFocus("A"));
    const KeyCode key = XKeysymToKeycode(server_.user, XK_Alt_L);
    XTestFakeKeyEvent(server_.user, key, True, 0);
    XFlush(server_.user);
    EXPECT_TRUE(RunUntil([] { return GetKeyState(VK_MENU) < 0; }));
    // The focus leaves before Alt is released, so the window does not get the release. Alt must
    // nevertheless count as up once the focus is gone.
    XSetInputFocus(server_.user, PointerRoot, RevertToNone, CurrentTime);
    XTestFakeKeyEvent(server_.user, key, False, 0);
    XFlush(server_.user);
    EXPECT_TRUE(RunUntil([] { return !GetFocus(); }));
    EXPECT_EQ(GetKeyState(VK_MENU), 0);

    // The user may type as soon as the window has the focus again, even if the pointer is
    // elsewhere.
    XSetInputFocus(server_.user, FindView("A"), RevertToParent, CurrentTime);
    server_.Type(XKeysymToKeycode(server_.user, XK_b));
    EXPECT_EQ(WaitForLog("char", 1), Log{"A char b"});
}

TEST_F(X11Test, KeyDownMayGoToAnotherProgram) {
    Display* const user = server_.user;
    Create("A", WS_VISIBLE, {20, 30, 120, 130});
    EXPECT_TRUE(WaitForFocus("A"));
    XTestFakeMotionEvent(user, 0, 30, 35, 0);
    int state = 0;
    // Records Shift at the moment when the button message is handled. A negative value means that
    // the key is down.
    On("A", WM_LBUTTONUP,
       [&state](HWND, WPARAM, LPARAM) -> LRESULT { return state = GetKeyState(VK_SHIFT); });
    const KeyCode key = XKeysymToKeycode(user, XK_Shift_R);
    const auto press = [&](bool isDown) {
        XTestFakeKeyEvent(user, key, isDown, 0);
        XFlush(user);
    };
    // The user holds Shift, leaves the window, and comes back. The second time, Shift is pressed
    // while another program has the focus.
    for (const bool isDownBefore : {true, false}) {
        if (isDownBefore) press(true);
        // With the focus at None, the server discards keyboard input, so the program cannot learn
        // of a key pressed now.
        XSetInputFocus(user, None, RevertToNone, CurrentTime);
        XFlush(user);
        EXPECT_TRUE(RunUntil([] { return !GetFocus(); }));
        EXPECT_EQ(GetKeyState(VK_SHIFT), 0);
        if (!isDownBefore) press(true);
        // The click brings the focus back. While it is handled, the program must already know that
        // Shift is held, although it may have got no event for the key.
        XTestFakeButtonEvent(user, 1, True, 0);
        XTestFakeButtonEvent(user, 1, False, 0);
        XFlush(user);
        // Sets the state back to 0 with each look, so the second round cannot succeed with the
        // value from the first.
        EXPECT_TRUE(RunUntil([&state] { return std::exchange(state, 0) < 0; }));
        EXPECT_TRUE(WaitForFocus("A"));
        press(false);
        EXPECT_TRUE(RunUntil([] { return GetKeyState(VK_SHIFT) == 0; }));
    }
}

TEST_F(X11Test, AMinimizedWindowIsPaintedWhenItReturns) {
    const HWND window = Create("A", WS_VISIBLE, {20, 30, 120, 130});
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({20, 30, 120, 130}); }));
    const ::Window view = FindView("A");
    // Tells whether an invalidated window gets a paint message. Handling messages and emptying the
    // log come first, so that an earlier paint is not mistaken for the new one.
    const auto isPainted = [window] {
        HandleMessages();
        TakeLog();
        InvalidateRect(window, nullptr, TRUE);
        HandleMessages();
        return !TakeLog({"paint"}).empty();
    };
    // Unmaps the window from outside the program, as a window manager does to minimize it.
    XUnmapWindow(server_.user, view);
    XFlush(server_.user);
    EXPECT_TRUE(RunUntil([&] { return !isPainted(); })) << "the window is invisible";
    // A program that saves a picture of the window asks for this message.
    MSG message;
    // Although normal handling no longer paints, the request is still pending and is returned when
    // asked for. It is not dispatched, so the whole area of 100 by 100 is still to be painted when
    // the window returns.
    EXPECT_TRUE(PeekMessageA(&message, nullptr, WM_PAINT, WM_PAINT, PM_REMOVE));

    SetWindowLongPtrA(window, GWLP_USERDATA, RGB(1, 2, 3));
    XMapWindow(server_.user, view);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("paint", 1), Log{"A paint 0 0 100 100"});
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({20, 30, 120, 130}); }));
}

TEST_F(X11Test, KeyUpAndButtonUpMayGoToTheWindowManager) {
    Display* const user = server_.user;
    const HWND window = Create("A", WS_VISIBLE, {20, 30, 120, 130});
    EXPECT_TRUE(WaitForFocus("A"));
    const ::Window view = FindView("A");
    // Waits until the key is down or up as asked. The high bit of GetKeyState makes the value
    // negative while a key is down.
    const auto becomes = [](int key, bool isDown) {
        return RunUntil([=] { return (GetKeyState(key) < 0) == isDown; });
    };
    XTestFakeMotionEvent(user, 0, 30, 35, 0);
    const KeyCode keys[]{XKeysymToKeycode(user, XK_Shift_L), XKeysymToKeycode(user, XK_Alt_L)};
    for (const KeyCode key : keys) XTestFakeKeyEvent(user, key, True, 0);
    XFlush(user);
    EXPECT_TRUE(becomes(VK_SHIFT, true));
    EXPECT_TRUE(becomes(VK_MENU, true));
    // The keyboard is grabbed while the keys are released, as a window manager does for Alt+Tab.
    XGrabKeyboard(user, DefaultRootWindow(user), False, GrabModeAsync, GrabModeAsync, CurrentTime);
    for (const KeyCode key : keys) XTestFakeKeyEvent(user, key, False, 0);
    XUngrabKeyboard(user, CurrentTime);
    // Once the program knows of this press, it must also have noticed that Shift and Alt are up,
    // so both are checked below without another wait.
    XTestFakeButtonEvent(user, 1, True, 0);
    XFlush(user);
    EXPECT_TRUE(becomes(VK_LBUTTON, true));
    EXPECT_EQ(GetKeyState(VK_SHIFT), 0);
    EXPECT_EQ(GetKeyState(VK_MENU), 0);

    // The button is released while the window is hidden, as if the user had left the workspace and
    // returned. This must not be a click.
    const TRACKMOUSEEVENT leave{TME_LEAVE, window, 0};
    // A leave message comes only on request, and each request is good for one message.
    TrackMouseEvent(&leave);
    TakeLog();
    XUnmapWindow(user, view);
    XTestFakeButtonEvent(user, 1, False, 0);
    XMapWindow(user, view);
    XFlush(user);
    EXPECT_TRUE(becomes(VK_LBUTTON, false));
    HandleMessages();
    // The pointer at 30, 35 is 10, 5 in the window. The leave message has to come before the
    // button message, which tells the window that the mouse had gone when the button came up.
    EXPECT_EQ(TakeLog({"leave", "up"}), (Log{"A leave", "A up 10 5 with 0"}));
}

TEST_F(X11Test, WorksWithTheWindowManager) {
    const HWND owner = Create("Owner", WS_VISIBLE, {0, 0, 50, 50});
    // Created hidden, so that the style and the opacity are set before the server shows the
    // window.
    const HWND window = Create("A", 0, {20, 30, 120, 130}, owner);
    SetWindowLongPtrA(window, GWL_EXSTYLE, WS_EX_LAYERED | WS_EX_TOOLWINDOW);
    SetLayeredWindowAttributes(window, 0, 127, LWA_ALPHA);
    ShowWindow(window, SW_SHOWNORMAL);
    ::Window views[2]{};
    EXPECT_TRUE(RunUntil([&] {
        views[0] = FindView("Owner");
        views[1] = FindView("A");
        return views[0] && views[1];
    }));
    ::Window shownOwner = 0;
    XGetTransientForHint(server_.user, views[1], &shownOwner);
    EXPECT_EQ(shownOwner, views[0]);
    // The property has 32 bits where the program gives 8. The opacity 127 is 0x7F, and 0x7F times
    // 0x01010101 is 0x7F7F7F7F.
    EXPECT_EQ(GetProperty(views[1], "_NET_WM_WINDOW_OPACITY"), 0x7F7F7F7FUL);
    EXPECT_EQ(GetProperty(views[1], "_NET_WM_WINDOW_TYPE"),
              XInternAtom(server_.user, "_NET_WM_WINDOW_TYPE_DIALOG", False));
    // The owner is enabled, so the window is not marked as modal and the property is missing or
    // empty.
    EXPECT_EQ(GetProperty(views[1], "_NET_WM_STATE"), 0UL);

    TakeLog();
    // Changes the place from outside the program. The new bottom is 70 + 90 = 160.
    XMoveResizeWindow(server_.user, views[1], 60, 70, 80, 90);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("size", 1), (Log{"A size 80 90"}));
    RECT place;
    GetWindowRect(window, &place);
    EXPECT_EQ(place.left, 60);
    EXPECT_EQ(place.bottom, 160);

    // Programs that change the theme send messages of their own to all windows.
    XEvent event{};
    event.xclient.type = ClientMessage;
    event.xclient.window = views[0];
    event.xclient.message_type = XInternAtom(server_.user, "_GTK_READ_RCFILES", False);
    event.xclient.format = 8;
    // The owner must ignore this message. If it were taken for a request to close, the owner would
    // be gone at the end of the test.
    XSendEvent(server_.user, views[0], False, 0, &event);
    server_.CloseWindow(views[1]);
    EXPECT_TRUE(RunUntil([&] { return !IsWindow(window); }));
    EXPECT_TRUE(IsWindow(owner));
    // The window is already gone for the program, but the server may remove its side a little
    // later.
    EXPECT_TRUE(RunUntil([&] { return !FindView("A"); }));
}

TEST_F(X11Test, AWindowManagerGivesTheFocusToANewWindow) {
    Display* const user = server_.user;
    const ::Window manager =
        XCreateSimpleWindow(user, DefaultRootWindow(user), 0, 0, 1, 1, 0, 0, 0);
    // By convention, the owner of the selection WM_S0 is the window manager of the first screen.
    // From now on, the program has to leave the first focus of a new window to it.
    XSetSelectionOwner(user, XInternAtom(user, "WM_S0", False), manager, CurrentTime);
    XTestFakeMotionEvent(user, 0, 10, 10, 0);
    // The server must have handled this before the window is created, because requests on
    // different connections have no fixed order.
    XSync(user, False);
    const HWND window = Create("A", WS_VISIBLE, {0, 0, 50, 50});
    // The mouse message shows that the window is on the screen.
    EXPECT_EQ(WaitForLog("mouse", 1).at(0), "A mouse 10 10");
    ::Window focus;
    int revert;
    XGetInputFocus(user, &focus, &revert);
    EXPECT_NE(focus, FindView("A"));

    // After the window has had the focus once, the program may set the focus itself.
    XSetInputFocus(user, FindView("A"), RevertToParent, CurrentTime);
    XFlush(user);
    EXPECT_TRUE(RunUntil([&] { return GetActiveWindow() == window; }));
    XSetInputFocus(user, PointerRoot, RevertToNone, CurrentTime);
    XFlush(user);
    EXPECT_TRUE(RunUntil([] { return !GetActiveWindow(); }));
    SetFocus(window);
    EXPECT_TRUE(WaitForFocus("A"));
}

TEST_F(X11Test, TheMouseFindsAWindowThatWasMovedInItsFrame) {
    Display* const user = server_.user;
    Create("A", WS_VISIBLE, {0, 0, 50, 50});
    EXPECT_TRUE(WaitForFocus("A"));
    const ::Window frame =
        XCreateSimpleWindow(user, DefaultRootWindow(user), 0, 0, 60, 60, 0, 0, 0);
    XReparentWindow(user, FindView("A"), frame, 5, 5);
    XMapWindow(user, frame);
    XFlush(user);
    HandleMessages();
    // The window starts at 100 + 5 = 105 on both axes, so the pointer at 115, 125 is 10, 20 in it.
    // Its place in the frame stays the same, so the server reports no move for the window itself.
    XMoveWindow(user, frame, 100, 100);
    XTestFakeMotionEvent(user, 0, 115, 125, 0);
    XFlush(user);
    EXPECT_EQ(WaitForLog("mouse", 1).at(0), "A mouse 10 20");
}

TEST_F(X11Test, OnlyAThickFrameLetsTheUserChangeTheSize) {
    const HWND window = Create("Fixed", WS_VISIBLE, {0, 0, 50, 50});
    Create("Free", WS_VISIBLE | WS_THICKFRAME, {0, 0, 50, 50});
    // Returns the largest width that the window manager is told to allow, or -1 if there is no
    // limit.
    const auto getLargest = [this](const char* title) {
        XSizeHints hints{};
        long supplied;
        XGetWMNormalHints(server_.user, FindView(title), &hints, &supplied);
        return hints.flags & PMaxSize ? hints.max_width : -1;
    };
    EXPECT_TRUE(RunUntil([&] { return FindView("Fixed") && FindView("Free"); }));
    EXPECT_EQ(getLargest("Fixed"), 50);
    EXPECT_EQ(getLargest("Free"), -1);
    // The limit has to follow when the program itself changes the size.
    MoveWindow(window, 0, 0, 70, 50, TRUE);
    EXPECT_TRUE(RunUntil([&] { return getLargest("Fixed") == 70; }));
}

TEST_F(X11Test, TheWindowManagerChoosesThePositionUnlessTheProgramDoes) {
    const HWND window = CreateWindowExA(0, "Log", "A", WS_VISIBLE, CW_USEDEFAULT, CW_USEDEFAULT, 50,
                                        50, nullptr, nullptr);
    Create("B", WS_VISIBLE, {0, 0, 50, 50}, window);
    // Tells whether the hints name a position chosen by the program. It waits for the window
    // first, as there are no hints to read before that.
    const auto asksForPosition = [this](const char* title) {
        EXPECT_TRUE(RunUntil([&] { return FindView(title); }));
        XSizeHints hints{};
        long supplied;
        XGetWMNormalHints(server_.user, FindView(title), &hints, &supplied);
        return bool(hints.flags & PPosition);
    };
    EXPECT_FALSE(asksForPosition("A"));
    EXPECT_TRUE(asksForPosition("B"));
    XClassHint names{};
    XGetClassHint(server_.user, FindView("B"), &names);
    EXPECT_STREQ(names.res_class, "Spectrel");
    // Xlib allocates both names, and the caller has to free them.
    XFree(names.res_name);
    XFree(names.res_class);

    TakeLog();
    // After this move the window has a known position, so when it is shown again it has to ask for
    // that position, unlike the first time.
    XMoveWindow(server_.user, FindView("A"), 60, 70);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("move", 1), (Log{"A move 60 70"}));
    // The window keeps its position when its size changes, and when it is hidden and shown again.
    SetWindowPos(window, nullptr, 0, 0, 80, 50, SWP_NOMOVE | SWP_NOZORDER);
    ShowWindow(window, SW_HIDE);
    // Waits until the old view is gone. Otherwise the hints below could still be read from it.
    EXPECT_TRUE(RunUntil([&] { return !FindView("A"); }));
    ShowWindow(window, SW_SHOWNORMAL);
    EXPECT_TRUE(asksForPosition("A"));
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({60, 70, 140, 120}); }));
}

TEST_F(X11Test, MouseEntersTheWindowBehindADestroyedOne) {
    Create("A", WS_VISIBLE, {0, 0, 100, 100});
    HWND front = nullptr;
    On("A", WM_LBUTTONDOWN, [&front](HWND, WPARAM, LPARAM) -> LRESULT {
        // "Front" opens under the pointer while the button is held. The server keeps sending the
        // mouse to the window that was pressed, yet the messages have to go to "Front": 31, 36 on
        // the screen is 11, 16 there.
        front = Create("Front", WS_VISIBLE, {20, 20, 60, 60});
        return 0;
    });
    EXPECT_TRUE(WaitForFocus("A"));
    XTestFakeMotionEvent(server_.user, 0, 30, 35, 0);
    XTestFakeButtonEvent(server_.user, 1, True, 0);
    XFlush(server_.user);
    EXPECT_TRUE(WaitForFocus("Front"));
    HandleMessages();
    TakeLog();
    XTestFakeMotionEvent(server_.user, 0, 31, 36, 0);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("mouse", 1), (Log{"Front mouse 11 16"}));
    XTestFakeButtonEvent(server_.user, 1, False, 0);
    XFlush(server_.user);
    EXPECT_EQ(WaitForLog("up", 1), (Log{"Front up 11 16 with 0"}));
    HandleMessages();
    TakeLog();
    // The pointer does not move after this, so the mouse message for "A" has to come from the
    // window in front going away.
    DestroyWindow(front);
    EXPECT_EQ(WaitForLog("mouse", 1), (Log{"A mouse 31 36"}));
}

TEST_F(X11Test, AWindowThatTheServerDestroysIsDestroyedHereToo) {
    const HWND owner = Create("Owner", WS_VISIBLE, {0, 0, 50, 50});
    const HWND dialog = Create("Dialog", WS_VISIBLE, {0, 0, 50, 50}, owner);
    EXPECT_TRUE(RunUntil([&] { return FindView("Dialog"); }));
    // Ends the window without asking the program, which has to destroy its own side too. The owner
    // stays, since destruction passes from an owner to its windows and not back.
    XDestroyWindow(server_.user, FindView("Dialog"));
    XFlush(server_.user);
    EXPECT_TRUE(RunUntil([&] { return !IsWindow(dialog); }));
    EXPECT_TRUE(IsWindow(owner));
}

TEST_F(X11Test, AnyClickClosesAMenu) {
    const HWND owner = Create("Owner", WS_VISIBLE, {0, 0, 50, 50});
    EXPECT_TRUE(RunUntil([&] { return FindView("Owner"); }));
    const HMENU menu = CreatePopupMenu();
    const MENUITEMINFOA item{MIIM_STRING, 0, 0, 0, nullptr, 0, "Item"};
    InsertMenuItemA(menu, 0, &item);

    int unmanaged = 0;
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    // TrackPopupMenu returns only when the menu closes, so the user's part is played by this
    // handler, which runs while the menu waits.
    Platform::SetModalIdleHandler([&] {
        EXPECT_EQ(GetActiveWindow(), owner);
        // Ends the menu after 20 seconds if the clicks do not. The check for WM_QUIT below shows
        // that this was not needed.
        if (std::chrono::steady_clock::now() > end) PostQuitMessage(0);
        unmanaged = std::max(unmanaged, CountUnmanagedViews());
        // No window of this program is at this point.
        XTestFakeMotionEvent(server_.user, 0, 290, 190, 0);
        // Clicks only once the server shows the menu, as an earlier click could not close it.
        if (unmanaged == 0) return;
        XTestFakeButtonEvent(server_.user, 1, True, 0);
        XTestFakeButtonEvent(server_.user, 1, False, 0);
        XFlush(server_.user);
    });
    EXPECT_TRUE(TrackPopupMenu(menu, 20, 20, owner));
    EXPECT_EQ(unmanaged, 1);
    MSG message;
    EXPECT_FALSE(PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_REMOVE));
    // Closing the menu in this way must not choose its item.
    EXPECT_FALSE(PeekMessageA(&message, owner, WM_MENUCOMMAND, WM_MENUCOMMAND, PM_REMOVE));
    DestroyMenu(menu);
}

TEST_F(X11Test, FollowsTheScreenAndItsMonitors) {
    Display* const user = server_.user;
    const ::Window root = DefaultRootWindow(user);
    // Turn off the server's own monitor, which would not allow other sizes of the screen.
    XRRScreenResources* const resources = XRRGetScreenResources(user, root);
    XRRSetCrtcConfig(user, resources, resources->crtcs[0], CurrentTime, 0, 0, None, RR_Rotate_0,
                     nullptr, 0);
    XRRFreeScreenResources(resources);
    // Shrinks the screen and restores it, so that both changes have to be noticed. The window
    // below starts at 210, which is outside a screen of width 200.
    for (const int width : {200, kWidth}) {
        XRRSetScreenSize(user, root, width, kHeight, 50, 50);
        XFlush(user);
        EXPECT_TRUE(RunUntil([&] { return GetSystemMetrics(SM_CXSCREEN) == width; }));
    }
    const HWND window = Create("A", WS_VISIBLE, {210, 0, 260, 50});
    EXPECT_TRUE(WaitForFocus("A"));
    XTestFakeMotionEvent(user, 0, 220, 10, 0);
    XFlush(user);
    EXPECT_EQ(WaitForLog("mouse", 1).at(0), "A mouse 10 10");

    constexpr RECT kMonitors[]{{0, 0, 150, kHeight}, {150, 0, kWidth, 120}};
    for (const auto& [left, top, right, bottom] : kMonitors) {
        XRRMonitorInfo monitor{};
        // Each monitor needs a name of its own. The left edges, "0" and "150", serve for that.
        monitor.name = XInternAtom(user, std::to_string(left).c_str(), False);
        monitor.x = left;
        monitor.y = top;
        monitor.width = right - left;
        monitor.height = bottom - top;
        XRRSetMonitor(user, root, &monitor);
    }
    XFlush(user);
    EXPECT_TRUE(RunUntil([] { return Platform::FindMonitor({150, 0}).bottom == 120; }));
    const HMENU menu = CreatePopupMenu();
    const MENUITEMINFOA item{MIIM_STRING, 0, 0, 0, nullptr, 0, "Item"};
    InsertMenuItemA(menu, 0, &item);
    RECT place{};
    // Records where the menu is, which holds the mouse capture while open, and then types Escape
    // to close it.
    Platform::SetModalIdleHandler([&place] {
        GetWindowRect(GetCapture(), &place);
        Platform::TypeText("\x1B");
    });
    // The point is 10 above the lower edge of the right monitor and 5 from its left edge. The menu
    // has to stay within this monitor, although the left one reaches down to 200.
    EXPECT_TRUE(TrackPopupMenu(menu, 155, 110, window));
    EXPECT_GE(place.left, 150);
    EXPECT_LE(place.bottom, 120);
    DestroyMenu(menu);
}

TEST_F(X11Test, ProgramsShareTheClipboard) {
    Display* const user = server_.user;
    const Atom clipboard = XInternAtom(user, "CLIPBOARD", False);
    const Atom utf8 = XInternAtom(user, "UTF8_STRING", False);
    const ::Window view = XCreateSimpleWindow(user, DefaultRootWindow(user), 0, 0, 1, 1, 0, 0, 0);
    // Drops events of other types, and blocks without a time-out until the right one comes.
    const auto waitFor = [user](int type) {
        XEvent event;
        do {
            XNextEvent(user, &event);
        } while (event.type != type);
        return event;
    };
    // Asks for the clipboard as another program does. This thread blocks until the reply comes and
    // handles no messages meanwhile, so the program has to answer from elsewhere.
    const auto paste = [&] {
        XConvertSelection(user, clipboard, utf8, clipboard, view, CurrentTime);
        EXPECT_EQ(waitFor(SelectionNotify).xselection.property, clipboard);
        XTextProperty copied{};
        XGetTextProperty(user, view, &copied, clipboard);
        const std::string text = reinterpret_cast<const char*>(copied.value);
        XFree(copied.value);
        return text;
    };
    // Stores the text before it sends the notification, since the requestor reads the property as
    // soon as it is notified.
    const auto answer = [&](const std::string& text) {
        const XSelectionRequestEvent request = waitFor(SelectionRequest).xselectionrequest;
        XChangeProperty(user, request.requestor, request.property, utf8, 8, PropModeReplace,
                        reinterpret_cast<const unsigned char*>(text.data()),
                        static_cast<int>(text.size()));
        XEvent event{};
        event.xselection = {SelectionNotify,
                            0,
                            False,
                            user,
                            request.requestor,
                            request.selection,
                            request.target,
                            request.property,
                            request.time};
        XSendEvent(user, request.requestor, False, NoEventMask, &event);
        XFlush(user);
    };
    // Waits for the server to report a new owner. This works only if the program does not own the
    // clipboard yet.
    const auto copy = [&](const char* text) {
        const ::Window before = XGetSelectionOwner(user, clipboard);
        Platform::SetClipboardText(text);
        EXPECT_TRUE(RunUntil([&] { return XGetSelectionOwner(user, clipboard) != before; }));
    };
    copy("\xC3\xA9");
    EXPECT_EQ(paste(), "\xC3\xA9");

    XSetSelectionOwner(user, clipboard, view, CurrentTime);
    XSync(user, False);
    // GetClipboardText blocks this thread, so the answer has to come from another one. It is
    // joined before this thread uses the connection again.
    std::thread other(answer, "other");
    EXPECT_EQ(Platform::GetClipboardText(), "other");
    other.join();
    EXPECT_EQ(Platform::GetClipboardText(), "") << "the other program does not answer";
    // It answers when another text has been copied.
    copy("own");
    // Answers the request that got no reply above and is still in the queue. The late text must
    // not replace "own".
    answer("late");
    EXPECT_EQ(paste(), "own");

    // The other program copies a text and ends.
    XSetSelectionOwner(user, clipboard, view, CurrentTime);
    // The server drops the ownership together with the window, so the clipboard counts as empty,
    // and the earlier "own" does not come back.
    XDestroyWindow(user, view);
    XSync(user, False);
    EXPECT_EQ(Platform::GetClipboardText(), "");
}

TEST_F(X11Test, EndOfAThreadRemovesItsWindowsFromTheScreen) {
    std::thread([&] {
        CreateWindowExA(0, "Button", "A", WS_VISIBLE, 0, 0, 50, 50, nullptr, nullptr);
        EXPECT_TRUE(RunUntil([&] { return FindView("A"); }));
    }).join();
    // No other thread handles messages, so the end of the thread must remove the window. Try
    // several times: the server may answer this test before it removes the window.
    for (int i = 0; i < 10'000 && FindView("A"); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(FindView("A"));
}

TEST_F(X11Test, EndOfTheServerDestroysTheShownWindows) {
    const HWND window = Create("A", WS_VISIBLE, {20, 30, 120, 130});
    // This window is not shown, so it has to outlive the server.
    const HWND hidden = Create("B", 0, {20, 30, 120, 130});
    EXPECT_TRUE(RunUntil([&] { return ShowsPicture({20, 30, 120, 130}); }));
    server_.End();
    EXPECT_TRUE(RunUntil([&] { return !IsWindow(window); }));
    EXPECT_TRUE(IsWindow(hidden));
    EXPECT_EQ(WaitForLog("gone", 1), (Log{"A gone"}));
    EXPECT_FALSE(Platform::ShowOnDisplay());
}

// Does without the fixture, so that no connection exists yet and both threads compete to set it
// up. Each round starts a new server, because only the first use of a server has this race.
TEST(X11, TwoThreadsMayShowTheFirstWindow) {
    const auto show = [] {
        EXPECT_TRUE(Platform::ShowOnDisplay());
        const HWND window =
            CreateWindowExA(0, "Button", "A", WS_VISIBLE, 0, 0, 50, 50, nullptr, nullptr);
        HandleMessages();
        DestroyWindow(window);
    };
    for (int i = 0; i < 5; ++i) {
        const CXServer server;
        std::thread other(show);
        show();
        other.join();
    }
}

TEST(X11, ReportsThatNoServerAnswers) {
    // Returns what is printed while the variable has this value. It is unset afterwards, so the
    // next call names one display only.
    const auto show = [](const char* variable, const char* name) {
        setenv(variable, name, 1);
        testing::internal::CaptureStderr();
        EXPECT_FALSE(Platform::ShowOnDisplay());
        unsetenv(variable);
        return testing::internal::GetCapturedStderr();
    };
    unsetenv("WAYLAND_DISPLAY");
    // An empty name means that there is no display, which fails without a message.
    EXPECT_EQ(show("DISPLAY", ""), "");
    EXPECT_TRUE(show("DISPLAY", ":987").ends_with(" DISPLAY=:987\n"));
    EXPECT_TRUE(show("WAYLAND_DISPLAY", "way-0").ends_with(" WAYLAND_DISPLAY=way-0\n"));
}

TEST(X11, ReportsADisplayWithUnsupportedColours) {
    // The last number is the colour depth of 16 bits. The server runs, but showing windows has to
    // fail with a message.
    const CXServer server("300x200x16");
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Platform::ShowOnDisplay());
    EXPECT_NE(testing::internal::GetCapturedStderr(), "");
}
