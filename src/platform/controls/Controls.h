#pragma once

#include "platform/windowing/Windows.h"

// The system's own controls: windows of the classes "Button", "Edit", "ComboBox",
// "SysTabControl32" and "tooltips_class32", which are operated by messages. They tell their parent
// what the user did, with WM_COMMAND (the code in the upper word of wParam, their window in lParam)
// or WM_NOTIFY. Texts are UTF-8, and their lengths count bytes.

// "Button".

constexpr DWORD BS_PUSHBUTTON = 0;
/// Shown as the one that Return presses.
constexpr DWORD BS_DEFPUSHBUTTON = 1;
/// Toggles its tick before it reports a click.
constexpr DWORD BS_AUTOCHECKBOX = 3;
/// A check box that looks like a push button, and stays pressed while it is ticked.
constexpr DWORD BS_PUSHLIKE = 0x1000;

constexpr UINT BM_GETCHECK = 0x00F0;
/// Reports nothing.
constexpr UINT BM_SETCHECK = 0x00F1;
/// Presses the button as the user would.
constexpr UINT BM_CLICK = 0x00F5;

constexpr LRESULT BST_UNCHECKED = 0;
constexpr LRESULT BST_CHECKED = 1;

constexpr WORD BN_CLICKED = 0;
/// Never sent here: every press is a click.
constexpr WORD BN_DOUBLECLICKED = 5;

// "Edit": one line.

constexpr DWORD ES_AUTOHSCROLL = 0x0080;

/// Answers where the selection begins, in the lower word, and where it ends.
constexpr UINT EM_GETSEL = 0x00B0;
/// From wParam to lParam, where the caret is then; -1 is the end of the text.
constexpr UINT EM_SETSEL = 0x00B1;

/// The text has changed, also by WM_SETTEXT.
constexpr WORD EN_UPDATE = 0x0400;

// "ComboBox": a list to choose from, which opens below the window. Its text is that of the chosen
// item.

constexpr DWORD CBS_DROPDOWNLIST = 3;

/// Appends the text in lParam; answers its index.
constexpr UINT CB_ADDSTRING = 0x0143;
constexpr UINT CB_GETCOUNT = 0x0146;
/// CB_ERR when none is chosen.
constexpr UINT CB_GETCURSEL = 0x0147;
/// Reports nothing. An index without an item chooses none and gives CB_ERR.
constexpr UINT CB_SETCURSEL = 0x014E;
/// Answers whether the list is open.
constexpr UINT CB_GETDROPPEDSTATE = 0x0157;
/// Changes nothing here.
constexpr UINT CB_INITSTORAGE = 0x0161;

constexpr LRESULT CB_ERR = -1;

// A choice sends the first three in this order, closing without one the last and CBN_CLOSEUP.
constexpr WORD CBN_SELENDOK = 9;
constexpr WORD CBN_SELCHANGE = 1;
constexpr WORD CBN_CLOSEUP = 8;
constexpr WORD CBN_SELENDCANCEL = 10;

// "SysTabControl32": a row of tabs, below which the pages of the caller lie.

struct TCITEMA {
    UINT mask;
    const char* pszText;
    /// No tab has a picture here.
    int iImage;
};

constexpr UINT TCIF_TEXT = 1;
constexpr UINT TCIF_IMAGE = 2;

constexpr UINT TCM_INSERTITEMA = 0x1307;
constexpr UINT TCM_DELETEALLITEMS = 0x1309;
/// -1 without tabs. The first tab is selected at once.
constexpr UINT TCM_GETCURSEL = 0x130B;
/// Reports nothing. Answers the selection before; -1 when there is no such tab.
constexpr UINT TCM_SETCURSEL = 0x130C;

/// The user goes to another tab, unless the answer is TRUE.
constexpr UINT TCN_SELCHANGING = static_cast<UINT>(-552);
constexpr UINT TCN_SELCHANGE = static_cast<UINT>(-551);

// "tooltips_class32": a text beside the pointer that rests on a window, the tool.

constexpr DWORD TTS_ALWAYSTIP = 0x01;
constexpr DWORD TTS_NOPREFIX = 0x02;
constexpr DWORD TTS_BALLOON = 0x40;

struct TOOLINFOA {
    UINT uFlags;
    HWND hwnd;
    std::uintptr_t uId;
    const char* lpszText;
};

constexpr UINT TTF_IDISHWND = 0x0001;
constexpr UINT TTF_TRANSPARENT = 0x0100;

/// FALSE hides the tip, and none appears until TRUE.
constexpr UINT TTM_ACTIVATE = 0x0401;
/// In milliseconds; 65535 is the system's own time.
constexpr UINT TTM_SETDELAYTIME = 0x0403;
/// Each tip has one tool.
constexpr UINT TTM_ADDTOOLA = 0x0404;
/// The tip sees the mouse only through this: the MSG in lParam.
constexpr UINT TTM_RELAYEVENT = 0x0407;
constexpr UINT TTM_UPDATETIPTEXTA = 0x040C;
/// Answers whether a tip is shown, and describes its tool unless lParam is null.
constexpr UINT TTM_GETCURRENTTOOLA = 0x040D;
constexpr UINT TTM_SETTIPBKCOLOR = 0x0413;
constexpr UINT TTM_SETTIPTEXTCOLOR = 0x0414;
constexpr UINT TTM_SETMAXTIPWIDTH = 0x0418;

/// For the next tool, of which there is none here; how long a tip stays; how long the mouse has to
/// rest.
constexpr WPARAM TTDT_RESHOW = 1;
constexpr WPARAM TTDT_AUTOPOP = 2;
constexpr WPARAM TTDT_INITIAL = 3;
