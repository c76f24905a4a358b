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

/// What lies behind an HMENU.
using CMenuObject = std::vector<CMenuItem>;

/// As they are now; none without the menu.
CMenuObject GetMenuItems(HMENU menu);

}  // namespace Platform
