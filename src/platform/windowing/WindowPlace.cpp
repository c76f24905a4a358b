/*
 * Works out positions on the monitors and implements the Win32 calls that place, show, enable and
 * measure windows. Those calls find their window through CLockedWindow, which holds the global
 * lock while it exists. The lock is not recursive, so calls that send messages or set the focus
 * end the locked block first and go on with the handle alone. A move runs through SetWindowPos,
 * which notes the old client area, changes the window during a CRearrangement and passes the old
 * area to SendPlaceChange.
 */
#include "platform/windowing/WindowPlace.h"

#include "platform/windowing/Input.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <ranges>

using namespace Platform;

namespace {

/// Returns an empty rectangle if the window does not exist.
RECT GetClientPlace(HWND window) {
    const CLockedWindow object(window);
    return object ? object->GetClientPlace() : RECT{};
}

/// Adds the screen position of the client area to the point, or subtracts it if `sign` is -1.
BOOL MovePoint(HWND window, POINT* point, int sign) {
    const CLockedWindow object(window);
    if (!object) return FALSE;
    // The sums are formed in 64 bits and then limited, so extreme points do not overflow. With the
    // origin at (100, 50) and a sign of -1, the point (110, 60) becomes (10, 10).
    const POINT origin = object->GetOrigin();
    *point = {LimitToInt(point->x + LONGLONG{origin.x} * sign),
              LimitToInt(point->y + LONGLONG{origin.y} * sign)};
    return TRUE;
}

/// Returns the first window that is not a scroll bar of its parent, or null.
template <class TWindows>
HWND GetFirst(const TWindows& windows) {
    // The search follows the order of the range, so GetWindow can search upwards by passing a
    // reversed view.
    const auto first = std::ranges::find(windows, false, &CWindowObject::isInFrame);
    return first == windows.end() ? nullptr : (*first)->handle;
}

/// Changes one bit of the style; returns whether it was set.
bool ChangeStyle(CWindowObject& window, DWORD bit, bool set) {
    const bool wasSet = window.style & bit;
    // Nothing is invalidated here. ShowWindow therefore creates a CRearrangement before it changes
    // WS_VISIBLE.
    window.style = set ? window.style | bit : window.style & ~bit;
    return wasSet;
}

}  // namespace

RECT Platform::LimitPlace(int x, int y, int width, int height) {
    // The right and bottom edges are derived from the limited corner, so the size survives when
    // the corner is cut: x = 40000 with width 100 gives 32767 to 32867. A negative size becomes 0.
    const LONG left = std::clamp<LONG>(x, INT16_MIN, INT16_MAX);
    const LONG top = std::clamp<LONG>(y, INT16_MIN, INT16_MAX);
    return {left, top, left + std::clamp<LONG>(width, 0, INT16_MAX),
            top + std::clamp<LONG>(height, 0, INT16_MAX)};
}

RECT Platform::FindMonitor(const POINT& point) {
    const auto getGap = [](LONGLONG value, LONG low, LONG high) {
        // `high` is exclusive: for a monitor from 0 to 1920, the gap is 0 at 1919 and 1 at 1920.
        return std::max<LONGLONG>({low - value, value - high + 1, 0});
    };
    const auto getDistance = [&](const RECT& monitor) {
        return getGap(point.x, monitor.left, monitor.right) +
               getGap(point.y, monitor.top, monitor.bottom);
    };
    // This takes the lock, so a thread that already holds it must not call this function or
    // PlaceResized. The list must not be empty, which SetScreen ensures; of equally near monitors,
    // the first wins.
    const CLockedSystem system;
    return *std::ranges::min_element(system->monitors, {}, getDistance);
}

int Platform::PlaceWithin(const CSpan& monitor, int length, int start) {
    // The inner maximum keeps the upper limit from falling below the lower one, which std::clamp
    // does not allow. Something longer than the monitor thus starts at its low edge.
    return std::clamp<int>(start, monitor.low, std::max(monitor.high - length, monitor.low));
}

POINT Platform::PlaceWithin(const RECT& monitor, const SIZE& size, const POINT& corner) {
    return {PlaceWithin({monitor.left, monitor.right}, size.cx, corner.x),
            PlaceWithin({monitor.top, monitor.bottom}, size.cy, corner.y)};
}

int Platform::PlaceBeside(const CSpan& monitor, int length, const CSpan& place) {
    // On a monitor from 0 to 1000, a length of 200 beside 850 to 900 would end at 1100, so it goes
    // before, at 650. If neither side has room, it goes after, and PlaceWithin pushes it back over
    // `place`.
    const bool isBefore = place.high + length > monitor.high && place.low - length >= monitor.low;
    return PlaceWithin(monitor, length, isBefore ? place.low - length : place.high);
}

