/*
 * Checks the life of windows: creation, destruction, order, place, class and text. Most tests
 * build a small tree of logging windows, clear the log with TakeLog, do one thing and compare the
 * messages it caused, so their order is part of what is checked. Object counts taken before and
 * after show that nothing is leaked. The last test replaces the fixed expectations by
 * pseudo-random actions inside the message handlers.
 */
#include "platform/windowing/WindowPlace.h"
#include "tests/platform/WindowLog.h"

using WindowTest = CWindowLogTest;

namespace {

constexpr RECT kPlace{10, 20, 110, 90};

}  // namespace

TEST_F(WindowTest, GetsItsSizeAndPositionBeforeItPaints) {
    const HWND window = Create("A", WS_VISIBLE, kPlace);
    EXPECT_TRUE(IsWindowVisible(window));
    HandleMessages();
    EXPECT_EQ(TakeLog(), (Log{"A create 10 20 100 70", "A size 100 70", "A move 10 20", "A focus",
                              "A paint 0 0 100 70"}));

    // Without WS_VISIBLE the child logs neither focus nor paint, but size and position are
    // reported even though the size is 0 by 0.
    const HWND child = Create("B", WS_CHILD, {5, 6, 5, 6}, window);
    HandleMessages();
    EXPECT_EQ(TakeLog(), (Log{"B create 5 6 0 0", "B size 0 0", "B move 5 6"}));
    EXPECT_EQ(GetParent(child), window);
    const HWND unsized = CreateWindowExA(0, "Log", "C", WS_CHILD, 0, 0, CW_USEDEFAULT,
                                         CW_USEDEFAULT, window, nullptr);
    EXPECT_EQ(TakeLog({"size"}), (Log{"C size 0 0"}));
    // A new child goes below its older siblings.
    EXPECT_EQ(GetWindow(child, GW_HWNDNEXT), unsized);
}

TEST_F(WindowTest, CanPreventItsCreation) {
    const Platform::CObjectCounts before = Platform::CountObjects();
    // A result of -1 refuses the window, which still gets its destroy messages but no size, move
    // or focus.
    On("A", WM_CREATE, [](HWND, WPARAM, LPARAM) { return -1; });
    EXPECT_EQ(Create("A", WS_VISIBLE, kPlace), nullptr);
    EXPECT_EQ(TakeLog(), (Log{"A create 10 20 100 70", "A destroy", "A gone"}));

    // The handler returns 0 here, which means success, so the creation must notice by itself that
    // the window has gone.
    On("B", WM_CREATE, [](HWND window, WPARAM, LPARAM) { return DestroyWindow(window) - TRUE; });
    EXPECT_EQ(Create("B", WS_VISIBLE, kPlace), nullptr);
    EXPECT_EQ(Platform::CountObjects(), before);

    // A child needs a parent, and a window needs a registered class.
    EXPECT_EQ(Create("C", WS_CHILD, kPlace), nullptr);
    EXPECT_EQ(CreateWindowExA(0, "No class", "", 0, 0, 0, 1, 1, nullptr, nullptr), nullptr);
}

TEST_F(WindowTest, DestroysItsChildrenAndOwnedWindows) {
    const HWND window = Create("A", WS_VISIBLE, kPlace);
    const HWND child = CreateChild("B", {0, 0, 9, 9}, window);
    CreateChild("C", {0, 0, 9, 9}, child);
    // Created with a child as its parent, but owned by the top-level window.
    const HWND owned = Create("D", 0, kPlace, child);
    EXPECT_EQ(GetWindow(owned, GW_OWNER), window);
    EXPECT_EQ(GetParent(owned), nullptr);
    SetFocus(child);
    // Stays in the queue until its window has gone, and must then be dropped: the log is empty
    // after HandleMessages below.
    PostMessageA(child, WM_APP, 1, 0);
    On("B", WM_KILLFOCUS, [=](HWND, WPARAM, LPARAM) {
        EXPECT_TRUE(IsWindow(child));
        return 0;
    });
    On("B", WM_DESTROY, [=](HWND, WPARAM, LPARAM) {
        // Both windows are already being destroyed, so a second attempt is refused instead of
        // starting over.
        EXPECT_FALSE(DestroyWindow(child));
        EXPECT_FALSE(DestroyWindow(window));
        return 0;
    });
    TakeLog();

    EXPECT_TRUE(DestroyWindow(window));
    // Focus is lost first, while the windows still exist. Owned windows then go completely, before
    // their owner starts. In the tree, "destroy" runs from parent to child and "gone" from child
    // to parent.
    EXPECT_EQ(TakeLog(), (Log{"B unfocus", "D destroy", "D gone", "A destroy", "B destroy",
                              "C destroy", "C gone", "B gone", "A gone"}));
    HandleMessages();
    EXPECT_EQ(TakeLog(), Log());
    for (const HWND gone : {window, child, owned}) EXPECT_FALSE(IsWindow(gone));
    EXPECT_FALSE(PostMessageA(window, WM_APP, 0, 0));
    EXPECT_EQ(SendMessageA(window, WM_NCHITTEST, 0, 0), 0);
}

