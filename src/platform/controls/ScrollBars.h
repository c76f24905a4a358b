#pragma once

#include "platform/windowing/Windows.h"

// The scroll bars of a window. They make its client area smaller, and send it WM_HSCROLL and
// WM_VSCROLL when the user wants to scroll.

constexpr DWORD WS_HSCROLL = 0x00100000;
constexpr DWORD WS_VSCROLL = 0x00200000;

constexpr UINT SIF_RANGE = 0x01;
constexpr UINT SIF_PAGE = 0x02;
constexpr UINT SIF_POS = 0x04;
constexpr UINT SIF_TRACKPOS = 0x10;
constexpr UINT SIF_ALL = SIF_RANGE | SIF_PAGE | SIF_POS | SIF_TRACKPOS;

struct SCROLLINFO {
    /// The members to change, as SIF bits.
    UINT fMask;
    int nMin;
    int nMax;
    UINT nPage;
    int nPos;
    /// The position to which the user is dragging the thumb.
    int nTrackPos;
};

/// Limits the position to [minimum, maximum - page], and returns it. All values are in pixels: the
/// bar is shown, and its style bit set, only while the range is longer than the window.
int SetScrollInfo(HWND window, int bar, const SCROLLINFO* info, BOOL redraw);
/// All values are 0 if `SetScrollInfo` was never called for the bar.
BOOL GetScrollInfo(HWND window, int bar, SCROLLINFO* info);
/// Moves the children, and repaints the window.
BOOL ScrollWindow(HWND window, int x, int y);

// The user's requests, in the lower word of wParam. The names for the horizontal bar have the same
// values.
constexpr WORD SB_LINEUP = 0;
constexpr WORD SB_LINEDOWN = 1;
constexpr WORD SB_PAGEUP = 2;
constexpr WORD SB_PAGEDOWN = 3;
constexpr WORD SB_THUMBPOSITION = 4;
constexpr WORD SB_THUMBTRACK = 5;
constexpr WORD SB_TOP = 6;
constexpr WORD SB_BOTTOM = 7;
constexpr WORD SB_ENDSCROLL = 8;
constexpr WORD SB_LINELEFT = SB_LINEUP;
constexpr WORD SB_LINERIGHT = SB_LINEDOWN;
constexpr WORD SB_PAGELEFT = SB_PAGEUP;
constexpr WORD SB_PAGERIGHT = SB_PAGEDOWN;
constexpr WORD SB_LEFT = SB_TOP;
constexpr WORD SB_RIGHT = SB_BOTTOM;
