#pragma once

#include "platform/gdi/GdiObjects.h"

namespace Platform {

/// The object that an HCURSOR points to.
class CCursor {
public:
    explicit CCursor(int systemId = 0) : systemId(systemId) {}

    /// IDC_ARROW or another system cursor; 0 for a cursor that has its own picture.
    const int systemId;
    POINT hotSpot{};
    /// 32 bits per pixel, with alpha.
    std::shared_ptr<CBitmapObject> picture;
};

}  // namespace Platform
