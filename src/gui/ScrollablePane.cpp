/*
 * Shows a content widget through a window with scroll bars by moving the content to negative
 * positions. The scroll positions are stored only in the bars of the window: each request sets a
 * bar, and `PlaceContent` then reads both bars and moves the content to match. When the content or
 * the window changes its size, `UpdateScrollBars` sets new ranges and places the content again.
 * Mouse wheel, keys and bar messages all lead to scrolling by lines, by pages or to a given
 * position.
 */
#include "gui/ScrollablePane.h"

#include "gui/WindowFunctions.h"
#include "gui/interfaces/Events.h"
#include "platform/controls/ScrollBars.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

namespace Orvel::GUI::Widgets {

namespace {

SCROLLINFO ReadBar(HWND window, int bar) {
    SCROLLINFO info{SIF_ALL, 0, 0, 0, 0, 0};
    GetScrollInfo(window, bar, &info);
    return info;
}

}  // namespace

CScrollablePane::CScrollablePane()
    : CMouseTarget(&CWidget::GetMouseTarget()),
      CKeyboardTarget(&CWidget::GetKeyboardTarget()),
      background_(Graphics::FromColorRef(GetSysColor(COLOR_WINDOW)), true),
      horizontal_{SB_HORZ, WS_HSCROLL},
      vertical_{SB_VERT, WS_VSCROLL} {}

bool CScrollablePane::CreateInWidget(IWidget& parent) {
    if (!CreateChildWindow(parent.GetHandle(), true, false)) return false;
    // The bars belong to the window, so they can be set up only once it exists.
    UpdateScrollBars();
    return true;
}

// The content.

void CScrollablePane::SetContentWidget(IWidget* content) {
    // The listeners to the old content go first, so that its events no longer reach the pane once
    // `content_` is replaced.
    contentSizeChanged_.reset();
    contentDeleted_.reset();
    content_ = content;
    if (content) {
        contentSizeChanged_.emplace(content->GetSizeChangedEventProvider(), this,
                                    &CScrollablePane::UpdateScrollBars);
        contentDeleted_.emplace(content->GetDeleteEventProvider(), this,
                                &CScrollablePane::OnContentDeleted);
        if (IsCreated()) content->SetParentWidget(*this);
    }
    // New content starts at its top left corner, wherever the old one was scrolled to.
    for (const CBar& bar : {horizontal_, vertical_}) ScrollTo(bar, 0);
    UpdateScrollBars();
}

// Clears the pointer and both listeners and sets the ranges to 0, so that no later scrolling
// touches the deleted widget.
void CScrollablePane::OnContentDeleted() { SetContentWidget(nullptr); }

void CScrollablePane::PlaceContent() {
    // With the bars at 30 and 200, the content is placed at (-30, -200).
    if (content_) content_->SetPosition({-GetScrolled(horizontal_), -GetScrolled(vertical_)});
}

// The bars.

void CScrollablePane::UpdateScrollBars() {
    const Core::C2DSize size = content_ ? content_->GetSize() : Core::C2DSize();
    // If a bar appears or disappears, the client area changes its size, which calls this function
    // again.
    WhileAlive([&] { SetRange(vertical_, size.GetHeight(), GetClientSize().GetHeight()); },
               [&] { SetRange(horizontal_, size.GetWidth(), GetClientSize().GetWidth()); },
               [&] { PlaceContent(); });
}

void CScrollablePane::SetRange(const CBar& bar, int content, int page) {
    // Windows hides a bar that is not needed for this range and page, and pulls back a position
    // that is now beyond the end. The content must therefore be placed again after the ranges are
    // set.
    const SCROLLINFO info{SIF_RANGE | SIF_PAGE, 0, content, static_cast<UINT>(page), 0, 0};
    SetScrollInfo(GetHandle(), bar.index, &info, TRUE);
}

bool CScrollablePane::HasBar(const CBar& bar) const {
    // Windows sets and clears this style as it shows and hides the bar.
    return HasStyle(GetHandle(), GWL_STYLE, bar.style);
}

int CScrollablePane::GetScrolled(const CBar& bar) const {
    return ReadBar(GetHandle(), bar.index).nPos;
}

void CScrollablePane::ScrollTo(const CBar& bar, int position) {
    // `position` may be out of range, as Windows limits it: a page of 200 up from 50 asks for -150
    // and ends at 0. This is why `PlaceContent` reads the bar again instead of taking `position`.
    const SCROLLINFO info{SIF_POS, 0, 0, 0, position, 0};
    SetScrollInfo(GetHandle(), bar.index, &info, TRUE);
    PlaceContent();
    // Paints at once, so that the picture keeps up while the user drags the thumb.
    UpdateWindow(GetHandle());
}

void CScrollablePane::ScrollLines(const CBar& bar, int lines) {
    ScrollTo(bar, GetScrolled(bar) + lines * bar.lineStep);
}

void CScrollablePane::ScrollPage(bool down) {
    const auto page = static_cast<int>(ReadBar(GetHandle(), SB_VERT).nPage);
    ScrollVertical(down ? page : -page);
}

void CScrollablePane::OnScrollRequest(const CBar& bar, WORD request) {
    const SCROLLINFO info = ReadBar(GetHandle(), bar.index);
    const auto page = static_cast<int>(info.nPage);
    switch (request) {
        case SB_LINEUP:
            return ScrollLines(bar, -1);
        case SB_LINEDOWN:
            return ScrollLines(bar, 1);
        case SB_PAGEUP:
            return ScrollTo(bar, info.nPos - page);
        case SB_PAGEDOWN:
            return ScrollTo(bar, info.nPos + page);
        case SB_THUMBTRACK:
            // The message itself holds only 16 bits of the position, so it is read from the bar,
            // which also works for content beyond 65535 pixels.
            return ScrollTo(bar, info.nTrackPos);
        case SB_TOP:
            return ScrollTo(bar, info.nMin);
        case SB_BOTTOM:
            // Windows reduces this to the last position that still fills the page. Requests not
            // listed here, such as the end of scrolling, change nothing.
            return ScrollTo(bar, info.nMax);
    }
}

// Events.

void CScrollablePane::ProcessMessage(INativeEvent& event) {
    switch (event.GetMessage()) {
        case WM_SIZE:
            // A new window size means new page sizes, even if the content stays the same.
            return WhileAlive([&] { CWidget::ProcessMessage(event); }, [&] { UpdateScrollBars(); });
        case WM_HSCROLL:
            return OnScrollRequest(horizontal_, LOWORD(event.GetWParam()));
        case WM_VSCROLL:
            return OnScrollRequest(vertical_, LOWORD(event.GetWParam()));
        default:
            return CWidget::ProcessMessage(event);
    }
}

void CScrollablePane::OnMouseWheel(const IMouseWheelEvent& event) {
    // Without a bar there is nothing to scroll, so the base class handles the wheel.
    if (!HasVerticalScrollBar()) return CMouseTarget::OnMouseWheel(event);
    ScrollVertical(-event.GetWheelDelta());
}

void CScrollablePane::OnKeyDown(const IKeyEvent& event) {
    // One message can stand for several repeats of a held key, and each of them counts as a line.
    const int count = event.GetRepeatCount();
    switch (event.GetKey()) {
        case IKeyEvent::kUp:
            return ScrollVertical(-count);
        case IKeyEvent::kDown:
            return ScrollVertical(count);
        case IKeyEvent::kLeft:
            return ScrollHorizontal(-count);
        case IKeyEvent::kRight:
            return ScrollHorizontal(count);
        case IKeyEvent::kPageUp:
            return ScrollPage(false);
        case IKeyEvent::kPageDown:
            return ScrollPage(true);
        default:
            return CKeyboardTarget::OnKeyDown(event);
    }
}

bool CScrollablePane::FilterKey(const IKeyEvent& event) {
    switch (event.GetKey()) {
        case IKeyEvent::kUp:
        case IKeyEvent::kDown:
        case IKeyEvent::kPageUp:
        case IKeyEvent::kPageDown:
            // The answer depends on the bar for the direction of the key, so a pane with only a
            // vertical bar returns false for the left and right keys.
            return HasVerticalScrollBar();
        case IKeyEvent::kLeft:
        case IKeyEvent::kRight:
            return HasHorizontalScrollBar();
        default:
            return CKeyboardTarget::FilterKey(event);
    }
}

}  // namespace Orvel::GUI::Widgets
