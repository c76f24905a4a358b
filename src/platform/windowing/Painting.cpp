/*
 * Records which areas of windows need painting, and hands out the contexts to paint them.
 * Invalidation only stores the area in the window object and wakes the window's thread.
 * `BeginPaint` turns the stored area into the clip of a context and clears it; `EndPaint` passes
 * the context to `ReleaseDC`, which adds its area to what the display has yet to show. Messages
 * are sent after the block with the `CLockedWindow` has ended, so that the window's procedure does
 * not run under the lock.
 */
#include "platform/windowing/Painting.h"

#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <utility>

using namespace Platform;

namespace {

struct CSystemColor {
    int index;
    COLORREF color;
};

// An index without an entry counts as black in both lookups below. COLOR_WINDOWTEXT must keep its
// entry, because `GetSysColorBrush` falls back on it with `at`, which throws if it is missing.
constexpr CSystemColor kColors[]{
    {COLOR_WINDOW, RGB(255, 255, 255)},  {COLOR_WINDOWTEXT, RGB(0, 0, 0)},
    {COLOR_HIGHLIGHT, RGB(0, 95, 184)},  {COLOR_HIGHLIGHTTEXT, RGB(255, 255, 255)},
    {COLOR_BTNFACE, RGB(240, 240, 240)}, {COLOR_GRAYTEXT, RGB(120, 120, 120)},
    {COLOR_BTNTEXT, RGB(0, 0, 0)},       {COLOR_INFOTEXT, RGB(0, 0, 0)},
    {COLOR_INFOBK, RGB(255, 255, 232)}};

}  // namespace

BOOL InvalidateRect(HWND window, const RECT* rectangle, BOOL erase) {
    const CLockedWindow object(window);
    if (!object) return FALSE;
    const RECT client = object->GetClient();
    // Without WS_CLIPCHILDREN, the window paints over its children, so invalidate them, too.
    object->Invalidate({rectangle ? Intersect(*rectangle, client) : client}, erase,
                       !(object->style & WS_CLIPCHILDREN));
    // No message is posted for the area, so a waiting thread must be woken to notice it.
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
        // Without WS_CLIPCHILDREN, the window paints over its children, so they must be painted
        // again.
        if (!(object->style & WS_CLIPCHILDREN)) object->Invalidate(object->invalid, false, true);
        paint->hdc = object->CreateContext(object->GetUpdate());
        // `DrawFrame` draws from (0, 0), so the origin moves to the window's corner for it. With
        // the client area 2 pixels inside the window, `bounds.left` is -2. The clip is narrowed to
        // the client area only after that, or the frame would be cut off.
        OffsetViewportOrgEx(paint->hdc, bounds.left, bounds.top);
        object->DrawFrame(paint->hdc);
        OffsetViewportOrgEx(paint->hdc, -bounds.left, -bounds.top);
        IntersectClipRect(paint->hdc, client.left, client.top, client.right, client.bottom);
        object->invalid.clear();
        erase = std::exchange(object->backgroundInvalid, false);
    }
    if (erase) SendMessageA(window, WM_ERASEBKGND, reinterpret_cast<WPARAM>(paint->hdc), 0);
    GetClipBox(paint->hdc, &paint->rcPaint);
    return paint->hdc;
}

BOOL EndPaint(HWND window, const PAINTSTRUCT* paint) { return ReleaseDC(window, paint->hdc); }

HDC GetDC(HWND window) {
    if (!window) return CreateCompatibleDC(nullptr);
    const CLockedWindow object(window);
    return object ? object->CreateContext(object->GetVisible(object->GetClient())) : nullptr;
}

BOOL ReleaseDC(HWND window, HDC dc) {
    if (!dc) return FALSE;
    {
        const CLockedWindow object(window);
        if (object && object.system->display) {
            CWindowObject& top = object->GetTopLevel();
            // `area` is already relative to the top-level window, because `CreateContext` moved it
            // there. It is the whole clip, whether or not the caller drew on all of it.
            Grow(top.undrawn, dc->area);
            // Wake the window's thread, which updates the display.
            top.queue->wake.notify_all();
        }
    }
    return DeleteDC(dc);
}

COLORREF GetSysColor(int index) {
    const auto found = std::ranges::find(kColors, index, &CSystemColor::index);
    return found == std::end(kColors) ? RGB(0, 0, 0) : found->color;
}

HBRUSH GetSysColorBrush(int index) {
    // `DeleteObject` has no effect on these brushes, because their handles do not own them.
    static const std::map<int, std::shared_ptr<CBrushObject>> brushes = [] {
        std::map<int, std::shared_ptr<CBrushObject>> made;
        for (const auto& [known, color] : kColors) {
            made[known] = std::make_shared<CBrushObject>(color);
        }
        return made;
    }();
    const auto found = brushes.find(index);
    return (found == brushes.end() ? brushes.at(COLOR_WINDOWTEXT) : found->second).get();
}
