#pragma once

#include "core/CharString.h"
#include "core/Geometry.h"
#include "platform/windowing/Windows.h"

namespace Orvel::GUI {

class IWidget;

// Small things to ask of any window, also of those that are none of the toolkit's.

bool IsChildWindow(HWND window);
/// The first window upwards that is no child.
HWND GetTopLevelWindow(HWND window);

/// On the screen, with its frame.
Core::C2DRectangle GetWindowRectangle(HWND window);
/// Its place inside the window, and its size.
Core::C2DRectangle GetWindowClientArea(HWND window);
/// A null window stands for the screen.
Core::C2DPoint ScreenToClient(HWND window, const Core::C2DPoint& point);
Core::C2DPoint ClientToScreen(HWND window, const Core::C2DPoint& point);
/// On the screen.
Core::C2DPoint GetPointerPosition();

Core::CCharString GetWindowTextString(HWND window);
/// Gives the window the size at which its client area is as large as this.
void SetClientSize(HWND window, const Core::C2DSize& size);

/// The index is `GWL_STYLE` or `GWL_EXSTYLE`.
void SetStyle(HWND window, int index, DWORD style, bool set);
bool HasStyle(HWND window, int index, DWORD style);
/// Also true while a window further up is hidden.
inline bool IsShownInParent(HWND window) { return HasStyle(window, GWL_STYLE, WS_VISIBLE); }
/// From 0 to 1. Only an opaque window is not layered.
void SetLayeredAlpha(HWND window, float opacity);
/// In the z-order; `HWND_TOP` and the like count too.
void PlaceBelow(HWND window, HWND sibling);

/// The widget that is bound to the window; null when there is none.
IWidget* GetWidgetObject(HWND window);
inline bool IsFrameworkWidget(HWND window) { return GetWidgetObject(window); }
/// The same, or a new widget around a foreign window, which goes with that. Null without a window.
IWidget* GetWidgetFromHandle(HWND window);
/// Moves a child to another window.
void SetParentWindow(HWND child, HWND parent);

/// Whether the window lies in the active top-level window.
bool IsInActiveWindow(HWND window);
/// Has the transparent widgets above the window, among its siblings, painted again where they lie
/// over the rectangle, which is on the screen.
void InvalidateTransparentSiblings(HWND window, const Core::C2DRectangle& rectangle);

}  // namespace Orvel::GUI
