#include "platform/controls/ScrollBars.h"

#include "platform/controls/Control.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>
#include <utility>

using namespace Platform;

namespace {

constexpr int kBars[]{SB_HORZ, SB_VERT};
constexpr DWORD kStyles[]{WS_HSCROLL, WS_VSCROLL};
constexpr UINT kMessages[]{WM_HSCROLL, WM_VSCROLL};

constexpr LONG kMinThumb = 20;
constexpr WPARAM kPageTimer = 1;
/// How long the mouse button must be held beside the thumb until the first repeat, and between
/// repeats.
constexpr UINT kFirstPageMs = 400;
constexpr UINT kPageMs = 150;

/// A scroll bar without arrows. The user can drag its thumb, or click beside that to scroll by a
/// page.
class CScrollBar : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    int bar = SB_VERT;

protected:
    void Draw(HDC dc) override;

private:
    struct CThumb {
        int start;
        int length;
        /// How many pixels the thumb can move.
        int travel;
    };

    bool IsVertical() const { return bar == SB_VERT; }
    /// Returns the coordinate along the bar.
    int Along(const POINT& point) const { return IsVertical() ? point.y : point.x; }
    CScrolling GetScrolling() const;
    CThumb GetThumb() const;

    void BeginPress(int place);
    void MovePress(int place);
    void EndPress();
    /// Scrolls one page towards the mouse, unless the thumb has reached it.
    void Page();
    void Request(WORD code, int position = 0);

    /// Where the user holds the thumb, counted from its start; -1 if the thumb is not held.
    int held_ = -1;
    int pressed_ = 0;
};

LRESULT CScrollBar::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    const int place = Along({GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)});
    switch (message) {
        case WM_LBUTTONDOWN:
            BeginPress(place);
            return 0;
        case WM_MOUSEMOVE:
            if (GetCapture() == window_) MovePress(place);
            break;
        case WM_LBUTTONUP:
            if (GetCapture() == window_) EndPress();
            return 0;
        case WM_TIMER:
            SetTimer(window_, kPageTimer, kPageMs);
            Page();
            return 0;
        default:
            break;
    }
    return CControl::Handle(message, wParam, lParam);
}

CScrolling CScrollBar::GetScrolling() const {
    const CLockedWindow owner(GetParent(window_));
    return owner ? owner->scrolling[bar] : CScrolling();
}

CScrollBar::CThumb CScrollBar::GetThumb() const {
    const CScrolling scrolling = GetScrolling();
    const RECT client = GetClient();
    const int length = IsVertical() ? client.bottom : client.right;
    const double range = std::max(double(scrolling.max) - scrolling.min, 1.0);
    const int thumb = std::clamp<int>(static_cast<int>(length * (scrolling.page / range)),
                                      std::min<int>(kMinThumb, length), length);
    const int travel = length - thumb;
    const double steps = std::max(double(scrolling.GetLast()) - scrolling.min, 1.0);
    const double passed = (double(scrolling.position) - scrolling.min) / steps;
    return {static_cast<int>(travel * passed + 0.5), thumb, travel};
}

void CScrollBar::BeginPress(int place) {
    const CThumb thumb = GetThumb();
    SetCapture(window_);
    pressed_ = place;
    const int inside = place - thumb.start;
    held_ = inside >= 0 && inside < thumb.length ? inside : -1;
    isPressed_ = true;
    Invalidate();
    if (held_ >= 0) return;
    SetTimer(window_, kPageTimer, kFirstPageMs);
    Page();
}

void CScrollBar::MovePress(int place) {
    // In a long list, one pixel is many rows, so a click without a movement must not scroll.
    if (std::exchange(pressed_, place) == place) return;
    const CThumb thumb = GetThumb();
    if (held_ < 0 || thumb.travel < 1) return;
    const CScrolling scrolling = GetScrolling();
    const double passed = std::clamp(double(place - held_) / thumb.travel, 0.0, 1.0);
    const double steps = double(scrolling.GetLast()) - scrolling.min;
    Request(SB_THUMBTRACK, static_cast<int>(scrolling.min + steps * passed + 0.5));
}

void CScrollBar::EndPress() {
    KillTimer(window_, kPageTimer);
    ReleaseCapture();
    isPressed_ = false;
    Invalidate();
    if (std::exchange(held_, -1) >= 0) Request(SB_THUMBPOSITION, GetScrolling().track);
    Request(SB_ENDSCROLL);
}

void CScrollBar::Page() {
    const CThumb thumb = GetThumb();
    if (pressed_ < thumb.start) return Request(SB_PAGEUP);
    if (pressed_ >= thumb.start + thumb.length) Request(SB_PAGEDOWN);
}

void CScrollBar::Request(WORD code, int position) {
    const HWND owner = GetParent(window_);
    {
        const CLockedWindow object(owner);
        if (!object) return;
        object->scrolling[bar].track = position;
    }
    SendMessageA(owner, kMessages[bar], code | WPARAM{static_cast<WORD>(position)} << 16, 0);
}

void CScrollBar::Draw(HDC dc) {
    const CLook look = GetLook();
    Fill(dc, GetClient(), GetBackgroundColor({.isDisabled = true}));
    const auto [start, length, travel] = GetThumb();
    constexpr int kEdge = 2;
    const int end = start + length;
    const int width = kScrollBarWidth - kEdge;
    DrawPlate(dc, IsVertical() ? RECT{kEdge, start, width, end} : RECT{start, kEdge, end, width},
              look);
}

