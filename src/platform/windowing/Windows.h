#pragma once

#include "platform/windowing/Messages.h"

// Windows, their classes, their tree, and their positions and sizes. An HWND is a number that is
// never reused, so functions can safely be called for a window that was destroyed. A window belongs
// to the thread that created it.

using WNDPROC = LRESULT (*)(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

/// The window also gets the messages for double clicks, such as WM_LBUTTONDBLCLK.
constexpr UINT CS_DBLCLKS = 8;

struct WNDCLASSA {
    UINT style;
    WNDPROC lpfnWndProc;
    HMODULE hInstance;
    /// Fills the background; null if the window does that itself.
    HBRUSH hbrBackground;
    const char* lpszClassName;
};

/// Returns false if the name is already used.
BOOL RegisterClassA(const WNDCLASSA* description);
/// Returns false if a window of the class exists, or if the class belongs to another module.
BOOL UnregisterClassA(const char* className, HMODULE instance);

constexpr DWORD WS_POPUP = 0x80000000;
constexpr DWORD WS_CHILD = 0x40000000;
constexpr DWORD WS_VISIBLE = 0x10000000;
constexpr DWORD WS_DISABLED = 0x08000000;
constexpr DWORD WS_CLIPSIBLINGS = 0x04000000;
constexpr DWORD WS_CLIPCHILDREN = 0x02000000;
constexpr DWORD WS_TABSTOP = 0x00010000;
/// The user can change the size of the top-level window.
constexpr DWORD WS_THICKFRAME = 0x00040000;
constexpr DWORD WS_OVERLAPPEDWINDOW = 0x00CF0000;

// The scroll bars of a window.
constexpr int SB_HORZ = 0;
constexpr int SB_VERT = 1;

constexpr DWORD WS_EX_TOPMOST = 0x00000008;
constexpr DWORD WS_EX_TOOLWINDOW = 0x00000080;
/// A child with a frame of 2 pixels.
constexpr DWORD WS_EX_CLIENTEDGE = 0x00000200;
constexpr DWORD WS_EX_LAYERED = 0x00080000;
/// The user cannot activate the window, and window managers ignore it.
constexpr DWORD WS_EX_NOACTIVATE = 0x08000000;

/// Lets the system choose the position or the size, which are 0 for a child.
constexpr int CW_USEDEFAULT = INT32_MIN;

/// With WS_CHILD, creates a child in the client area of `parent`, below its siblings. Otherwise,
/// creates a top-level window above the others; the top-level window of `parent`, if there is one,
/// owns it and stays below it. Sends WM_CREATE, WM_SIZE and WM_MOVE. If WM_CREATE returns -1,
/// destroys the window and returns null. Width and height are limited to 32767 pixels.
HWND CreateWindowExA(DWORD extendedStyle, const char* className, const char* title, DWORD style,
                     int x, int y, int width, int height, HWND parent, void* createParams);
/// Also destroys the children and the owned windows. Works only on the window's thread.
BOOL DestroyWindow(HWND window);
BOOL IsWindow(HWND window);

constexpr int GWLP_WNDPROC = -4;
constexpr int GWL_STYLE = -16;
constexpr int GWL_EXSTYLE = -20;
constexpr int GWLP_USERDATA = -21;
std::intptr_t GetWindowLongPtrA(HWND window, int index);
/// Returns the previous value.
std::intptr_t SetWindowLongPtrA(HWND window, int index, std::intptr_t value);
LRESULT CallWindowProcA(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT DefWindowProcA(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

/// These functions store pointers in a window under names. The last two return null if there is no
/// pointer with this name.
BOOL SetPropA(HWND window, const char* name, void* value);
void* GetPropA(HWND window, const char* name);
void* RemovePropA(HWND window, const char* name);

BOOL SetWindowTextA(HWND window, const char* text);
/// In bytes, without the terminating zero.
int GetWindowTextLengthA(HWND window);
/// Writes at most `size` bytes, including the terminating zero, and returns the length without it.
int GetWindowTextA(HWND window, char* text, int size);

/// Returns null for a top-level window.
HWND GetParent(HWND window);
/// Moves a child to another parent, on top of its children. Returns the previous parent.
HWND SetParent(HWND child, HWND parent);

constexpr UINT GW_HWNDFIRST = 0;
constexpr UINT GW_HWNDLAST = 1;
constexpr UINT GW_HWNDNEXT = 2;
constexpr UINT GW_HWNDPREV = 3;
constexpr UINT GW_OWNER = 4;
constexpr UINT GW_CHILD = 5;
/// The first of several siblings is the topmost.
HWND GetWindow(HWND window, UINT relation);

inline const HWND HWND_TOP = nullptr;
inline const HWND HWND_BOTTOM = reinterpret_cast<HWND>(std::intptr_t{1});
inline const HWND HWND_TOPMOST = reinterpret_cast<HWND>(std::intptr_t{-1});

constexpr UINT SWP_NOSIZE = 0x0001;
constexpr UINT SWP_NOMOVE = 0x0002;
constexpr UINT SWP_NOZORDER = 0x0004;
// These flags have no effect: `SetWindowPos` never activates a window or moves its owner, and the
// areas that it uncovers are always painted later.
constexpr UINT SWP_NOREDRAW = 0x0008;
constexpr UINT SWP_NOACTIVATE = 0x0010;
constexpr UINT SWP_NOCOPYBITS = 0x0100;
constexpr UINT SWP_NOOWNERZORDER = 0x0200;
constexpr UINT SWP_DEFERERASE = 0x2000;
constexpr UINT SWP_ASYNCWINDOWPOS = 0x4000;
/// Moves the window below the sibling `insertAfter`, or to the top or bottom. If `insertAfter` is
/// the window itself or no sibling, the order does not change.
BOOL SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags);
/// `repaint` has no effect: the areas that are uncovered are always painted.
BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint);
/// Converts the rectangle of a client area to that of the whole window. Only children have frames.
BOOL AdjustWindowRectEx(RECT* rectangle, DWORD style, DWORD extendedStyle);

/// In screen coordinates.
BOOL GetWindowRect(HWND window, RECT* rectangle);
/// The client area begins at (0, 0).
BOOL GetClientRect(HWND window, RECT* rectangle);
BOOL ClientToScreen(HWND window, POINT* point);
BOOL ScreenToClient(HWND window, POINT* point);

constexpr int SW_HIDE = 0;
constexpr int SW_SHOWNORMAL = 1;
constexpr int SW_SHOWNOACTIVATE = 4;
constexpr int SW_SHOW = 5;
/// Returns whether the window was shown before. Showing a top-level window also activates it,
/// except with SW_SHOWNOACTIVATE.
BOOL ShowWindow(HWND window, int command);
/// Whether the window and all its parents are shown.
BOOL IsWindowVisible(HWND window);
/// Returns whether the window was disabled before.
BOOL EnableWindow(HWND window, BOOL enable);
BOOL IsWindowEnabled(HWND window);

constexpr DWORD LWA_ALPHA = 2;
/// Sets the opacity of a top-level window, which must have the style WS_EX_LAYERED.
BOOL SetLayeredWindowAttributes(HWND window, COLORREF unused, BYTE alpha, DWORD flags);
/// Only `alpha` is written; `unused` and `flags` may be null.
BOOL GetLayeredWindowAttributes(HWND window, COLORREF* unused, BYTE* alpha, DWORD* flags);

constexpr int SM_CXSCREEN = 0;
constexpr int SM_CYSCREEN = 1;
int GetSystemMetrics(int index);
