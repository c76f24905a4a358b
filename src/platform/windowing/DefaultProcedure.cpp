/*
 * Handles the messages that a window procedure passes on, with one helper for each message that
 * needs more than a line. Helpers read the window under a lock and cope with a window that no
 * longer exists. Work that runs other windows' procedures comes after that lock is released.
 * Printing is split into further messages to the same window, so its own procedure can replace the
 * background or the content.
 */
#include "platform/gdi/GdiRectangles.h"
#include "platform/windowing/Cursors.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowPlace.h"
#include "platform/windowing/WindowSystem.h"

using namespace Platform;

namespace {

LRESULT SetText(HWND window, const char* text) {
    const CLockedWindow object(window);
    if (object) object->text = text ? text : "";
    return TRUE;
}

LRESULT GetTextLength(HWND window) {
    const CLockedWindow object(window);
    return object ? object->text.size() : 0;
}

LRESULT GetText(HWND window, std::size_t size, char* text) {
    const CLockedWindow object(window);
    if (!object || size < 1) return 0;
    // Keeps one byte for the terminating zero: with a size of 4, "Hello" becomes "Hel" and the
    // result is 3.
    const std::size_t length = object->text.copy(text, size - 1);
    text[length] = 0;
    return length;
}

LRESULT Close(HWND window) {
    DestroyWindow(window);
    return 0;
}

LRESULT Paint(HWND window) {
    PAINTSTRUCT paint;
    BeginPaint(window, &paint);
    EndPaint(window, &paint);
    return 0;
}

/// Fills the clip area of `dc` with the background of the window's class.
LRESULT EraseBackground(HWND window, HDC dc) {
    // Shares ownership of the brush, so it stays alive for the filling after the lock is released.
    std::shared_ptr<CGdiObject> brush;
    {
        const CLockedWindow object(window);
        if (object) brush = object->windowClass->background;
    }
    RECT area;
    if (!brush || !GetClipBox(dc, &area)) return FALSE;
    return FillRect(dc, &area, static_cast<HBRUSH>(brush.get()));
}

/// Asks the parent first, whose cursor also applies to its children.
LRESULT ChooseCursor(HWND window, WPARAM wParam, LPARAM lParam) {
    // A parent that also ends up here asks its own parent, so the outermost window decides first.
    // The arrow is set only if the parent returns 0.
    if (!SendMessageA(GetParent(window), WM_SETCURSOR, wParam, lParam)) {
        SetCursor(LoadCursorA(IDC_ARROW));
    }
    return TRUE;
}

LRESULT TestHit(HWND window, POINT point) {
    const CLockedWindow object(window);
    if (!object) return HTNOWHERE;
    const POINT origin = object->GetOrigin();
    // Makes the point relative to the client area's origin, as both rectangles are. If the bounds
    // start at -2, a point at x = -1 is on the border.
    point = {point.x - origin.x, point.y - origin.y};
    if (IsInside(point, object->GetClient())) return HTCLIENT;
    return IsInside(point, object->GetBounds()) ? HTBORDER : HTNOWHERE;
}

/// The origin of `dc` must be the top left corner of the client area.
void PrintScrollBars(HWND window, HDC dc) {
    for (const auto& [bar, place] : GetScrollBars(window)) {
        const int level = SaveDC(dc);
        // Each bar draws from its own origin. Restoring the state afterwards keeps the shifts from
        // adding up.
        OffsetViewportOrgEx(dc, place.left, place.top);
        SendMessageA(bar, WM_PRINTCLIENT, reinterpret_cast<WPARAM>(dc), PRF_CLIENT);
        RestoreDC(dc, level);
    }
}

/// Draws the window with its top left corner at the origin of `dc`.
LRESULT Print(HWND window, HDC dc, LPARAM what) {
    RECT client;
    {
        const CLockedWindow object(window);
        if (!object || (what & PRF_CHECKVISIBLE && !object->IsVisible())) return 0;
        const RECT bounds = object->GetBounds();
        // Moves the client area from its own origin to that of the whole window: with bounds
        // starting at -2, a left edge of 0 becomes 2.
        client = Offset(object->GetClient(), -bounds.left, -bounds.top);
        if (what & PRF_NONCLIENT) object->DrawFrame(dc);
    }
    const int level = SaveDC(dc);
    OffsetViewportOrgEx(dc, client.left, client.top);
    // Comes after the shift, which the places of the bars rely on, but before the clipping, which
    // would cut off bars outside the client area.
    if (what & PRF_NONCLIENT) PrintScrollBars(window, dc);
    IntersectClipRect(dc, 0, 0, client.right - client.left, client.bottom - client.top);
    const WPARAM context = reinterpret_cast<WPARAM>(dc);
    // The background must come before the content, which it would otherwise cover.
    if (what & PRF_ERASEBKGND) SendMessageA(window, WM_ERASEBKGND, context, 0);
    if (what & PRF_CLIENT) SendMessageA(window, WM_PRINTCLIENT, context, what);
    RestoreDC(dc, level);
    return 0;
}

}  // namespace

LRESULT DefWindowProcA(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_SETTEXT:
            return SetText(window, reinterpret_cast<const char*>(lParam));
        case WM_GETTEXTLENGTH:
            return GetTextLength(window);
        case WM_GETTEXT:
            return GetText(window, wParam, reinterpret_cast<char*>(lParam));
        case WM_CLOSE:
            return Close(window);
        case WM_PAINT:
            return Paint(window);
        case WM_ERASEBKGND:
            return EraseBackground(window, reinterpret_cast<HDC>(wParam));
        case WM_SETCURSOR:
            return ChooseCursor(window, wParam, lParam);
        case WM_NCHITTEST:
            return TestHit(window, {GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)});
        case WM_MOUSEWHEEL:
            // Moves up one parent at a time until a window's own procedure handles the wheel.
            return SendMessageA(GetParent(window), message, wParam, lParam);
        case WM_PRINT:
            return Print(window, reinterpret_cast<HDC>(wParam), lParam);
        default:
            return 0;
    }
}
