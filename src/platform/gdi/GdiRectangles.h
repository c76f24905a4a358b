#pragma once

#include "platform/gdi/Gdi.h"

#include <algorithm>
#include <vector>

// Geometry for drawing. Callers may use any coordinates, so all sums are clamped.

namespace Platform {

constexpr int LimitToInt(LONGLONG value) {
    return static_cast<int>(std::clamp<LONGLONG>(value, INT32_MIN, INT32_MAX));
}

constexpr RECT Offset(const RECT& rectangle, LONGLONG x, LONGLONG y) {
    return {LimitToInt(rectangle.left + x), LimitToInt(rectangle.top + y),
            LimitToInt(rectangle.right + x), LimitToInt(rectangle.bottom + y)};
}

constexpr RECT Intersect(const RECT& a, const RECT& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
            std::min(a.bottom, b.bottom)};
}

constexpr bool IsEmpty(const RECT& rectangle) {
    return rectangle.left >= rectangle.right || rectangle.top >= rectangle.bottom;
}

// The following functions use sets of rectangles that do not overlap.

std::vector<RECT> Intersect(const std::vector<RECT>& first, const std::vector<RECT>& second);
std::vector<RECT> Unite(const std::vector<RECT>& first, const std::vector<RECT>& second);
/// Returns the area that only the first set covers.
std::vector<RECT> Subtract(const std::vector<RECT>& first, const std::vector<RECT>& second);
void Move(std::vector<RECT>& rectangles, LONGLONG x, LONGLONG y);

/// Adds to an area that must be painted. If the area then has too many parts, it is replaced by its
/// bounding box, which takes less time to paint.
void Grow(std::vector<RECT>& area, const std::vector<RECT>& part);

/// Returns (0, 0, 0, 0) if there are no rectangles.
RECT GetBox(const std::vector<RECT>& rectangles);

}  // namespace Platform
