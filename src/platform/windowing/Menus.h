#pragma once

#include "platform/windowing/Messages.h"

namespace Platform {
/// Never defined: the handle of a menu is a number, which is never reused.
class CMenu;
}  // namespace Platform

using HMENU = Platform::CMenu*;

// Menus. Items are addressed by their positions. Texts are shown unchanged, including "&". An open
// menu shows changes at once.

constexpr UINT MIIM_STATE = 0x0001;
constexpr UINT MIIM_ID = 0x0002;
constexpr UINT MIIM_SUBMENU = 0x0004;
constexpr UINT MIIM_DATA = 0x0020;
constexpr UINT MIIM_STRING = 0x0040;
constexpr UINT MIIM_BITMAP = 0x0080;
constexpr UINT MIIM_FTYPE = 0x0100;

constexpr UINT MFT_STRING = 0;
constexpr UINT MFT_SEPARATOR = 0x0800;

/// Either bit greys the item, which then cannot be chosen.
constexpr UINT MFS_GRAYED = 0x0001;
constexpr UINT MFS_DISABLED = 0x0002;
constexpr UINT MFS_CHECKED = 0x0008;

struct MENUITEMINFOA {
    /// The members to change, as MIIM bits.
    UINT fMask;
    UINT fType;
    UINT fState;
    UINT wID;
    HMENU hSubMenu;
    /// Any value; only the caller uses it.
    std::uintptr_t dwItemData;
    /// Can be set, but not read. Null means an empty text.
    const char* dwTypeData;
};

HMENU CreatePopupMenu();
HMENU CreateMenu();
/// Also destroys the sub-menus.
BOOL DestroyMenu(HMENU menu);

/// Returns -1 if the menu does not exist.
int GetMenuItemCount(HMENU menu);
/// Inserts the item before the one at `position`, or at the end if there is none.
BOOL InsertMenuItemA(HMENU menu, UINT position, const MENUITEMINFOA* item);
BOOL SetMenuItemInfoA(HMENU menu, UINT position, const MENUITEMINFOA* item);
BOOL GetMenuItemInfoA(HMENU menu, UINT position, MENUITEMINFOA* item);
/// Removes an item, but does not destroy its sub-menu.
BOOL RemoveMenu(HMENU menu, UINT position);

/// Shows the menu at a point of the screen until the user chooses an item, with either mouse
/// button, or cancels. If an item was chosen, posts WM_MENUCOMMAND to the owner, with the item's
/// position in wParam and its menu in lParam. Returns false if the menu cannot be shown.
BOOL TrackPopupMenu(HMENU menu, int x, int y, HWND owner);
