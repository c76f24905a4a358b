#pragma once

#include "platform/windowing/Menus.h"

#include <string>
#include <vector>

namespace Platform {

struct CMenuItem {
    UINT type = MFT_STRING;
    UINT state = 0;
    UINT id = 0;
    HMENU subMenu = nullptr;
    std::uintptr_t data = 0;
    std::string text;
};

/// The menu that an HMENU refers to.
using CMenuObject = std::vector<CMenuItem>;

/// Returns a copy of the items, which is empty if the menu does not exist.
CMenuObject GetMenuItems(HMENU menu);

}  // namespace Platform
