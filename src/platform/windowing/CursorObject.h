#pragma once

#include "platform/gdi/GdiObjects.h"

namespace Platform {

/// What lies behind an HCURSOR.
class CCursor {
public:
    explicit CCursor(int systemId = 0) : systemId(systemId) {}

    /// One of IDC_ARROW and its like; 0 for a cursor with a picture of its own.
    const int systemId;
    POINT hotSpot{};
    /// 32 bits with an alpha.
    std::shared_ptr<CBitmapObject> picture;
};

}  // namespace Platform
