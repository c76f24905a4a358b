#pragma once

#include "core/Geometry.h"
#include "core/Numbers.h"
#include "platform/gdi/Gdi.h"

namespace Orvel::Graphics {

/// Converts to the platform's rectangles; `FromRect` converts back.
inline RECT ToRect(const Core::C2DRectangle& rectangle) {
    return {rectangle.GetX(), rectangle.GetY(), rectangle.GetRight(), rectangle.GetBottom()};
}

inline Core::C2DRectangle FromRect(const RECT& rectangle) {
    return {rectangle.left, rectangle.top, Core::LimitToInt(0LL + rectangle.right - rectangle.left),
            Core::LimitToInt(0LL + rectangle.bottom - rectangle.top)};
}

}  // namespace Orvel::Graphics
