#pragma once

#include "platform/windowing/Windows.h"

namespace Platform {

/// Limits the position and the size of a window to what fits into the signed words of messages.
RECT LimitPlace(int x, int y, int width, int height);

/// Returns the monitor that shows a point of the screen, or else the nearest one.
RECT FindMonitor(const POINT& point);

/// The extent of a place along one axis.
struct CSpan {
    LONG low;
    LONG high;
};
/// Returns the position nearest to `start` at which something of the given length fits on the
/// monitor.
int PlaceWithin(const CSpan& monitor, int length, int start);
POINT PlaceWithin(const RECT& monitor, const SIZE& size, const POINT& corner);
/// Returns a position for something of the given length: after `place`, or before it if there is
/// only room there.
int PlaceBeside(const CSpan& monitor, int length, const CSpan& place);

/// Returns the new corner of a top-level window whose size changes to `size`. The window moves only
/// if it would otherwise grow out of its monitor, and only as far as necessary.
POINT PlaceResized(const RECT& place, const SIZE& size);

struct CPlacedBar {
    HWND window;
    /// In the client coordinates of the window that has the bar.
    RECT place;
};
/// Returns the scroll bars that are shown.
std::vector<CPlacedBar> GetScrollBars(HWND window);
/// Moves the scroll bars of a window to the edges of its client area.
void PlaceScrollBars(HWND window);

/// Send WM_SIZE and WM_MOVE with the current client area.
void SendSize(HWND window);
void SendMove(HWND window);
/// Moves the scroll bars, and sends WM_MOVE and WM_SIZE if the position or the size of the client
/// area differs from `before`, which is in the client coordinates of the parent.
void SendPlaceChange(HWND window, const RECT& before);

}  // namespace Platform
