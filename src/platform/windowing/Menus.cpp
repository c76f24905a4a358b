/*
 * Keeps menus as lists of items in the shared system state, each found by its handle. Reading and
 * editing go through UseMenu or UseItem, which take the lock, look up the menu and run a small
 * function on it. Successful edits raise a counter, so that an open menu can notice them.
 */
#include "platform/windowing/Menus.h"

#include "platform/windowing/MenuObject.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <utility>

using namespace Platform;

namespace {

HMENU AddMenu() {
    const CLockedSystem system;
    const HMENU menu = reinterpret_cast<HMENU>(++system->lastHandle);
    // Indexing with the new handle creates the empty menu, which UseMenu can then find.
    system->menus[menu];
    return menu;
}

/// Calls `use` with the menu, if it exists. `changes` says whether an open menu must show new
/// content.
template <class TUse>
BOOL UseMenu(HMENU menu, bool changes, TUse use) {
    const CLockedSystem system;
    const auto found = system->menus.find(menu);
    // If `use` returns false, the call fails and `menuChanges` stays as it is. `use` runs under
    // the lock, so it must not call anything that takes the lock itself.
    if (found == system->menus.end() || !use(found->second)) return FALSE;
    if (changes) ++system->menuChanges;
    return TRUE;
}

/// Calls `use` with the item at `position`. Returns false if the menu or the item does not exist.
template <class TUse>
BOOL UseItem(HMENU menu, UINT position, bool changes, TUse use) {
    return UseMenu(menu, changes, [&](CMenuObject& object) {
        if (position >= object.size()) return false;
        use(object[position]);
        return true;
    });
}

void ChangeItem(CMenuItem& item, const MENUITEMINFOA& info) {
    if (info.fMask & MIIM_FTYPE) item.type = info.fType;
    if (info.fMask & MIIM_STATE) item.state = info.fState;
    if (info.fMask & MIIM_ID) item.id = info.wID;
    if (info.fMask & MIIM_SUBMENU) item.subMenu = info.hSubMenu;
    if (info.fMask & MIIM_DATA) item.data = info.dwItemData;
    // Copies the characters, so the caller need not keep its buffer.
    if (info.fMask & MIIM_STRING) item.text = info.dwTypeData ? info.dwTypeData : "";
}

}  // namespace

CMenuObject Platform::GetMenuItems(HMENU menu) {
    CMenuObject items;
    UseMenu(menu, false, [&items](const CMenuObject& object) {
        items = object;
        return true;
    });
    return items;
}

HMENU CreatePopupMenu() { return AddMenu(); }

HMENU CreateMenu() { return AddMenu(); }

BOOL DestroyMenu(HMENU menu) {
    CMenuObject items;
    const BOOL exists = UseMenu(menu, true, [&items](CMenuObject& object) {
        // Moves the items out, so that the sub-menus can be destroyed below without holding the
        // lock.
        items = std::exchange(object, {});
        return true;
    });
    CLockedSystem()->menus.erase(menu);
    // This menu is already erased here, so even a menu that contains itself ends the recursion. An
    // item without a sub-menu passes null, which finds no menu.
    for (const CMenuItem& item : items) DestroyMenu(item.subMenu);
    return exists;
}

int GetMenuItemCount(HMENU menu) {
    int count = -1;
    UseMenu(menu, false, [&count](const CMenuObject& object) {
        count = static_cast<int>(object.size());
        return true;
    });
    return count;
}

BOOL InsertMenuItemA(HMENU menu, UINT position, const MENUITEMINFOA* item) {
    return UseMenu(menu, true, [&](CMenuObject& object) {
        // Position 9 in a menu of 3 items becomes 3, the end.
        const auto place = object.begin() + std::min<std::size_t>(position, object.size());
        ChangeItem(*object.insert(place, CMenuItem()), *item);
        return true;
    });
}

BOOL SetMenuItemInfoA(HMENU menu, UINT position, const MENUITEMINFOA* info) {
    return UseItem(menu, position, true, [info](CMenuItem& item) { ChangeItem(item, *info); });
}

BOOL GetMenuItemInfoA(HMENU menu, UINT position, MENUITEMINFOA* info) {
    return UseItem(menu, position, false, [info](const CMenuItem& item) {
        *info = {info->fMask,  item.type, item.state,      item.id,
                 item.subMenu, item.data, info->dwTypeData};
    });
}

BOOL RemoveMenu(HMENU menu, UINT position) {
    return UseMenu(menu, true, [position](CMenuObject& object) {
        if (position >= object.size()) return false;
        object.erase(object.begin() + position);
        return true;
    });
}
