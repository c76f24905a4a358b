/*
 * Checks which parts of windows are painted, in which order, and what the screen shows in the end.
 * Windows fill themselves with a colour kept in their user data, so a pixel tells which window is
 * visible there. The tests change windows, let the messages run, and compare the logged paint
 * rectangles, given as position and size in the window's own coordinates, or the pixels. One test
 * makes many pseudo-random changes and compares the screen with the window tree itself.
 */
#include "tests/platform/WindowLog.h"

namespace {

constexpr COLORREF kRed = RGB(255, 0, 0);
constexpr COLORREF kGreen = RGB(0, 255, 0);
constexpr COLORREF kBlue = RGB(0, 0, 255);
constexpr COLORREF kWhite = RGB(255, 255, 255);

class PaintingTest : public CWindowLogTest {
protected:
    /// Sets the colour with which the window fills itself.
    static HWND Colored(HWND window, COLORREF color) {
        SetWindowLongPtrA(window, GWLP_USERDATA, color);
        return window;
    }

    static COLORREF GetColor(HWND window) {
        return static_cast<COLORREF>(GetWindowLongPtrA(window, GWLP_USERDATA));
    }

    /// Returns the window that is visible at a point inside `window`.
    static HWND FindTopmost(HWND window, const POINT& point) {
        // GW_CHILD and GW_HWNDNEXT go from the topmost sibling down, so the first hit wins. Right
        // and bottom edges lie outside a window. Descending only into a child that contains the
        // point also clips grandchildren to their parents.
        for (HWND child = GetWindow(window, GW_CHILD); child;
             child = GetWindow(child, GW_HWNDNEXT)) {
            RECT place;
            GetWindowRect(child, &place);
            const bool isInside = place.left <= point.x && point.x < place.right &&
                                  place.top <= point.y && point.y < place.bottom;
            if (IsWindowVisible(child) && isInside) return FindTopmost(child, point);
        }
        return window;
    }

    const HWND parent_ =
        Colored(Create("P", WS_VISIBLE | WS_CLIPCHILDREN, {0, 0, 100, 100}), kBlue);
};

}  // namespace

