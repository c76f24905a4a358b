#pragma once

#include "platform/windowing/Messages.h"

// Windows: their classes, their tree and where they lie. An HWND is a number that is never used
// again, so that asking for a window that is gone is safe. A window belongs to the thread that
// created it.

using WNDPROC = LRESULT (*)(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

/// The window also gets WM_LBUTTONDBLCLK and the like.
constexpr UINT CS_DBLCLKS = 8;

struct WNDCLASSA {
    UINT style;
    WNDPROC lpfnWndProc;
    HMODULE hInstance;
    /// Fills the background; null when the window does so itself.
    HBRUSH hbrBackground;
    const char* lpszClassName;
};

/// False when the name is taken.
BOOL RegisterClassA(const WNDCLASSA* description);
/// False while a window of the class exists, and for a class of another module.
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

// The bars that scroll a window.
constexpr int SB_HORZ = 0;
constexpr int SB_VERT = 1;

constexpr DWORD WS_EX_TOPMOST = 0x00000008;
constexpr DWORD WS_EX_TOOLWINDOW = 0x00000080;
/// A child with a frame of 2 pixels.
constexpr DWORD WS_EX_CLIENTEDGE = 0x00000200;
constexpr DWORD WS_EX_LAYERED = 0x00080000;
/// The user never activates the window, and no window manager touches it.
constexpr DWORD WS_EX_NOACTIVATE = 0x08000000;

/// A size that the system chooses: 0 for a child.
constexpr int CW_USEDEFAULT = INT32_MIN;

/// A child lies in the client area of its parent, below its siblings. Any other window lies on top
/// of all, and above the one that owns it: the top-level window of `parent`. Sends WM_CREATE, which
/// may refuse with -1, WM_SIZE and WM_MOVE. No side is longer than 32767 pixels.
HWND CreateWindowExA(DWORD extendedStyle, const char* className, const char* title, DWORD style,
                     int x, int y, int width, int height, HWND parent, void* createParams);
/// Destroys the children and the owned windows too. Only on the window's thread.
BOOL DestroyWindow(HWND window);
BOOL IsWindow(HWND window);

constexpr int GWLP_WNDPROC = -4;
constexpr int GWL_STYLE = -16;
constexpr int GWL_EXSTYLE = -20;
constexpr int GWLP_USERDATA = -21;
std::intptr_t GetWindowLongPtrA(HWND window, int index);
/// Returns the value before.
std::intptr_t SetWindowLongPtrA(HWND window, int index, std::intptr_t value);
LRESULT CallWindowProcA(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT DefWindowProcA(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

/// Pointers that a window keeps by name; null when there is none.
BOOL SetPropA(HWND window, const char* name, void* value);
void* GetPropA(HWND window, const char* name);
void* RemovePropA(HWND window, const char* name);

BOOL SetWindowTextA(HWND window, const char* text);
/// In bytes, without the final 0.
int GetWindowTextLengthA(HWND window);
/// Writes at most `size` bytes, the final 0 among them, and returns their number without it.
int GetWindowTextA(HWND window, char* text, int size);

/// Null for a window that is no child.
HWND GetParent(HWND window);
/// Moves a child to another window, on top of the children there; returns the parent before.
HWND SetParent(HWND child, HWND parent);

constexpr UINT GW_HWNDFIRST = 0;
constexpr UINT GW_HWNDLAST = 1;
constexpr UINT GW_HWNDNEXT = 2;
constexpr UINT GW_HWNDPREV = 3;
constexpr UINT GW_OWNER = 4;
constexpr UINT GW_CHILD = 5;
/// The first window is the topmost.
HWND GetWindow(HWND window, UINT relation);

inline const HWND HWND_TOP = nullptr;
inline const HWND HWND_BOTTOM = reinterpret_cast<HWND>(std::intptr_t{1});
inline const HWND HWND_TOPMOST = reinterpret_cast<HWND>(std::intptr_t{-1});

constexpr UINT SWP_NOSIZE = 0x0001;
constexpr UINT SWP_NOMOVE = 0x0002;
constexpr UINT SWP_NOZORDER = 0x0004;
// These change nothing: no window is ever activated by its place, nor is its owner moved, and what
// a change uncovers is always painted later.
constexpr UINT SWP_NOREDRAW = 0x0008;
constexpr UINT SWP_NOACTIVATE = 0x0010;
constexpr UINT SWP_NOCOPYBITS = 0x0100;
constexpr UINT SWP_NOOWNERZORDER = 0x0200;
constexpr UINT SWP_DEFERERASE = 0x2000;
constexpr UINT SWP_ASYNCWINDOWPOS = 0x4000;
/// Puts the window below `insertAfter`, a sibling; itself and others change nothing.
BOOL SetWindowPos(HWND window, HWND insertAfter, int x, int y, int width, int height, UINT flags);
/// Always repaints.
BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint);
/// Turns a client area into its window. Only children have frames.
BOOL AdjustWindowRectEx(RECT* rectangle, DWORD style, DWORD extendedStyle);

/// On the screen.
BOOL GetWindowRect(HWND window, RECT* rectangle);
/// From (0, 0).
BOOL GetClientRect(HWND window, RECT* rectangle);
BOOL ClientToScreen(HWND window, POINT* point);
BOOL ScreenToClient(HWND window, POINT* point);

constexpr int SW_HIDE = 0;
constexpr int SW_SHOWNORMAL = 1;
constexpr int SW_SHOWNOACTIVATE = 4;
constexpr int SW_SHOW = 5;
/// Returns whether the window was shown before. SW_SHOWNORMAL activates a top-level window.
BOOL ShowWindow(HWND window, int command);
/// Whether the window and all its parents are shown.
BOOL IsWindowVisible(HWND window);
/// Returns whether the window was disabled before.
BOOL EnableWindow(HWND window, BOOL enable);
BOOL IsWindowEnabled(HWND window);

constexpr DWORD LWA_ALPHA = 2;
/// Mixes a whole top-level window, whose style is WS_EX_LAYERED, with what lies below.
BOOL SetLayeredWindowAttributes(HWND window, COLORREF unused, BYTE alpha, DWORD flags);
/// The first and the last pointer may be null and are not written to.
BOOL GetLayeredWindowAttributes(HWND window, COLORREF* unused, BYTE* alpha, DWORD* flags);

constexpr int SM_CXSCREEN = 0;
constexpr int SM_CYSCREEN = 1;
int GetSystemMetrics(int index);
