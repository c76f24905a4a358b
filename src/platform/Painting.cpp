/*
 * Tracks which parts of windows need painting and hands out the device contexts to paint them.
 * InvalidateRect marks an area, and UpdateWindow or the message loop leads to WM_PAINT, whose
 * handler calls BeginPaint and EndPaint. Releasing a context records its area as undrawn in the
 * top-level window. Window data is used under a lock, which is released before messages are sent.
 */
#include "platform/Painting.h"

#include "platform/WindowSystem.h"

#include <utility>

using namespace Platform;

namespace {

std::shared_ptr<CBrushObject> CreateSystemBrush(int index) {
    return std::make_shared<CBrushObject>(GetSysColor(index));
}

}  // namespace

BOOL InvalidateRect(HWND window, const RECT* rectangle, BOOL erase) {
    const CLockedWindow object(window);
    if (!object) return FALSE;
    const RECT client = object->GetClient();
    // Children that are not left out would be painted over.
    object->Invalidate({rectangle ? Intersect(*rectangle, client) : client}, erase,
                       !(object->style & WS_CLIPCHILDREN));
    // The thread of the window may be waiting on its queue and has to notice that there is
    // something to paint.
    object->queue->wake.notify_all();
    return TRUE;
}

BOOL GetUpdateRgn(HWND window, HRGN region, BOOL) {
    const CLockedWindow object(window);
    if (!object || !region) return FALSE;
    static_cast<CRegionObject*>(region)->rectangles =
        Intersect(object->GetUpdate(), {object->GetClient()});
    return TRUE;
}

BOOL UpdateWindow(HWND window) {
    {
        const CLockedWindow object(window);
        if (!object) return FALSE;
        if (object->GetUpdate().empty()) return TRUE;
    }
    // The lock has ended, so the window procedure does not run under it.
    SendMessageA(window, WM_PAINT, 0, 0);
    return TRUE;
}

HDC BeginPaint(HWND window, PAINTSTRUCT* paint) {
    *paint = {};
    bool erase;
    {
        const CLockedWindow object(window);
        if (!object) return nullptr;
        const RECT bounds = object->GetBounds();
        const RECT client = object->GetClient();
        paint->hdc = object->CreateContext(object->GetUpdate());
        // The frame is drawn with the origin at the corner of the whole window. The origin is then
        // moved back, and only after that is the clip narrowed to the client area, which would cut
        // off the frame.
        OffsetViewportOrgEx(paint->hdc, bounds.left, bounds.top);
        object->DrawFrame(paint->hdc);
        OffsetViewportOrgEx(paint->hdc, -bounds.left, -bounds.top);
        IntersectClipRect(paint->hdc, client.left, client.top, client.right, client.bottom);
        // Cleared before the caller paints, so whatever is invalidated during painting stays
        // marked for the next time.
        object->invalid.clear();
        erase = std::exchange(object->backgroundInvalid, false);
    }
    if (erase) SendMessageA(window, WM_ERASEBKGND, reinterpret_cast<WPARAM>(paint->hdc), 0);
    // Read after the clipping, so rcPaint covers just the part of the client area that is to be
    // painted.
    GetClipBox(paint->hdc, &paint->rcPaint);
    return paint->hdc;
}

BOOL EndPaint(HWND window, const PAINTSTRUCT* paint) { return ReleaseDC(window, paint->hdc); }

HDC GetDC(HWND window) {
    // Without a window the context serves for measuring, as for the text of a message box.
    if (!window) return CreateCompatibleDC(nullptr);
    const CLockedWindow object(window);
    return object ? object->CreateContext(object->GetVisible(object->GetClient())) : nullptr;
}

BOOL ReleaseDC(HWND window, HDC dc) {
    {
        const CLockedWindow object(window);
        if (object && object.system->display) {
            std::vector<RECT>& undrawn = object->GetTopLevel().undrawn;
            // This must happen before DeleteDC, since it reads the area from the context.
            undrawn = Unite(undrawn, dc->area);
        }
    }
    return DeleteDC(dc);
}

COLORREF GetSysColor(int index) {
    switch (index) {
        case COLOR_WINDOW:
            return RGB(255, 255, 255);
        case COLOR_BTNFACE:
            return RGB(240, 240, 240);
        default:
            return RGB(0, 0, 0);
    }
}

HBRUSH GetSysColorBrush(int index) {
    // No handle holds these, so that deleting them changes nothing.
    static const auto window = CreateSystemBrush(COLOR_WINDOW);
    static const auto text = CreateSystemBrush(COLOR_WINDOWTEXT);
    static const auto button = CreateSystemBrush(COLOR_BTNFACE);
    switch (index) {
        case COLOR_WINDOW:
            // The static pointer keeps the brush, so callers do not own what they get.
            return window.get();
        case COLOR_BTNFACE:
            return button.get();
        default:
            return text.get();
    }
}