TEST_F(PaintingTest, PaintsOnlyInvalidVisibleAreas) {
    const HWND below = Colored(CreateChild("B", {40, 40, 60, 60}, parent_), kGreen);
    const HWND above = Colored(CreateChild("A", {25, 25, 75, 50}, parent_), kRed);
    // "A" now covers the rows 40 to 50 of "B". That leaves the lower half of "B", which is logged
    // as 0 10 20 10.
    SetWindowPos(above, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_EQ(At(10, 10), kBlue);
    EXPECT_EQ(At(45, 45), kRed);
    EXPECT_EQ(At(45, 55), kGreen);
    EXPECT_EQ(TakeLog({"paint"}),
              (Log{"P paint 0 0 100 100", "A paint 0 0 50 25", "B paint 0 10 20 10"}));

    // The first two parts are joined into the box from (1, 1) to (9, 8), logged as 1 1 8 7. The
    // third is empty because its right edge is left of its left edge. The fourth lies wholly under
    // the children, which the parent's WS_CLIPCHILDREN leaves out.
    const RECT parts[]{{1, 1, 3, 3}, {5, 5, 9, 8}, {50, 50, 40, 60}, {45, 45, 55, 58}};
    for (const RECT& part : parts) InvalidateRect(parent_, &part, TRUE);
    InvalidateRect(below, nullptr, TRUE);
    // UpdateWindow paints this one window at once, and the parent's invalid area stays pending
    // until the messages are handled.
    UpdateWindow(below);
    EXPECT_EQ(TakeLog({"paint"}), (Log{"B paint 0 10 20 10"}));
    HandleMessages();
    EXPECT_EQ(TakeLog({"paint"}), (Log{"P paint 1 1 8 7"}));
    UpdateWindow(parent_);
    EXPECT_EQ(TakeLog({"paint"}), Log());
}

TEST_F(PaintingTest, RepaintsUncoveredAreas) {
    const HWND below = Colored(CreateChild("B", {10, 10, 60, 60}, parent_), kGreen);
    const HWND above = Colored(CreateChild("A", {20, 20, 30, 30}, parent_), kRed);
    SetWindowPos(above, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    HandleMessages();
    TakeLog();
    const auto takePaints = [] {
        HandleMessages();
        return TakeLog({"paint"});
    };
    // "A" moves from x = 20 to x = 25, which uncovers the columns 20 to 25. In "B", which starts
    // at (10, 10), that is 10 10 5 10.
    MoveWindow(above, 25, 20, 10, 10, TRUE);
    EXPECT_EQ(takePaints(), (Log{"A paint 0 0 10 10", "B paint 10 10 5 10"}));
    MoveWindow(above, 55, 20, 10, 10, TRUE);
    EXPECT_EQ(takePaints(), (Log{"A paint 0 0 10 10", "B paint 15 10 10 10"}));
    // "A" covers the columns 55 to 65 here, but "B" ends at 60. So "B" and the parent each repaint
    // a strip 5 pixels wide.
    ShowWindow(above, SW_HIDE);
    EXPECT_EQ(takePaints(), (Log{"P paint 60 20 5 10", "B paint 45 10 5 10"}));
    ShowWindow(above, SW_SHOWNORMAL);
    // Below "B", only the right half of "A" is still visible, so its paint starts at x = 5.
    SetWindowPos(above, HWND_BOTTOM, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_EQ(takePaints(), (Log{"B paint 45 10 5 10", "A paint 5 0 5 10"}));
    DestroyWindow(below);
    EXPECT_EQ(takePaints(), (Log{"P paint 10 10 50 50", "A paint 0 0 5 10"}));
    EXPECT_EQ(At(57, 25), kRed);
    EXPECT_EQ(At(20, 20), kBlue);

    // A top-level window keeps its picture when it is moved or covered.
    MoveWindow(parent_, 50, 50, 100, 100, TRUE);
    const HWND cover = Colored(Create("C", WS_VISIBLE, {0, 0, 200, 200}), kWhite);
    // The parent has moved by 50 in both directions, so (107, 75) is the pixel that was at (57,
    // 25) before.
    EXPECT_EQ(At(107, 75), kWhite);
    DestroyWindow(cover);
    TakeLog();
    EXPECT_EQ(At(107, 75), kRed);
    EXPECT_EQ(TakeLog({"paint"}), Log());
}

TEST_F(PaintingTest, PaintsChildrenAgainWhereTheParentPaintsOverThem) {
    const HWND middle = CreateChild("M", {10, 10, 90, 90}, parent_);
    const HWND inner = Colored(CreateChild("I", {10, 10, 20, 20}, middle), kGreen);
    const HWND far = Colored(CreateChild("F", {50, 50, 60, 60}, middle), kRed);
    HandleMessages();
    TakeLog();
    // "M" starts at (10, 10), and "I" at (10, 10) within it. The invalid 15 by 15 pixels of "M"
    // therefore reach 5 by 5 pixels into "I", which has to be painted after its parent.
    const RECT part{0, 0, 15, 15};
    InvalidateRect(middle, &part, TRUE);
    EXPECT_EQ(At(20, 20), kGreen);
    EXPECT_EQ(TakeLog({"paint"}), (Log{"M paint 0 0 15 15", "I paint 0 0 5 5"}));

    // The children look the same in another parent.
    const HWND second = Colored(Create("S", WS_VISIBLE, {100, 100, 200, 200}), kWhite);
    // SetParent returns the former parent. Moving a window into its own descendant would make a
    // loop in the tree, so that is refused and changes nothing.
    EXPECT_EQ(SetParent(middle, second), parent_);
    EXPECT_EQ(SetParent(middle, far), nullptr);
    EXPECT_EQ(GetParent(inner), middle);
    EXPECT_EQ(At(20, 20), kBlue);
    EXPECT_EQ(At(120, 120), kGreen);
    EXPECT_EQ(At(160, 160), kRed);
}

TEST_F(PaintingTest, ShowsTheTopmostWindowAfterAnyChange) {
    std::vector<HWND> windows{parent_};
    unsigned state = 1;
    const auto pick = [&state](int count) {
        // A fixed start value lets a failure be repeated. The higher bits are used because the low
        // bits of such a generator repeat after a few steps.
        state = state * 1103515245 + 12345;
        return static_cast<int>((state >> 16) % count);
    };
    for (int i = 1; i < 9; ++i) {
        const HWND parent = windows[pick(i)];
        const DWORD style = WS_CHILD | WS_VISIBLE | (pick(2) ? WS_CLIPCHILDREN : 0);
        const HWND window = Create("W", style, {pick(30), pick(30), 60, 60}, parent);
        // Each of the eight windows gets its own colour, from (0, 20, 235) to (0, 160, 95). None
        // equals the parent's blue, so a wrong pixel cannot pass by chance.
        windows.push_back(Colored(window, RGB(0, 20 * i, 255 - 20 * i)));
    }
    for (int step = 0; step < 300 && !HasFailure(); ++step) {
        // `window` is never the root, while `other` may be the root, `window` itself or one of its
        // descendants. Calls that are refused are fine, since the picture is compared with
        // whatever tree results.
        const HWND window = windows[1 + pick(8)];
        const HWND other = windows[pick(9)];
        switch (pick(5)) {
            case 0:
                MoveWindow(window, pick(60) - 20, pick(60) - 20, pick(70), pick(70), TRUE);
                break;
            case 1:
                ShowWindow(window, pick(4) ? SW_SHOWNORMAL : SW_HIDE);
                break;
            case 2:
                SetWindowPos(window, pick(2) ? HWND_TOP : other, 0, 0, 0, 0,
                             SWP_NOMOVE | SWP_NOSIZE);
                break;
            case 3:
                SetParent(window, other);
                break;
            default:
                InvalidateRect(window, nullptr, TRUE);
        }
        // Only about one step in three is checked, so several changes often pile up before
        // anything is painted.
        if (pick(3)) continue;
        HandleMessages();
        const CCanvas screen(100, 100);
        Platform::DrawScreen(screen.GetDC());
        // Every seventh pixel is enough. As 7 and 100 share no factor, the tested columns shift
        // from row to row.
        for (int i = 0; i < 10'000 && !HasFailure(); i += 7) {
            const POINT point{i % 100, i / 100};
            const HWND shown = FindTopmost(parent_, point);
            EXPECT_EQ(GetPixel(screen.GetDC(), point.x, point.y), GetColor(shown))
                << "step " << step << " at " << point.x << ", " << point.y;
        }
    }
}

TEST_F(PaintingTest, ErasesWithTheBrushOfTheClassAndDrawsFrames) {
    const WNDCLASSA description{0, DefWindowProcA, nullptr, GetSysColorBrush(COLOR_WINDOW),
                                "Plain"};
    RegisterClassA(&description);
    const HWND window = CreateWindowExA(WS_EX_CLIENTEDGE, "Plain", "", WS_CHILD | WS_VISIBLE, 10,
                                        10, 20, 20, parent_, nullptr);
    EXPECT_EQ(At(12, 12), kWhite);
    const COLORREF frame = At(10, 10);
    EXPECT_NE(frame, kBlue);
    EXPECT_NE(frame, kWhite);
    // Children that reach beyond the client area do not cover the frame.
    SetWindowLongPtrA(window, GWL_STYLE, WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN);
    const HWND child = CreateChild("C", {-9, -9, 40, 40}, window);
    // Hiding and showing the window forces the frame to be drawn again while the oversized child
    // exists.
    ShowWindow(window, SW_HIDE);
    EXPECT_EQ(At(10, 10), kBlue);
    ShowWindow(window, SW_SHOWNORMAL);
    EXPECT_EQ(At(10, 10), frame);
    DestroyWindow(child);

    // WM_PRINT draws the same into any context.
    const CCanvas canvas(40, 40);
    const WPARAM dc = reinterpret_cast<WPARAM>(canvas.GetDC());
    // The window's 20 by 20 pixels now fill 5 to 24 on the canvas. The tested points are a corner
    // of the frame, the last client pixel at 17, and the pixels just outside at 4 and 25, which
    // must stay untouched.
    OffsetViewportOrgEx(canvas.GetDC(), 5, 5);
    SendMessageA(window, WM_PRINT, dc, PRF_NONCLIENT | PRF_CLIENT | PRF_ERASEBKGND);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 0, 19), frame);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 17, 17), kWhite);
    EXPECT_EQ(canvas.At(4, 5), 0u);
    EXPECT_EQ(canvas.At(25, 24), 0u);
    ShowWindow(window, SW_HIDE);
    canvas.Fill(kRed);
    // With PRF_CHECKVISIBLE a hidden window draws nothing, so the red stays.
    SendMessageA(window, WM_PRINT, dc, PRF_CHECKVISIBLE | PRF_NONCLIENT | PRF_ERASEBKGND);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 17, 17), kRed);

    // A class cannot be unregistered while one of its windows exists.
    DestroyWindow(window);
    UnregisterClassA("Plain", nullptr);
}

