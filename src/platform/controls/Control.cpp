/*
 * Provides what the controls have in common: the link from a window to its object, the default
 * handling of messages, painting, and the state behind the look. Messages that a derived class
 * does not finish come to `Handle` here, which leaves the rest to `DefWindowProcA`. Changes of
 * state call `Invalidate`, and the WM_PAINT that follows runs `Paint`, `Print` and the derived
 * class's `Draw`. Access to the window's own data goes through `CLockedWindow`, which is tested
 * first because the window may be gone.
 */
#include "platform/controls/Control.h"

#include "platform/gdi/GdiText.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <utility>

namespace Platform {

// The result shares ownership, so the control outlives the lock and even its window while the
// caller holds it.
std::shared_ptr<CControl> CControl::Find(HWND window) {
    const CLockedWindow object(window);
    return object ? object->control : nullptr;
}

void CControl::Attach(HWND window, std::shared_ptr<CControl> control) {
    const CLockedWindow object(window);
    if (object) object->control = std::move(control);
}

LRESULT CControl::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_PAINT:
            Paint();
            return 0;
        case WM_PRINTCLIENT:
            Print(reinterpret_cast<HDC>(wParam));
            return 0;
        case WM_ERASEBKGND:
            // Nothing to erase: `Draw` fills the whole control.
            return TRUE;
        case WM_SETFONT:
            // Shares ownership of the font, so that it exists as long as the control uses it. A
            // null handle restores the default font.
            font_ = wParam ? reinterpret_cast<HFONT>(wParam)->shared_from_this() : nullptr;
            Invalidate();
            return 0;
        case WM_GETFONT:
            return reinterpret_cast<LRESULT>(GetFont());
        case WM_MOUSEMOVE:
            FollowMouse();
            return 0;
        case WM_MOUSELEAVE:
            isHot_ = false;
            Invalidate();
            return 0;
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
        case WM_ENABLE:
        case WM_SETTEXT: {
            // The default handling comes first, so that the repaint is based on the new focus,
            // state or text.
            const LRESULT result = DefWindowProcA(window_, message, wParam, lParam);
            Invalidate();
            return result;
        }
        default:
            return DefWindowProcA(window_, message, wParam, lParam);
    }
}

void CControl::FollowMouse() {
    // Only the first move after the mouse enters gets past this line. WM_MOUSELEAVE is sent once
    // per request, and its handler resets `isHot_`, so the next entry asks again.
    if (std::exchange(isHot_, true)) return;
    const TRACKMOUSEEVENT tracking{TME_LEAVE, window_, 0};
    TrackMouseEvent(&tracking);
    Invalidate();
}

void CControl::Paint() {
    PAINTSTRUCT paint;
    if (BeginPaint(window_, &paint)) Print(paint.hdc);
    EndPaint(window_, &paint);
}

void CControl::Print(HDC dc) {
    // With WM_PRINTCLIENT, `dc` belongs to the sender, who must get it back without this clip
    // area, font and text mode.
    const int level = SaveDC(dc);
    const RECT client = GetClient();
    IntersectClipRect(dc, client.left, client.top, client.right, client.bottom);
    SelectObject(dc, GetFont());
    SetBkMode(dc, TRANSPARENT);
    Draw(dc);
    RestoreDC(dc, level);
}

void CControl::Invalidate() {
    // Computed before the window is locked, so that the calls inside run without this lock.
    const CLook look = GetLook();
    const CLockedWindow object(window_);
    if (!object) return;
    const COLORREF border = GetBorderColor(look);
    // With the focus, both colours are that of the border, which makes the frame look thicker.
    // Otherwise the second one matches the background.
    object->frameColors = {border, look.isFocused ? border : GetBackgroundColor(look)};
    object->Invalidate({object->GetBounds()}, true, true);
    object->queue->wake.notify_all();
}

CLook CControl::GetLook() const {
    const bool isEnabled = IsWindowEnabled(window_);
    return {.isDisabled = !isEnabled,
            .isHot = isHot_ && isEnabled,
            .isPressed = isPressed_,
            .isFocused = GetFocus() == window_};
}

HFONT CControl::GetFont() const {
    return static_cast<HFONT>(font_ ? font_.get() : GetStockObject(DEFAULT_GUI_FONT));
}

RECT CControl::GetClient() const {
    RECT client{};
    GetClientRect(window_, &client);
    return client;
}

std::string CControl::GetText() const {
    const CLockedWindow object(window_);
    return object ? object->text : std::string();
}

void CControl::SetText(const std::string& text) {
    // Calls the default procedure directly, which bypasses `Handle` and any procedure the program
    // has installed. The repaint must therefore be requested here.
    DefWindowProcA(window_, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(text.c_str()));
    Invalidate();
}

SIZE CControl::Measure(std::string_view text) const { return MeasureText(GetFont(), text); }

bool CControl::IsUsable() const {
    const CLockedWindow object(window_);
    return object && object->TakesInput() && object->IsVisible();
}

void CControl::SendCommand(WORD code) {
    // The code goes into the upper word: 8 becomes 0x80000. The lower word stays 0, so the parent
    // has to recognise the control by its window in lParam. The call returns only after the parent
    // has handled the message.
    SendMessageA(GetParent(window_), WM_COMMAND, WPARAM{code} << 16,
                 reinterpret_cast<LPARAM>(window_));
}

}  // namespace Platform
