#pragma once

#include "platform/windowing/Windows.h"

// The system's own controls: windows of the classes "Button", "Edit", "ComboBox", "SysTabControl32"
// and "tooltips_class32", which are controlled by messages. They notify their parent of the user's
// actions with WM_COMMAND (the code in the upper word of wParam, the control's window in lParam) or
// WM_NOTIFY. Texts are UTF-8, and their lengths are in bytes.

// "Button".

constexpr DWORD BS_PUSHBUTTON = 0;
/// Drawn as the button that Return presses.
constexpr DWORD BS_DEFPUSHBUTTON = 1;
/// Toggles its tick before it sends BN_CLICKED.
constexpr DWORD BS_AUTOCHECKBOX = 3;
/// A check box that looks like a push button, and stays pressed while it is ticked.
constexpr DWORD BS_PUSHLIKE = 0x1000;

constexpr UINT BM_GETCHECK = 0x00F0;
/// Does not notify the parent.
constexpr UINT BM_SETCHECK = 0x00F1;
/// Presses the button as the user would.
constexpr UINT BM_CLICK = 0x00F5;

constexpr LRESULT BST_UNCHECKED = 0;
constexpr LRESULT BST_CHECKED = 1;

constexpr WORD BN_CLICKED = 0;
/// Never sent: each press of a double click sends BN_CLICKED.
constexpr WORD BN_DOUBLECLICKED = 5;

// "Edit": a box for one line of text.

constexpr DWORD ES_AUTOHSCROLL = 0x0080;

/// Returns the start of the selection in the lower word and its end in the upper word.
constexpr UINT EM_GETSEL = 0x00B0;
/// Selects the text from wParam to lParam, and moves the caret to lParam. -1 is the end of the
/// text.
constexpr UINT EM_SETSEL = 0x00B1;

/// The text has changed, also by WM_SETTEXT.
constexpr WORD EN_UPDATE = 0x0400;

// "ComboBox": a list to choose from, which opens next to the window. The text of the window is that
// of the selected item.

constexpr DWORD CBS_DROPDOWNLIST = 3;

/// Appends the text in lParam and returns its index.
constexpr UINT CB_ADDSTRING = 0x0143;
constexpr UINT CB_GETCOUNT = 0x0146;
/// Returns CB_ERR if no item is selected.
constexpr UINT CB_GETCURSEL = 0x0147;
/// Does not notify the parent. An invalid index clears the selection and returns CB_ERR.
constexpr UINT CB_SETCURSEL = 0x014E;
/// Returns whether the list is open.
constexpr UINT CB_GETDROPPEDSTATE = 0x0157;
/// Has no effect.
constexpr UINT CB_INITSTORAGE = 0x0161;

constexpr LRESULT CB_ERR = -1;

// If the user chooses an item, the first three are sent in this order. If the list closes without a
// choice, CBN_SELENDCANCEL and then CBN_CLOSEUP are sent.
constexpr WORD CBN_SELENDOK = 9;
constexpr WORD CBN_SELCHANGE = 1;
constexpr WORD CBN_CLOSEUP = 8;
constexpr WORD CBN_SELENDCANCEL = 10;

// "SysTabControl32": a row of tabs. The caller places the pages below it.

struct TCITEMA {
    UINT mask;
    const char* pszText;
    /// Has no effect: tabs have no pictures.
    int iImage;
};

constexpr UINT TCIF_TEXT = 1;
constexpr UINT TCIF_IMAGE = 2;

constexpr UINT TCM_INSERTITEMA = 0x1307;
constexpr UINT TCM_DELETEALLITEMS = 0x1309;
/// Returns -1 if there are no tabs. The first tab that is inserted is also selected.
constexpr UINT TCM_GETCURSEL = 0x130B;
/// Does not notify the parent. Returns the previous selection, or -1 if there is no such tab.
constexpr UINT TCM_SETCURSEL = 0x130C;

/// Sent before the user changes to another tab. If the parent returns TRUE, the tab does not
/// change.
constexpr UINT TCN_SELCHANGING = static_cast<UINT>(-552);
constexpr UINT TCN_SELCHANGE = static_cast<UINT>(-551);

// "tooltips_class32": a text that appears beside the pointer when it rests on a certain window,
// which is called the tool.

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

/// FALSE hides the tip, which does not appear again until TRUE is sent.
constexpr UINT TTM_ACTIVATE = 0x0401;
/// In milliseconds; 65535 restores the default.
constexpr UINT TTM_SETDELAYTIME = 0x0403;
/// Sets the tool. Each tip has only one.
constexpr UINT TTM_ADDTOOLA = 0x0404;
/// Passes a mouse message of the tool to the tip, which appears only after such messages. lParam
/// points to the message.
constexpr UINT TTM_RELAYEVENT = 0x0407;
constexpr UINT TTM_UPDATETIPTEXTA = 0x040C;
/// Returns whether the tip is shown. If it is, and lParam is not null, fills in the TOOLINFOA
/// there.
constexpr UINT TTM_GETCURRENTTOOLA = 0x040D;
constexpr UINT TTM_SETTIPBKCOLOR = 0x0413;
constexpr UINT TTM_SETTIPTEXTCOLOR = 0x0414;
constexpr UINT TTM_SETMAXTIPWIDTH = 0x0418;

/// The delays: before the tip of the next tool (no effect, since there is only one), until the tip
/// disappears, and until it appears.
constexpr WPARAM TTDT_RESHOW = 1;
constexpr WPARAM TTDT_AUTOPOP = 2;
constexpr WPARAM TTDT_INITIAL = 3;