POINT Platform::PlaceResized(const RECT& place, const SIZE& size) {
    const RECT monitor =
        FindMonitor({(place.left + place.right) / 2, (place.top + place.bottom) / 2});
    const auto getStart = [](const CSpan& room, int length, const CSpan& previous) {
        // If a part of the window is outside the monitor already, it may stay there.
        const LONG end = std::max(room.high, previous.high);
        // In a room from 0 to 1000, a window from 600 to 900 that grows to 500 moves to 500. At a
        // length of 1200 it starts at 0 and sticks out at the high end. The outer minimum means
        // that it never moves towards the high end.
        return std::min(previous.low, std::max(end - length, room.low));
    };
    // Keep room for the title, which is above `place`: without it, the user could not move a window
    // that is too tall.
    constexpr LONG kTitleHeight = 40;
    const CSpan rows{monitor.top + kTitleHeight, monitor.bottom};
    return {getStart({monitor.left, monitor.right}, size.cx, {place.left, place.right}),
            getStart(rows, size.cy, {place.top, place.bottom})};
}

void Platform::SendSize(HWND window) {
    // The helper has released the lock when it returns, so the window procedure can take it during
    // SendMessageA.
    const auto [left, top, right, bottom] = GetClientPlace(window);
    SendMessageA(window, WM_SIZE, 0, MAKELPARAM(right - left, bottom - top));
}

void Platform::SendMove(HWND window) {
    const RECT place = GetClientPlace(window);
    SendMessageA(window, WM_MOVE, 0, MAKELPARAM(place.left, place.top));
}

void Platform::SendPlaceChange(HWND window, const RECT& before) {
    // Both comparisons are made before a message goes out, since a handler may move the window
    // again. SendMove and SendSize read the place anew and so report the latest one.
    const RECT after = GetClientPlace(window);
    const bool isMoved = after.left != before.left || after.top != before.top;
    const bool isResized = after.right - after.left != before.right - before.left ||
                           after.bottom - after.top != before.bottom - before.top;
    PlaceScrollBars(window);
    if (isMoved) SendMove(window);
    if (isResized) SendSize(window);
}

HWND GetParent(HWND window) {
    const CLockedWindow object(window);
    // The parent of a top-level window is the screen, whose handle is null, so the result is the
    // same as for a missing window.
    return object ? object->parent->handle : nullptr;
}

HWND SetParent(HWND child, HWND parent) {
    const CLockedWindow object(child);
    if (!object || object->IsTopLevel()) return nullptr;
    CWindowObject* const target = object.system->Find(parent);
    // `Contains` also covers the child itself. Without this check, the tree could get a cycle.
    if (!target || target->dying || object->Contains(target)) return nullptr;

    const HWND previous = object->parent->handle;
    // This must exist before Unlink, while the child is still at its old position in the tree.
    // `place` keeps its numbers, which count from the client area of the new parent afterwards.
    const CRearrangement change(*object);
    object->Unlink();
    object->parent = target;
    target->children.insert(target->children.begin(), &*object);
    // If the focus moves with the child, activate the new top-level window.
    CWindowSystem& system = *object.system;
    if (object->Contains(system.Find(system.focus))) system.Activate(target->GetTopLevel());
    return previous;
}

HWND GetWindow(HWND window, UINT relation) {
    const CLockedWindow object(window);
    if (!object) return nullptr;
    const std::vector<CWindowObject*>& siblings = object->parent->children;
    switch (relation) {
        case GW_HWNDFIRST:
            return GetFirst(siblings);
        case GW_HWNDLAST:
            return GetFirst(siblings | std::views::reverse);
        case GW_HWNDNEXT:
            return GetFirst(siblings | std::views::drop(object->GetIndex() + 1));
        case GW_HWNDPREV:
            // For index 3, the view yields the siblings 2, 1, 0, so the nearest one above comes
            // first.
            return GetFirst(siblings | std::views::take(object->GetIndex()) | std::views::reverse);
        case GW_OWNER:
            return object->owner;
        case GW_CHILD:
            return GetFirst(object->children);
        default:
            return nullptr;
    }
}

BOOL SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags) {
    RECT before;
    {
        // The block releases the lock before SendPlaceChange, which locks again. `change` is
        // destroyed before `object`, so the areas are invalidated while the lock is still held.
        const CLockedWindow object(window);
        if (!object) return FALSE;
        before = object->GetClientPlace();
        const CRearrangement change(*object);
        const RECT& place = object->place;
        if (flags & SWP_NOMOVE) {
            x = place.left;
            y = place.top;
        }
        if (flags & SWP_NOSIZE) {
            width = place.right - place.left;
            height = place.bottom - place.top;
        }
        object->place = LimitPlace(x, y, width, height);
        if (!(flags & SWP_NOMOVE)) object->hasPosition = true;
        // HWND_TOP is null, so a null `insertAfter` raises the window unless SWP_NOZORDER is set,
        // as it is by MoveWindow.
        if (!(flags & SWP_NOZORDER)) object->Restack(insertAfter);
    }
    SendPlaceChange(window, before);
    return TRUE;
}

BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL) {
    return SetWindowPos(window, nullptr, x, y, width, height, SWP_NOZORDER | SWP_NOACTIVATE);
}

BOOL AdjustWindowRectEx(RECT* rectangle, DWORD style, DWORD extendedStyle) {
    // For such a child, a client area of (0, 0, 100, 50) becomes (-2, -2, 102, 52). Other
    // rectangles stay as they are.
    if (style & WS_CHILD && extendedStyle & WS_EX_CLIENTEDGE) {
        *rectangle = {rectangle->left - kFrameWidth, rectangle->top - kFrameWidth,
                      rectangle->right + kFrameWidth, rectangle->bottom + kFrameWidth};
    }
    return TRUE;
}

BOOL GetWindowRect(HWND window, RECT* rectangle) {
    const CLockedWindow object(window);
    if (!object) return FALSE;
    // The bounds count from the client area, so its origin on the screen is the right offset even
    // for a window with a frame.
    const POINT origin = object->GetOrigin();
    *rectangle = Offset(object->GetBounds(), origin.x, origin.y);
    return TRUE;
}

BOOL GetClientRect(HWND window, RECT* rectangle) {
    const CLockedWindow object(window);
    if (!object) return FALSE;
    *rectangle = object->GetClient();
    return TRUE;
}

BOOL ClientToScreen(HWND window, POINT* point) { return MovePoint(window, point, 1); }

BOOL ScreenToClient(HWND window, POINT* point) { return MovePoint(window, point, -1); }

BOOL ShowWindow(HWND window, int command) {
    const bool show = command != SW_HIDE;
    bool wasShown;
    HWND toActivate = nullptr;
    {
        const CLockedWindow object(window);
        // A window that is being destroyed can still be hidden, but not shown again.
        if (!object || (show && object->dying)) return FALSE;
        const CRearrangement change(*object);
        wasShown = ChangeStyle(*object, WS_VISIBLE, show);
        const bool activates = show && command != SW_SHOWNOACTIVATE && object->IsTopLevel() &&
                               object.system->active != window;
        if (activates) toActivate = window;
    }
    // The handle was noted under the lock, and the focus is set after its release. The result is
    // the window's own earlier WS_VISIBLE bit, whatever the state of its parents.
    if (toActivate) SetFocus(toActivate);
    if (!show && wasShown) ReleaseInput(window);
    return wasShown;
}

BOOL IsWindowVisible(HWND window) {
    const CLockedWindow object(window);
    return object && object->IsVisible();
}

BOOL EnableWindow(HWND window, BOOL enable) {
    bool wasDisabled;
    {
        const CLockedWindow object(window);
        if (!object) return FALSE;
        wasDisabled = ChangeStyle(*object, WS_DISABLED, !enable);
    }
    // This holds only if the state changes: disabling an enabled window compares false with true.
    // Input is released before the window hears of the change through WM_ENABLE.
    if (wasDisabled != !enable) {
        if (!enable) ReleaseInput(window);
        SendMessageA(window, WM_ENABLE, enable != FALSE, 0);
    }
    return wasDisabled;
}

BOOL IsWindowEnabled(HWND window) {
    const CLockedWindow object(window);
    // Unlike IsWindowVisible, this looks at the window alone and ignores its parents.
    return object && !(object->style & WS_DISABLED);
}

BOOL SetLayeredWindowAttributes(HWND window, COLORREF, BYTE alpha, DWORD flags) {
    const CLockedWindow object(window);
    if (!object || !(object->extendedStyle & WS_EX_LAYERED)) return FALSE;
    if (flags & LWA_ALPHA) object->alpha = alpha;
    return TRUE;
}

BOOL GetLayeredWindowAttributes(HWND window, COLORREF*, BYTE* alpha, DWORD*) {
    const CLockedWindow object(window);
    if (!object || !(object->extendedStyle & WS_EX_LAYERED)) return FALSE;
    *alpha = object->alpha;
    return TRUE;
}

int GetSystemMetrics(int index) {
    // The temporary lock lasts until the place is copied. SetScreen puts the screen at (0, 0), so
    // the right and bottom edges equal its width and height.
    const RECT screen = CLockedSystem()->screen.place;
    switch (index) {
        case SM_CXSCREEN:
            return screen.right;
        case SM_CYSCREEN:
            return screen.bottom;
        default:
            return 0;
    }
}
