/*
 * Manages the state of device contexts: the selected objects, the origin, the clip region, and the
 * colours and modes for drawing. The state is one value, so saving and restoring copy or move it
 * as a whole, including shared ownership of the selected objects. Callers' coordinates are
 * relative to the origin, while the clip region is kept in pixels of the bitmap. Functions that
 * take a context accept null and report failure.
 */
#include "platform/gdi/GdiObjects.h"
#include "platform/gdi/GdiPixels.h"

#include <utility>

using namespace Platform;

namespace {

/// Selects the object and returns the previous one. Returns null if the object is of another kind.
template <class TObject>
HGDIOBJ Exchange(std::shared_ptr<TObject>& selected, HGDIOBJ object) {
    // The cast also yields null for a null object. Once it succeeds, the static cast below is
    // known to be valid.
    if (!dynamic_cast<TObject*>(object)) return nullptr;
    const HGDIOBJ previous = selected.get();
    selected = std::static_pointer_cast<TObject>(object->shared_from_this());
    return previous;
}

/// The initial state has a bitmap without pixels and a black pen. DeleteObject has no effect on
/// these.
CContextState CreateState() {
    static const auto noPixels = std::make_shared<CBitmapObject>();
    static const auto blackPen = std::make_shared<CPenObject>(LOGPEN{PS_SOLID, RGB(0, 0, 0)});

    CContextState state;
    state.bitmap = noPixels;
    state.pen = blackPen;
    Exchange(state.brush, GetStockObject(NULL_BRUSH));
    Exchange(state.font, GetStockObject(DEFAULT_GUI_FONT));
    return state;
}

}  // namespace

RECT Platform::GetVisibleBox(const CContextState& state) {
    const RECT bounds = state.bitmap->GetBounds();
    // A missing clip region means no limit, whereas an existing one without rectangles means that
    // nothing is visible.
    return state.clip ? GetBox(Intersect(*state.clip, {bounds})) : bounds;
}

HDC CreateCompatibleDC(HDC) { return new CDeviceContext(CreateState()); }

BOOL DeleteDC(HDC dc) {
    delete dc;
    return dc != nullptr;
}

HWND WindowFromDC(HDC dc) { return dc ? dc->window : nullptr; }

HGDIOBJ SelectObject(HDC dc, HGDIOBJ object) {
    if (!dc) return nullptr;
    CContextState& state = dc->state;
    // A null result means another kind, so the next one is tried. This relies on each slot already
    // holding an object, as `CreateState` ensures: an empty slot would look like a mismatch.
    if (const HGDIOBJ previous = Exchange(state.pen, object)) return previous;
    if (const HGDIOBJ previous = Exchange(state.brush, object)) return previous;
    if (const HGDIOBJ previous = Exchange(state.font, object)) return previous;
    return Exchange(state.bitmap, object);
}

HGDIOBJ GetCurrentObject(HDC dc, UINT kind) {
    if (!dc) return nullptr;
    switch (kind) {
        case OBJ_PEN:
            return dc->state.pen.get();
        case OBJ_BRUSH:
            return dc->state.brush.get();
        case OBJ_FONT:
            return dc->state.font.get();
        case OBJ_BITMAP:
            return dc->state.bitmap.get();
        default:
            return nullptr;
    }
}

int SaveDC(HDC dc) {
    if (!dc) return 0;
    // The copy shares ownership, so objects selected now survive until the state is restored or
    // dropped, even if they are deselected and deleted meanwhile.
    dc->saved.push_back(dc->state);
    return static_cast<int>(dc->saved.size());
}

BOOL RestoreDC(HDC dc, int level) {
    if (!dc || level < 1 || level > static_cast<int>(dc->saved.size())) return FALSE;
    // Level n is at index n - 1. With three saved states, level 2 restores index 1 and keeps only
    // index 0, so the next `SaveDC` returns 2 again.
    dc->state = std::move(dc->saved[level - 1]);
    dc->saved.resize(level - 1);
    return TRUE;
}

BOOL OffsetViewportOrgEx(HDC dc, int x, int y) {
    if (!dc) return FALSE;
    POINT& origin = dc->state.origin;
    // Added in 64 bits, since the sum of two ints can overflow.
    origin = {LimitToInt(LONGLONG{origin.x} + x), LimitToInt(LONGLONG{origin.y} + y)};
    return TRUE;
}

BOOL GetViewportOrgEx(HDC dc, POINT* origin) {
    if (!dc) return FALSE;
    *origin = dc->state.origin;
    return TRUE;
}

BOOL IntersectClipRect(HDC dc, int left, int top, int right, int bottom) {
    if (!dc) return FALSE;
    CContextState& state = dc->state;
    const RECT rectangle = ToPixels(state, {left, top, right, bottom});
    // Without a clip region, the rectangle is intersected with itself and becomes the region. It
    // is stored in pixels, so moving the origin later does not move it.
    state.clip = Intersect(state.clip.value_or(std::vector{rectangle}), {rectangle});
    return TRUE;
}

BOOL GetClipBox(HDC dc, RECT* box) {
    if (!dc) return FALSE;
    const CContextState& state = dc->state;
    // Converted back to callers' coordinates: with the origin at x = 10, a visible box that starts
    // at pixel 30 is reported as starting at 20. An empty box is not shifted, so that it stays (0,
    // 0, 0, 0).
    const RECT visible = GetVisibleBox(state);
    *box = IsEmpty(visible) ? RECT{}
                            : Offset(visible, -LONGLONG{state.origin.x}, -LONGLONG{state.origin.y});
    return TRUE;
}

BOOL SetTextColor(HDC dc, COLORREF color) {
    if (!dc) return FALSE;
    dc->state.textColor = color;
    return TRUE;
}

BOOL SetBkColor(HDC dc, COLORREF color) {
    if (!dc) return FALSE;
    dc->state.backgroundColor = color;
    return TRUE;
}

BOOL SetBkMode(HDC dc, int mode) {
    if (!dc) return FALSE;
    dc->state.backgroundMode = mode;
    return TRUE;
}

int SetStretchBltMode(HDC dc, int mode) {
    return dc ? std::exchange(dc->state.stretchMode, mode) : 0;
}
