#include "platform/controls/ScrolledControl.h"

#include "platform/controls/ScrollBars.h"
#include "platform/windowing/Input.h"

#include <algorithm>

namespace Platform {

namespace {

constexpr int kNotch = 60;

}  // namespace

LRESULT CScrolledControl::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_SIZE:
            SetPage();
            break;
        case WM_MOUSEWHEEL:
            ScrollTo(GetScroll() -
                     static_cast<std::int16_t>(HIWORD(wParam)) * kNotch / WHEEL_DELTA);
            return 0;
        case WM_VSCROLL: {
            SCROLLINFO info{};
            GetScrollInfo(window_, SB_VERT, &info);
            const int page = static_cast<int>(info.nPage);
            if (LOWORD(wParam) == SB_PAGEUP) ScrollTo(info.nPos - page);
            if (LOWORD(wParam) == SB_PAGEDOWN) ScrollTo(info.nPos + page);
            if (LOWORD(wParam) == SB_THUMBTRACK) ScrollTo(info.nTrackPos);
            return 0;
        }
        default:
            break;
    }
    return CControl::Handle(message, wParam, lParam);
}

void CScrolledControl::SetPage() {
    const SCROLLINFO info{SIF_PAGE, 0, 0, static_cast<UINT>(GetClient().bottom), 0, 0};
    SetScrollInfo(window_, SB_VERT, &info, TRUE);
    Invalidate();
}

void CScrolledControl::SetContentHeight(int height) {
    const SCROLLINFO info{SIF_RANGE, 0, height, 0, 0, 0};
    SetScrollInfo(window_, SB_VERT, &info, TRUE);
    SetPage();
}

int CScrolledControl::GetScroll() const {
    SCROLLINFO info{};
    GetScrollInfo(window_, SB_VERT, &info);
    return info.nPos;
}

void CScrolledControl::ScrollTo(int position) {
    const SCROLLINFO info{SIF_POS, 0, 0, 0, position, 0};
    SetScrollInfo(window_, SB_VERT, &info, TRUE);
    Invalidate();
}

void CScrolledControl::ScrollInto(int top, int bottom) {
    const int height = GetClient().bottom;
    ScrollTo(std::min(std::max(GetScroll(), bottom - height), top));
}

}  // namespace Platform
