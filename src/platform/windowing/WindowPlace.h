#pragma once

#include "platform/windowing/Windows.h"

namespace Platform {

/// Messages carry places in signed words, which every window keeps to.
RECT LimitPlace(int x, int y, int width, int height);

/// The monitor that shows a point of the screen, or else the nearest one.
RECT FindMonitor(const POINT& point);

/// One axis of a place.
struct CSpan {
    LONG low;
    LONG high;
};
/// Where something of that length begins on a monitor: there, or as near as there is room.
int PlaceWithin(const CSpan& monitor, int length, int start);
POINT PlaceWithin(const RECT& monitor, const SIZE& size, const POINT& corner);
/// Something of that length begins behind a place, or else ends before it.
int PlaceBeside(const CSpan& monitor, int length, const CSpan& place);

/// Returns the corner of a top-level window that gets another size. The window moves only as far as
/// it would otherwise grow out of its monitor.
POINT PlaceResized(const RECT& place, const SIZE& size);

struct CPlacedBar {
    HWND window;
    /// In the client coordinates of the window that has the bar.
    RECT place;
};
/// The shown ones.
std::vector<CPlacedBar> GetScrollBars(HWND window);
/// Puts the bars that the window has beside its client area.
void PlaceScrollBars(HWND window);

/// Send WM_SIZE and WM_MOVE with the client area that the window has.
void SendSize(HWND window);
void SendMove(HWND window);
/// The same for what has changed since the client area, in that of the parent, was the given one.
void SendPlaceChange(HWND window, const RECT& before);

}  // namespace Platform