TEST_F(WindowTest, CanDestroyItsParentInItsOwnDestroy) {
    const HWND window = Create("A", WS_VISIBLE, kPlace);
    const HWND child = CreateChild("B", {0, 0, 9, 9}, window);
    // The outer destruction of B is under way when A takes its children down, so B must not get a
    // second "destroy", and its "gone" comes last, when the outer call finishes.
    On("B", WM_DESTROY, [=](HWND, WPARAM, LPARAM) { return DestroyWindow(window) - TRUE; });
    TakeLog();
    DestroyWindow(child);
    EXPECT_EQ(TakeLog({"destroy", "gone"}), (Log{"B destroy", "A destroy", "A gone", "B gone"}));
}

TEST_F(WindowTest, ProceduresCanCallThePreviousOnes) {
    // Static because the layers are plain function pointers and cannot capture anything.
    static WNDPROC below[2];
    static Log calls;
    constexpr WNDPROC kLayers[]{
        [](HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
            if (message == WM_APP) calls.push_back("adapter");
            return CallWindowProcA(below[0], window, message, wParam, lParam);
        },
        [](HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
            if (message == WM_APP) calls.push_back("widget");
            return CallWindowProcA(below[1], window, message, wParam, lParam);
        }};
    calls.clear();
    const HWND window = Create("A", 0, kPlace);
    const std::intptr_t own = GetWindowLongPtrA(window, GWLP_WNDPROC);
    for (int i = 0; i < 2; ++i) {
        // Each call returns the procedure it replaces, so below[0] is the window's own and
        // below[1] the adapter. A message thus passes the widget, the adapter and then the
        // fixture's procedure.
        below[i] = reinterpret_cast<WNDPROC>(
            SetWindowLongPtrA(window, GWLP_WNDPROC, reinterpret_cast<std::intptr_t>(kLayers[i])));
    }
    TakeLog();
    SendMessageA(window, WM_APP, 7, 0);
    EXPECT_EQ(calls, (Log{"widget", "adapter"}));
    EXPECT_EQ(TakeLog(), (Log{"A app 7"}));
    // Undone in reverse: restoring below[0] first and below[1] last would leave the adapter
    // installed.
    for (const int layer : {1, 0}) {
        SetWindowLongPtrA(window, GWLP_WNDPROC, reinterpret_cast<std::intptr_t>(below[layer]));
    }
    EXPECT_EQ(GetWindowLongPtrA(window, GWLP_WNDPROC), own);

    int value = 0;
    EXPECT_EQ(GetPropA(window, "key"), nullptr);
    SetPropA(window, "key", &value);
    EXPECT_EQ(GetPropA(window, "key"), &value);
    EXPECT_EQ(RemovePropA(window, "key"), &value);
    EXPECT_EQ(RemovePropA(window, "key"), nullptr);
}

