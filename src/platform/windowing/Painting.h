#pragma once

#include "platform/windowing/Windows.h"

// Invalidates and paints windows. `GetDC` and `ReleaseDC` are in Gdi.h.

/// A null `rectangle` means the whole client area. The window gets WM_PAINT after the posted
/// messages and the input, or earlier if these take too long.
BOOL InvalidateRect(HWND window, const RECT* rectangle, BOOL erase);
/// Paints the invalid area at once, if there is one.
BOOL UpdateWindow(HWND window);
/// Gets the area that `BeginPaint` would allow the caller to paint, in client coordinates.
BOOL GetUpdateRgn(HWND window, HRGN region, BOOL erase);

struct PAINTSTRUCT {
    HDC hdc;
    /// The smallest rectangle around the area to paint, in client coordinates.
    RECT rcPaint;
};

/// Validates the window and returns a context for the area that was invalid. The siblings above the
/// window are excluded and, with the style WS_CLIPCHILDREN, also its children. Erases the
/// background first if the invalidation requested that.
HDC BeginPaint(HWND window, PAINTSTRUCT* paint);
BOOL EndPaint(HWND window, const PAINTSTRUCT* paint);

/// Flags in the lParam of WM_PRINT. The wParam is the context, where the window is drawn at (0, 0).
constexpr LPARAM PRF_CHECKVISIBLE = 0x01;
constexpr LPARAM PRF_NONCLIENT = 0x02;
constexpr LPARAM PRF_CLIENT = 0x04;
constexpr LPARAM PRF_ERASEBKGND = 0x08;

constexpr int COLOR_WINDOW = 5;
constexpr int COLOR_WINDOWTEXT = 8;
constexpr int COLOR_HIGHLIGHT = 13;
constexpr int COLOR_HIGHLIGHTTEXT = 14;
constexpr int COLOR_BTNFACE = 15;
constexpr int COLOR_GRAYTEXT = 17;
constexpr int COLOR_BTNTEXT = 18;
constexpr int COLOR_INFOTEXT = 23;
constexpr int COLOR_INFOBK = 24;
COLORREF GetSysColor(int index);
/// The system owns the brush.
HBRUSH GetSysColorBrush(int index);
