#include "platform/controls/ScrollBars.h"
#include "tests/platform/ControlsTest.h"

namespace {

/// A pane "S" of 100 x 100 pixels, which scrolls its content "C" when a scroll bar requests it.
class ScrollBarsTest : public CControlsTest {
protected:
    ScrollBarsTest() {
        On("S", WM_VSCROLL, [this](HWND, WPARAM wParam, LPARAM) {
            SCROLLINFO info = Get(SB_VERT);
            const int before = info.nPos;
            switch (LOWORD(wParam)) {
                case SB_PAGEUP:
                    info.nPos -= info.nPage;
                    break;
                case SB_PAGEDOWN:
                    info.nPos += info.nPage;
                    break;
                case SB_THUMBTRACK:
                    info.nPos = info.nTrackPos;
                    break;
                default:
                    return 0;
            }
            info.fMask = SIF_POS;
            ScrollWindow(pane_, 0, before - SetScrollInfo(pane_, SB_VERT, &info, TRUE));
            return 0;
        });
        On("S", WM_SIZE, [this](HWND, WPARAM, LPARAM size) {
            SetPage(SB_VERT, HIWORD(size));
            SetPage(SB_HORZ, LOWORD(size));
            return 0;
        });
    }

    SCROLLINFO Get(int bar) const {
        SCROLLINFO info{SIF_ALL, 0, 0, 0, 0, 0};
        EXPECT_TRUE(GetScrollInfo(pane_, bar, &info));
        return info;
    }
    void SetPage(int bar, UINT page) const {
        const SCROLLINFO info{SIF_PAGE, 0, 0, page, 0, 0};
        SetScrollInfo(pane_, bar, &info, TRUE);
    }
    void SetRange(int bar, int max) const {
        RECT client;
        GetClientRect(pane_, &client);
        const UINT page = bar == SB_VERT ? client.bottom : client.right;
        const SCROLLINFO info{SIF_RANGE | SIF_PAGE, 0, max, page, 0, 0};
        SetScrollInfo(pane_, bar, &info, TRUE);
    }
    /// Returns the size of the client area and the bars that are shown: "86 100 V".
    std::string Show() const {
        RECT client;
        GetClientRect(pane_, &client);
        const std::intptr_t style = GetWindowLongPtrA(pane_, GWL_STYLE);
        return std::to_string(client.right) + ' ' + std::to_string(client.bottom) +
               (style & WS_HSCROLL ? " H" : "") + (style & WS_VSCROLL ? " V" : "");
    }
    LONG GetContentTop() const {
        RECT place{};
        GetWindowRect(content_, &place);
        return place.top;
    }

    const HWND pane_ = CreateChild("S", {0, 0, 100, 100}, parent_);
    const HWND content_ = CreateChild("C", {0, 0, 300, 400}, pane_);
};

}  // namespace

TEST_F(ScrollBarsTest, AreShownOnlyWhileNeeded) {
    EXPECT_EQ(Show(), "100 100");
    SetRange(SB_VERT, 400);
    EXPECT_EQ(Show(), "86 100 V");
    SetRange(SB_HORZ, 80);
    EXPECT_EQ(Show(), "86 100 V");
    SetRange(SB_HORZ, 100);
    EXPECT_EQ(Show(), "86 86 H V");
    // `GetWindow` does not find the bars.
    EXPECT_EQ(GetWindow(pane_, GW_CHILD), content_);
    EXPECT_EQ(GetWindow(content_, GW_HWNDNEXT), nullptr);
    EXPECT_EQ(GetWindow(content_, GW_HWNDPREV), nullptr);
    // Each bar takes up space, which can make the other one necessary. But if everything fits
    // without bars, both must disappear.
    SetRange(SB_VERT, 100);
    EXPECT_EQ(Show(), "100 100");
    SetRange(SB_VERT, 150);
    MoveWindow(pane_, 0, 0, 120, 150, TRUE);
    EXPECT_EQ(Show(), "120 150");
}

TEST_F(ScrollBarsTest, PositionStaysInTheRange) {
    SetRange(SB_VERT, 400);
    SCROLLINFO info{SIF_POS, 0, 0, 0, 1000, 0};
    EXPECT_EQ(SetScrollInfo(pane_, SB_VERT, &info, TRUE), 300);
    SetPage(SB_VERT, 150);
    EXPECT_EQ(Get(SB_VERT).nPos, 250);
    info.nPos = -5;
    EXPECT_EQ(SetScrollInfo(pane_, SB_VERT, &info, TRUE), 0);
}

TEST_F(ScrollBarsTest, AClickScrollsByOnePageAndHoldingRepeats) {
    SetRange(SB_VERT, 1'000'000);
    MoveTo(93, 90);
    Platform::PressButton(MK_LBUTTON);
    for (const auto& [milliseconds, pages] : {std::pair(0, 1), {350, 1}, {50, 2}, {150, 3}}) {
        Step(milliseconds);
        EXPECT_EQ(Get(SB_VERT).nPos, pages * 100);
    }
    Platform::ReleaseButton(MK_LBUTTON);
    Step(1000);
    EXPECT_EQ(Get(SB_VERT).nPos, 300);
    // A click on the thumb does not move it, even if the pointer moves across the bar meanwhile.
    Click(93, 10);
    MoveTo(93, 10);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(95, 10);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_EQ(Get(SB_VERT).nPos, 300);
}

TEST_F(ScrollBarsTest, TheMouseScrolls) {
    SetRange(SB_VERT, 400);
    // The thumb is a quarter of the bar. A click below it scrolls by a page.
    Click(93, 90);
    EXPECT_EQ(Get(SB_VERT).nPos, 100);
    EXPECT_EQ(GetContentTop(), -100);
    MoveTo(93, 30);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(150, 55);
    EXPECT_EQ(Get(SB_VERT).nPos, 200);
    MoveTo(93, 500);
    EXPECT_EQ(GetContentTop(), -300);
    Platform::ReleaseButton(MK_LBUTTON);
    MoveTo(93, 30);
    EXPECT_EQ(GetContentTop(), -300);
    // The content does not cover the bar, and WM_PRINT also draws the bar.
    const COLORREF track = At(93, 5);
    EXPECT_NE(track, At(50, 5));
    const CCanvas canvas(100, 100);
    SendMessageA(pane_, WM_PRINT, reinterpret_cast<WPARAM>(canvas.GetDC()),
                 PRF_NONCLIENT | PRF_CLIENT);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 93, 5), track);
    EXPECT_EQ(GetPixel(canvas.GetDC(), 93, 85), At(93, 85));
}
