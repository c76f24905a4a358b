#pragma once

#include "platform/windowing/Messages.h"

// Decides which window gets the keys and the mouse. One window of the desktop has the focus, and
// one may capture the mouse. Both can only be set on the thread of the window that gets them.

/// Gives the window the focus and activates its top-level window, even if that is hidden. Null
/// removes the focus. Returns the window that had the focus before. A disabled window does not get
/// the focus.
HWND SetFocus(HWND window);
HWND GetFocus();
HWND GetActiveWindow();

/// Returns a negative number if the key or mouse button is down, as of the last input message.
SHORT GetKeyState(int virtualKey);

constexpr int VK_LBUTTON = 0x01;
constexpr int VK_RBUTTON = 0x02;
constexpr int VK_MBUTTON = 0x04;
constexpr int VK_BACK = 0x08;
constexpr int VK_TAB = 0x09;
constexpr int VK_RETURN = 0x0D;
/// VK_SHIFT, VK_CONTROL and VK_MENU each mean the left key and the right one.
constexpr int VK_SHIFT = 0x10;
constexpr int VK_CONTROL = 0x11;
/// The Alt key.
constexpr int VK_MENU = 0x12;
constexpr int VK_ESCAPE = 0x1B;
constexpr int VK_SPACE = 0x20;
constexpr int VK_PRIOR = 0x21;
constexpr int VK_NEXT = 0x22;
constexpr int VK_END = 0x23;
constexpr int VK_HOME = 0x24;
constexpr int VK_LEFT = 0x25;
constexpr int VK_UP = 0x26;
constexpr int VK_RIGHT = 0x27;
constexpr int VK_DOWN = 0x28;
constexpr int VK_INSERT = 0x2D;
constexpr int VK_DELETE = 0x2E;
constexpr int VK_F1 = 0x70;
/// A key without a virtual key of its own, known only by the text that it types.
constexpr int VK_PACKET = 0xE7;

/// Answers to WM_GETDLGCODE.
constexpr LRESULT DLGC_WANTARROWS = 0x0001;
constexpr LRESULT DLGC_WANTTAB = 0x0002;
constexpr LRESULT DLGC_WANTALLKEYS = 0x0004;
constexpr LRESULT DLGC_HASSETSEL = 0x0008;
constexpr LRESULT DLGC_DEFPUSHBUTTON = 0x0010;
constexpr LRESULT DLGC_UNDEFPUSHBUTTON = 0x0020;
constexpr LRESULT DLGC_RADIOBUTTON = 0x0040;
constexpr LRESULT DLGC_WANTCHARS = 0x0080;
constexpr LRESULT DLGC_BUTTON = 0x2000;

/// Buttons that are down, in the low word of the mouse messages' wParam.
constexpr WPARAM MK_LBUTTON = 0x0001;
constexpr WPARAM MK_RBUTTON = 0x0002;
constexpr WPARAM MK_MBUTTON = 0x0010;
constexpr WPARAM MK_XBUTTON1 = 0x0020;
constexpr WPARAM MK_XBUTTON2 = 0x0040;

constexpr int WHEEL_DELTA = 120;

/// Answers to WM_NCHITTEST. Only the client area gets mouse messages.
constexpr LRESULT HTERROR = -2;
/// The window lets the mouse through: the system asks the next window at this point.
constexpr LRESULT HTTRANSPARENT = -1;
constexpr LRESULT HTNOWHERE = 0;
constexpr LRESULT HTCLIENT = 1;
constexpr LRESULT HTBORDER = 18;

/// Sends all mouse messages except WM_MOUSEWHEEL to the window, wherever the pointer is. Returns
/// the window that captured the mouse before.
HWND SetCapture(HWND window);
BOOL ReleaseCapture();
HWND GetCapture();

constexpr DWORD TME_HOVER = 1;
constexpr DWORD TME_LEAVE = 2;
constexpr DWORD HOVER_DEFAULT = 0xFFFFFFFF;

struct TRACKMOUSEEVENT {
    DWORD dwFlags;
    HWND hwndTrack;
    /// In milliseconds.
    DWORD dwHoverTime;
};

/// Depending on `dwFlags`, posts one WM_MOUSEHOVER when the mouse has rested on the window, and one
/// WM_MOUSELEAVE when it leaves.
BOOL TrackMouseEvent(const TRACKMOUSEEVENT* tracking);

BOOL GetCursorPos(POINT* point);