TEST_F(WindowTest, IsOrderedAmongItsSiblings) {
    const HWND parent = Create("P", WS_VISIBLE, kPlace);
    const HWND a = CreateChild("A", {}, parent);
    const HWND b = CreateChild("B", {}, parent);
    const HWND c = CreateChild("C", {}, parent);
    // Lists the children from the top down.
    const auto order = [parent] {
        std::string names;
        for (HWND w = GetWindow(parent, GW_CHILD); w; w = GetWindow(w, GW_HWNDNEXT)) {
            names += GetName(w);
        }
        return names;
    };
    const auto place = [](HWND window, HWND insertAfter) {
        SetWindowPos(window, insertAfter, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    };
    EXPECT_EQ(order(), "ABC");
    place(c, HWND_TOP);
    EXPECT_EQ(order(), "CAB");
    // The window goes directly below the given one, so CAB becomes ABC.
    place(c, b);
    EXPECT_EQ(order(), "ABC");
    place(c, a);
    EXPECT_EQ(order(), "ACB");
    // Neither the window itself nor its parent is a sibling to insert after, so the order stays.
    for (const HWND other : {c, parent}) place(c, other);
    EXPECT_EQ(order(), "ACB");
    place(a, HWND_BOTTOM);
    EXPECT_EQ(order(), "CBA");
    EXPECT_EQ(GetWindow(b, GW_HWNDFIRST), c);
    EXPECT_EQ(GetWindow(b, GW_HWNDLAST), a);
    EXPECT_EQ(GetWindow(b, GW_HWNDPREV), c);
    EXPECT_EQ(GetWindow(a, GW_HWNDNEXT), nullptr);

    // Owned windows stay above their owners, topmost ones above all.
    const HWND owned = Create("O", 0, kPlace, parent);
    const HWND other = Create("X", 0, kPlace);
    place(owned, HWND_TOPMOST);
    // HWND_TOP reaches only the top of the windows that are not topmost, so this one ends right
    // below the owned window.
    place(other, HWND_TOP);
    EXPECT_EQ(GetWindow(owned, GW_HWNDNEXT), other);
    place(other, HWND_BOTTOM);
    place(parent, HWND_TOP);
    EXPECT_EQ(GetWindow(parent, GW_HWNDPREV), owned);
}

TEST_F(WindowTest, ReportsItsPlace) {
    const HWND parent = Create("P", 0, kPlace);
    const HWND child =
        CreateWindowExA(WS_EX_CLIENTEDGE, "Log", "A", WS_CHILD, 5, 6, 30, 40, parent, nullptr);
    RECT rectangle;
    GetWindowRect(child, &rectangle);
    // The parent has no frame, so the child starts at 10 + 5 = 15 and ends at 20 + 6 + 40 = 66.
    EXPECT_EQ(rectangle.left, 15);
    EXPECT_EQ(rectangle.bottom, 66);
    GetClientRect(child, &rectangle);
    // The edge takes 2 pixels on each side: 30 - 4 = 26, and adjusting adds them again.
    EXPECT_EQ(rectangle.right, 26);
    AdjustWindowRectEx(&rectangle, WS_CHILD, WS_EX_CLIENTEDGE);
    EXPECT_EQ(rectangle.right - rectangle.left, 30);
    POINT point{1, 1};
    ClientToScreen(child, &point);
    // Made up of the window's left 15, the edge 2 and the point's 1.
    EXPECT_EQ(point.x, 18);
    ScreenToClient(child, &point);
    EXPECT_EQ(point.y, 1);

    TakeLog();
    MoveWindow(child, 5, 6, 30, 40, TRUE);
    // Moving a window to where it already is sends no messages.
    EXPECT_EQ(TakeLog(), Log());
    MoveWindow(child, -5, 7, 2147483647, 10, TRUE);
    // The position is that of the client area: -5 + 2 and 7 + 2. The width is limited to 32767
    // before the edge is taken off, and the height is 10 - 4.
    EXPECT_EQ(TakeLog(), (Log{"A move -3 9", "A size 32763 6"}));
    MoveWindow(child, 0, 0, -4, 3, TRUE);
    // Neither a negative width nor a height smaller than the edge may give a negative client size.
    EXPECT_EQ(TakeLog({"size"}), (Log{"A size 0 0"}));
}

TEST_F(WindowTest, StaysOnTheMonitorWhenResized) {
    struct CCase {
        RECT place;
        SIZE size;
        POINT expected;
    };
    // A window moves back only as far as its new size requires. In the second case 100 + 120
    // passes the monitor's right side at 200, so it starts at 80. A window that already reached
    // further may keep its old far edge: the fourth ended at 220, and 220 - 60 = 160.
    for (const auto& [place, size, expected] :
         {CCase{{20, 30, 70, 80}, {90, 90}, {20, 30}},
          CCase{{100, 30, 150, 80}, {120, 60}, {80, 30}},
          CCase{{20, 130, 70, 180}, {50, 300}, {20, 40}},
          // These windows are already partly outside the monitor.
          CCase{{170, -30, 220, 20}, {60, 60}, {160, -30}},
          CCase{{170, 180, 220, 230}, {50, 40}, {170, 180}}}) {
        const POINT start = Platform::PlaceResized(place, size);
        EXPECT_EQ(start.x, expected.x);
        EXPECT_EQ(start.y, expected.y);
    }
}

TEST_F(WindowTest, KeepsItsClassAndItsText) {
    WNDCLASSA description{0, DefWindowProcA, nullptr, nullptr, "Log"};
    // The fixture has already registered this name.
    EXPECT_FALSE(RegisterClassA(&description));
    // Only its address matters, as a module handle distinct from null: the class can be removed
    // with this handle alone.
    int module;
    description.lpszClassName = "Plain";
    description.hInstance = &module;
    EXPECT_TRUE(RegisterClassA(&description));
    const HWND window = CreateWindowExA(0, "Plain", nullptr, 0, 0, 0, 1, 1, nullptr, nullptr);
    // Refused while a window of the class exists.
    EXPECT_FALSE(UnregisterClassA("Plain", &module));

    EXPECT_EQ(GetWindowTextLengthA(window), 0);
    SetWindowTextA(window, "Title");
    char text[4];
    // Four bytes hold three characters and the terminator, and the result counts only the
    // characters.
    EXPECT_EQ(GetWindowTextA(window, text, sizeof text), 3);
    EXPECT_STREQ(text, "Tit");
    EXPECT_EQ(SendMessageA(window, 0x8001, 1, 2), 0);

    // By default this message destroys the window, which frees the class for removal below.
    SendMessageA(window, WM_CLOSE, 0, 0);
    EXPECT_FALSE(IsWindow(window));
    EXPECT_FALSE(UnregisterClassA("Plain", nullptr));
    EXPECT_TRUE(UnregisterClassA("Plain", &module));
}

TEST_F(WindowTest, HandlersMayDoAnythingToAnyWindow) {
    // Shared with the window procedure, which cannot capture locals.
    static std::vector<HWND> windows;
    static unsigned state;
    static int depth;
    // Returns a number from 0 to count - 1. It depends only on the state, so a seed starts the
    // same sequence each time, and the unsigned arithmetic may wrap.
    static constexpr auto kPick = [](int count) {
        state = state * 1103515245 + 12345;
        return static_cast<int>((state >> 16) % count);
    };
    constexpr WNDPROC kProcedure = [](HWND window, UINT message, WPARAM wParam,
                                      LPARAM lParam) -> LRESULT {
        // About one message in three triggers an action. Actions send further messages that arrive
        // here again, so at most six may be nested.
        if (depth > 5 || kPick(3)) return DefWindowProcA(window, message, wParam, lParam);
        ++depth;
        // Either may be null or a window destroyed long ago, which the calls below have to bear.
        const HWND one = windows[kPick(8)];
        const HWND other = windows[kPick(8)];
        switch (kPick(9)) {
            case 0:
                DestroyWindow(one);
                break;
            case 1:
                SetFocus(one);
                break;
            case 2:
                SetCapture(one);
                break;
            case 3:
                ShowWindow(one, kPick(2));
                break;
            case 4:
                EnableWindow(one, kPick(3));
                break;
            case 5:
                SetParent(one, other);
                break;
            case 6:
                MoveWindow(one, kPick(50), kPick(50), kPick(100), kPick(100), TRUE);
                break;
            case 7:
                HandleMessages();
                // Delivers queued input in the middle of another message.
                break;
            default:
                SetWindowPos(one, other, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
        }
        --depth;
        // Runs even if the action has just destroyed this window.
        return DefWindowProcA(window, message, wParam, lParam);
    };
    const WNDCLASSA description{0, kProcedure, nullptr, nullptr, "Wild"};
    RegisterClassA(&description);
    const Platform::CObjectCounts before = Platform::CountObjects();
    for (unsigned seed = 1; seed < 40; ++seed) {
        state = seed;
        windows.assign(8, nullptr);
        for (int i = 0; i < 300; ++i) {
            HWND& window = windows[kPick(8)];
            const HWND parent = windows[kPick(8)];
            // A child is asked for only when there is a parent handle; otherwise that handle, if
            // any, names an owner.
            const DWORD style = WS_VISIBLE | (parent && kPick(3) ? WS_CHILD : 0);
            if (!IsWindow(window)) {
                // The slot keeps its old handle until the call returns, so handlers running during
                // the creation cannot pick the new window from it.
                window = CreateWindowExA(0, "Wild", "", style, kPick(50), kPick(50), 100, 100,
                                         parent, nullptr);
            }
            Platform::MovePointer(kPick(150), kPick(150));
            kPick(2) ? Platform::PressButton(MK_LBUTTON) : Platform::ReleaseButton(MK_LBUTTON);
            Platform::PressKey('A');
            // Skipped half of the time, so that input piles up and may outlive the window it was
            // meant for.
            if (kPick(2)) HandleMessages();
        }
        // Handlers never create windows, so none are left after this. Many handles here are
        // already stale.
        for (const HWND window : windows) DestroyWindow(window);
    }
    // The last round may have left the button pressed, which would carry over into later tests.
    Platform::ReleaseButton(MK_LBUTTON);
    EXPECT_EQ(Platform::CountObjects(), before);
    EXPECT_TRUE(UnregisterClassA("Wild", nullptr));
}
