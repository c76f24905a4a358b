#pragma once

#include "platform/windowing/Windows.h"

namespace Platform {

/// Messages carry places in signed words, which every window keeps to.
RECT LimitPlace(int x, int y, int width, int height);

/// Where something of that length lies on one axis of the screen: behind an interval, before it, or
/// as near as there is room.
int PlaceBeside(int low, int high, int length, int screen);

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
void TellSize(HWND window);
void TellPosition(HWND window);
/// The same for what has changed since the client area, in that of the parent, was the given one.
void TellChange(HWND window, const RECT& before);

}  // namespace Platform