TEST_F(PaintingTest, ClipsContextsToTheWindow) {
    const HWND child = Colored(CreateChild("A", {90, 90, 120, 120}, parent_), kRed);
    HandleMessages();
    const HDC dc = GetDC(child);
    EXPECT_EQ(WindowFromDC(dc), child);
    const RECT everything{-500, -500, 500, 500};
    // RestoreDC has to bring back the clipping that GetDC set up. With the 1 by 1 clip still
    // active (99, 99) would stay red, and with no clip at all the fill would spill over the parent
    // at (89, 99).
    const int level = SaveDC(dc);
    IntersectClipRect(dc, 0, 0, 1, 1);
    OffsetViewportOrgEx(dc, 3, 3);
    RestoreDC(dc, level);
    FillRect(dc, &everything, GetSysColorBrush(COLOR_WINDOW));
    BITMAP picture;
    GetObject(GetCurrentObject(dc, OBJ_BITMAP), &picture);
    EXPECT_EQ(picture.bmBits, nullptr);
    ReleaseDC(child, dc);
    EXPECT_EQ(At(99, 99), kWhite);
    EXPECT_EQ(At(89, 99), kBlue);

    const HRGN region = CreateRectRgn(0, 0, 0, 0);
    InvalidateRect(child, nullptr, TRUE);
    GetUpdateRgn(child, region, FALSE);
    RECT box;
    GetRgnBox(region, &box);
    // The child is 30 pixels wide, but only 10 of them lie inside the parent.
    EXPECT_EQ(box.right, 10);
    DeleteObject(region);
    ShowWindow(parent_, SW_HIDE);
    EXPECT_EQ(IsWindowVisible(child), FALSE);
    // A child of a hidden parent is not visible either, so its context has an empty clip area.
    const HDC hidden = GetDC(child);
    GetClipBox(hidden, &box);
    EXPECT_EQ(box.right, 0);
    ReleaseDC(child, hidden);
}

