#pragma once

#include "core/CharString.h"
#include "core/Geometry.h"
#include "platform/windowing/Windows.h"

namespace Orvel::GUI {

class IWidget;

// Functions for any window, even one that was not created by the framework.

bool IsChildWindow(HWND window);
/// Returns the outermost parent of the window, or the window itself if it has no parent.
HWND GetTopLevelWindow(HWND window);

/// Returns the rectangle of the window, including its frame, in screen coordinates.
Core::C2DRectangle GetWindowRectangle(HWND window);
/// Returns the client area, relative to the corner of the window's frame.
Core::C2DRectangle GetWindowClientArea(HWND window);
/// If `window` is null, these return the point unchanged.
Core::C2DPoint ScreenToClient(HWND window, const Core::C2DPoint& point);
Core::C2DPoint ClientToScreen(HWND window, const Core::C2DPoint& point);
/// In screen coordinates.
Core::C2DPoint GetPointerPosition();

Core::CCharString GetWindowTextString(HWND window);
/// Resizes the window so that its client area has this size.
void SetClientSize(HWND window, const Core::C2DSize& size);

/// `index` is `GWL_STYLE` or `GWL_EXSTYLE`.
void SetStyle(HWND window, int index, DWORD style, bool set);
bool HasStyle(HWND window, int index, DWORD style);
/// Returns whether the window itself is shown, even if one of its parents is hidden.
inline bool IsShownInParent(HWND window) { return HasStyle(window, GWL_STYLE, WS_VISIBLE); }
/// `opacity` is in [0, 1]. A window that is not opaque becomes a layered window.
void SetLayeredAlpha(HWND window, float opacity);
/// Moves the window in the z-order. `sibling` may also be a constant such as `HWND_TOP`.
void PlaceBelow(HWND window, HWND sibling);

/// Returns the widget of the window, or null if there is none.
IWidget* GetWidgetObject(HWND window);
inline bool IsFrameworkWidget(HWND window) { return GetWidgetObject(window); }
/// Returns the widget of the window. If the window has none, creates one, which is deleted with the
/// window. Returns null if the window does not exist.
IWidget* GetWidgetFromHandle(HWND window);
/// Moves a child window to another parent.
void SetParentWindow(HWND child, HWND parent);

/// Returns whether the window is inside the active top-level window, or is this window.
bool IsInActiveWindow(HWND window);
/// Repaints the transparent siblings above the window where they overlap `rectangle`, which is in
/// screen coordinates.
void InvalidateTransparentSiblings(HWND window, const Core::C2DRectangle& rectangle);

}  // namespace Orvel::GUI