/// Returns which scroll bars the window needs.
std::array<bool, 2> GetNeeded(const CWindowObject& window) {
    const RECT inner = window.GetInnerPlace();
    const LONG rooms[]{inner.right - inner.left, inner.bottom - inner.top};
    std::array<bool, 2> needed{};
    // Each bar takes room from the other, so check the vertical one again.
    for (const int bar : {SB_VERT, SB_HORZ, SB_VERT}) {
        const LONG room = rooms[bar] - (needed[1 - bar] ? kScrollBarWidth : 0);
        const CScrolling& scrolling = window.scrolling[bar];
        needed[bar] = LONGLONG{scrolling.max} - scrolling.min > std::max<LONG>(room, 0);
    }
    return needed;
}

HWND GetBar(HWND window, int bar) {
    const CLockedWindow object(window);
    return object ? object->scrolling[bar].bar : nullptr;
}

void CreateBar(HWND window, int bar) {
    const HWND own = CreateWindowExA(0, kScrollBarClass, "", WS_CHILD, 0, 0, 0, 0, window, nullptr);
    const auto control = std::static_pointer_cast<CScrollBar>(CControl::Find(own));
    if (!control) return;
    control->bar = bar;
    const CLockedWindow object(window);
    if (!object) return;
    object.system->Find(own)->isInFrame = true;
    object->scrolling[bar].bar = own;
}

void ShowBars(HWND window) {
    RECT before;
    std::array<bool, 2> needed;
    {
        const CLockedWindow object(window);
        if (!object) return;
        before = object->GetClientPlace();
        needed = GetNeeded(*object);
    }
    for (const int bar : kBars) {
        if (needed[bar] && !GetBar(window, bar)) CreateBar(window, bar);
    }
    {
        const CLockedWindow object(window);
        if (!object) return;
        for (const int bar : kBars) {
            object->scrolling[bar].isShown = needed[bar];
            object->style =
                needed[bar] ? object->style | kStyles[bar] : object->style & ~kStyles[bar];
        }
    }
    for (const int bar : kBars) {
        const HWND own = GetBar(window, bar);
        ShowWindow(own, needed[bar] ? SW_SHOWNOACTIVATE : SW_HIDE);
        InvalidateRect(own, nullptr, FALSE);
    }
    SendPlaceChange(window, before);
}

}  // namespace

int SetScrollInfo(HWND window, int bar, const SCROLLINFO* info, BOOL) {
    int position;
    {
        const CLockedWindow object(window);
        if (!object || (bar != SB_HORZ && bar != SB_VERT)) return 0;
        CScrolling& scrolling = object->scrolling[bar];
        if (info->fMask & SIF_RANGE) {
            scrolling.min = info->nMin;
            scrolling.max = std::max(info->nMin, info->nMax);
        }
        if (info->fMask & SIF_PAGE) scrolling.page = info->nPage;
        if (info->fMask & SIF_POS) scrolling.position = info->nPos;
        position = scrolling.position =
            std::clamp(scrolling.position, scrolling.min, scrolling.GetLast());
    }
    ShowBars(window);
    return position;
}

BOOL GetScrollInfo(HWND window, int bar, SCROLLINFO* info) {
    const CLockedWindow object(window);
    if (!object || (bar != SB_HORZ && bar != SB_VERT)) return FALSE;
    const auto& [min, max, page, position, track, own, isShown] = object->scrolling[bar];
    *info = {info->fMask, min, max, page, position, track};
    return TRUE;
}

BOOL ScrollWindow(HWND window, int x, int y) {
    std::vector<std::pair<HWND, RECT>> children;
    {
        const CLockedWindow object(window);
        if (!object) return FALSE;
        for (const CWindowObject* const child : object->GetKnownChildren()) {
            children.emplace_back(child->handle, child->place);
        }
    }
    for (const auto& [child, place] : children) {
        SetWindowPos(child, nullptr, place.left + x, place.top + y, 0, 0,
                     SWP_NOSIZE | SWP_NOZORDER);
    }
    return InvalidateRect(window, nullptr, TRUE);
}

std::vector<CPlacedBar> Platform::GetScrollBars(HWND window) {
    const CLockedWindow object(window);
    if (!object) return {};
    const RECT inner = object->GetInnerPlace();
    const RECT client = object->GetClient();
    const LONG right = inner.right - inner.left;
    const LONG bottom = inner.bottom - inner.top;
    const RECT places[]{{0, client.bottom, client.right, bottom}, {client.right, 0, right, bottom}};
    std::vector<CPlacedBar> bars;
    for (const int bar : kBars) {
        const CScrolling& scrolling = object->scrolling[bar];
        if (scrolling.isShown) bars.push_back({scrolling.bar, places[bar]});
    }
    return bars;
}

void Platform::PlaceScrollBars(HWND window) {
    for (const auto& [bar, place] : GetScrollBars(window)) {
        MoveWindow(bar, place.left, place.top, place.right - place.left, place.bottom - place.top,
                   TRUE);
    }
}

LRESULT Platform::HandleScrollBar(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return HandleControl<CScrollBar>(window, message, wParam, lParam);
}
