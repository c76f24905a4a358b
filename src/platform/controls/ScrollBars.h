#pragma once

#include "platform/windowing/Windows.h"

// The scroll bars of a window, which take their place from its client area and tell it with
// WM_HSCROLL and WM_VSCROLL what the user wants.

constexpr DWORD WS_HSCROLL = 0x00100000;
constexpr DWORD WS_VSCROLL = 0x00200000;

constexpr UINT SIF_RANGE = 0x01;
constexpr UINT SIF_PAGE = 0x02;
constexpr UINT SIF_POS = 0x04;
constexpr UINT SIF_TRACKPOS = 0x10;
constexpr UINT SIF_ALL = SIF_RANGE | SIF_PAGE | SIF_POS | SIF_TRACKPOS;

struct SCROLLINFO {
    /// Which of the others count.
    UINT fMask;
    int nMin;
    int nMax;
    UINT nPage;
    int nPos;
    /// Where the user holds the bar now.
    int nTrackPos;
};

/// Keeps the position between the minimum and the maximum minus the page, and returns it. All are
/// pixels: there is a bar, with its style bit, only while the range is longer than the window.
int SetScrollInfo(HWND window, int bar, const SCROLLINFO* info, BOOL redraw);
/// All is 0 for a bar that was never described.
BOOL GetScrollInfo(HWND window, int bar, SCROLLINFO* info);
/// Moves the children, and what is painted.
BOOL ScrollWindow(HWND window, int x, int y);

// What the user wants, in the lower word of wParam. The names for the horizontal bar say the same.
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
