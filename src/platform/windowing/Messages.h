#pragma once

#include "platform/gdi/Gdi.h"

// Windows get messages through their procedures. Every thread has its own message queue, for the
// windows that it created.

constexpr UINT WM_CREATE = 0x0001;
constexpr UINT WM_DESTROY = 0x0002;
constexpr UINT WM_MOVE = 0x0003;
constexpr UINT WM_SIZE = 0x0005;
constexpr UINT WM_SETFOCUS = 0x0007;
constexpr UINT WM_KILLFOCUS = 0x0008;
constexpr UINT WM_ENABLE = 0x000A;
constexpr UINT WM_SETTEXT = 0x000C;
constexpr UINT WM_GETTEXT = 0x000D;
constexpr UINT WM_GETTEXTLENGTH = 0x000E;
constexpr UINT WM_PAINT = 0x000F;
constexpr UINT WM_CLOSE = 0x0010;
constexpr UINT WM_QUIT = 0x0012;
constexpr UINT WM_ERASEBKGND = 0x0014;
constexpr UINT WM_SETCURSOR = 0x0020;
constexpr UINT WM_SETFONT = 0x0030;
constexpr UINT WM_GETFONT = 0x0031;
constexpr UINT WM_NOTIFY = 0x004E;
constexpr UINT WM_NCDESTROY = 0x0082;
constexpr UINT WM_NCHITTEST = 0x0084;
constexpr UINT WM_GETDLGCODE = 0x0087;
constexpr UINT WM_KEYDOWN = 0x0100;
constexpr UINT WM_KEYUP = 0x0101;
constexpr UINT WM_CHAR = 0x0102;
constexpr UINT WM_COMMAND = 0x0111;
constexpr UINT WM_TIMER = 0x0113;
constexpr UINT WM_HSCROLL = 0x0114;
constexpr UINT WM_VSCROLL = 0x0115;
constexpr UINT WM_MENUCOMMAND = 0x0126;
constexpr UINT WM_CTLCOLOREDIT = 0x0133;
constexpr UINT WM_CTLCOLORSTATIC = 0x0138;
constexpr UINT WM_MOUSEMOVE = 0x0200;
constexpr UINT WM_LBUTTONDOWN = 0x0201;
constexpr UINT WM_LBUTTONUP = 0x0202;
constexpr UINT WM_LBUTTONDBLCLK = 0x0203;
constexpr UINT WM_RBUTTONDOWN = 0x0204;
constexpr UINT WM_RBUTTONUP = 0x0205;
constexpr UINT WM_RBUTTONDBLCLK = 0x0206;
constexpr UINT WM_MBUTTONDOWN = 0x0207;
constexpr UINT WM_MBUTTONUP = 0x0208;
constexpr UINT WM_MBUTTONDBLCLK = 0x0209;
constexpr UINT WM_MOUSEWHEEL = 0x020A;
constexpr UINT WM_XBUTTONDOWN = 0x020B;
constexpr UINT WM_XBUTTONUP = 0x020C;
constexpr UINT WM_XBUTTONDBLCLK = 0x020D;
constexpr UINT WM_MOUSEHOVER = 0x02A1;
constexpr UINT WM_MOUSELEAVE = 0x02A3;
constexpr UINT WM_HOTKEY = 0x0312;
constexpr UINT WM_PRINT = 0x0317;
constexpr UINT WM_PRINTCLIENT = 0x0318;
constexpr UINT WM_APP = 0x8000;

constexpr WORD LOWORD(std::uint64_t value) { return static_cast<WORD>(value); }
constexpr WORD HIWORD(std::uint64_t value) { return static_cast<WORD>(value >> 16); }
/// Packs two signed words, such as the coordinates of a point or a size.
constexpr LPARAM MAKELPARAM(int low, int high) {
    return static_cast<DWORD>(static_cast<WORD>(low) | static_cast<DWORD>(high) << 16);
}
constexpr int GET_X_LPARAM(LPARAM value) { return static_cast<std::int16_t>(LOWORD(value)); }
constexpr int GET_Y_LPARAM(LPARAM value) { return static_cast<std::int16_t>(HIWORD(value)); }

struct MSG {
    HWND hwnd;
    UINT message;
    WPARAM wParam;
    LPARAM lParam;
};

/// The lParam of WM_CREATE points to this.
struct CREATESTRUCTA {
    void* lpCreateParams;
    int x, y, cx, cy;
};

/// The lParam of WM_NOTIFY points to a structure that begins with this.
struct NMHDR {
    HWND hwndFrom;
    std::uintptr_t idFrom;
    UINT code;
};

/// Calls the window's procedure on the window's thread, and returns its result. Returns 0 if the
/// window does not exist, or is destroyed before it handles the message.
LRESULT SendMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
/// Returns false if the window does not exist. The messages of a window are dropped when it is
/// destroyed.
BOOL PostMessageA(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
/// `PeekMessageA` returns WM_QUIT after the posted messages, or earlier if these take too long.
void PostQuitMessage(int exitCode);

constexpr UINT PM_NOREMOVE = 0;
constexpr UINT PM_REMOVE = 1;
/// Gets the next message of this thread for `window` (null: for any window) with a number from
/// `first` to `last` (both 0: with any number). Returns false if there is none. Also handles the
/// messages that other threads have sent.
BOOL PeekMessageA(MSG* message, HWND window, UINT first, UINT last, UINT remove);
/// Posts a WM_CHAR for each byte that the key types.
BOOL TranslateMessage(const MSG* message);
LRESULT DispatchMessageA(const MSG* message);
/// Returns as soon as there may be a new message for this thread. Modal loops call
/// `Platform::WaitInModalLoop` of Desktop.h instead.
void WaitMessage();

/// Sends WM_TIMER with the id every `periodMs` milliseconds, until `KillTimer` or the end of the
/// window. Another call with the same id changes the period.
BOOL SetTimer(HWND window, WPARAM id, UINT periodMs);
BOOL KillTimer(HWND window, WPARAM id);
