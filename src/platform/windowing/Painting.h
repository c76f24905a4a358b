#pragma once

#include "platform/windowing/Windows.h"

// What of a window is out of date, and how it is painted again. GetDC and ReleaseDC stand in Gdi.h.

/// Null means the whole client area. WM_PAINT follows when the thread has nothing else to do.
BOOL InvalidateRect(HWND window, const RECT* rectangle, BOOL erase);
/// Paints what is invalid at once.
BOOL UpdateWindow(HWND window);
/// What BeginPaint would let the caller draw on, in client coordinates.
BOOL GetUpdateRgn(HWND window, HRGN region, BOOL erase);

struct PAINTSTRUCT {
    HDC hdc;
    /// Around what is to be painted, in client coordinates.
    RECT rcPaint;
};

/// Validates the window and gives a context that draws on what was invalid: not on visible siblings
/// above, nor on children when the window's style is WS_CLIPCHILDREN. Erases the background.
HDC BeginPaint(HWND window, PAINTSTRUCT* paint);
BOOL EndPaint(HWND window, const PAINTSTRUCT* paint);

/// What WM_PRINT shall draw into the context in wParam, for which the window lies at (0, 0).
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
/// Belongs to the system.
HBRUSH GetSysColorBrush(int index);