TEST_F(PaintingTest, BlendsLayeredWindowsWithThoseBelow) {
    const HWND window = Colored(Create("A", WS_VISIBLE, {0, 0, 50, 50}), kRed);
    EXPECT_FALSE(SetLayeredWindowAttributes(window, 0, 127, LWA_ALPHA));
    SetWindowLongPtrA(window, GWL_EXSTYLE, WS_EX_LAYERED);
    EXPECT_TRUE(SetLayeredWindowAttributes(window, 0, 127, LWA_ALPHA));
    // Opacity 127 of 255 keeps 127 of the red and lets 128 of the parent's blue through.
    EXPECT_EQ(At(10, 10), RGB(127, 0, 128));
    SetWindowLongPtrA(window, GWL_EXSTYLE, 0);
    EXPECT_EQ(At(10, 10), kRed);
}

TEST_F(PaintingTest, SurvivesWindowsTooLargeForAPicture) {
    const HWND window = Create("A", WS_VISIBLE, {0, 0, 40000, 40000});
    HandleMessages();
    // Width and height are limited to 32767, the largest signed 16-bit number.
    EXPECT_EQ(TakeLog({"size 3"}), (Log{"A size 32767 32767"}));
    MoveWindow(window, 0, 0, 40000, 10, TRUE);
    Colored(window, kRed);
    // x = 150 lies beyond the parent's 100 pixels, so the red can only come from this window.
    EXPECT_EQ(At(150, 5), kRed);
}
