#pragma once

#include "core/Geometry.h"
#include "platform/Gdi.h"

#include <algorithm>
#include <limits>

namespace Orvel::Graphics {

/// A rectangle as the platform knows it, and back.
inline RECT ToRect(const Core::C2DRectangle& rectangle) {
    return {rectangle.GetX(), rectangle.GetY(), rectangle.GetRight(), rectangle.GetBottom()};
}

inline Core::C2DRectangle FromRect(const RECT& rectangle) {
    const auto getLength = [](long long start, long long end) {
        return static_cast<int>(std::min<long long>(end - start, std::numeric_limits<int>::max()));
    };
    return {rectangle.left, rectangle.top, getLength(rectangle.left, rectangle.right),
            getLength(rectangle.top, rectangle.bottom)};
}

}  // namespace Orvel::Graphics
