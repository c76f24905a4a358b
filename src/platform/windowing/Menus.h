#pragma once

#include "platform/windowing/Messages.h"

namespace Platform {
/// Never defined: a menu's handle is a number, which is never used again.
class CMenu;
}  // namespace Platform

using HMENU = Platform::CMenu*;

// Menus. Their items are known by their positions; texts are shown as they are, "&" included. What
// changes while a menu is open shows at once.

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
    /// Which of the others count.
    UINT fMask;
    UINT fType;
    UINT fState;
    UINT wID;
    HMENU hSubMenu;
    /// The caller's own.
    std::uintptr_t dwItemData;
    /// Only to set it. Null is an empty text.
    const char* dwTypeData;
};

HMENU CreatePopupMenu();
HMENU CreateMenu();
/// Destroys the sub-menus too.
BOOL DestroyMenu(HMENU menu);

/// -1 without the menu.
int GetMenuItemCount(HMENU menu);
/// Puts the item before the one at the position, or at the end.
BOOL InsertMenuItemA(HMENU menu, UINT position, const MENUITEMINFOA* item);
BOOL SetMenuItemInfoA(HMENU menu, UINT position, const MENUITEMINFOA* item);
BOOL GetMenuItemInfoA(HMENU menu, UINT position, MENUITEMINFOA* item);
/// Leaves the item's sub-menu alone.
BOOL RemoveMenu(HMENU menu, UINT position);

/// Shows the menu at a point of the screen until the user has chosen or gone elsewhere; either
/// button chooses. Then WM_MENUCOMMAND waits for the owner, with the item's position in wParam and
/// its menu in lParam; it does not when nothing was chosen. False when the menu cannot be shown.
BOOL TrackPopupMenu(HMENU menu, int x, int y, HWND owner);
