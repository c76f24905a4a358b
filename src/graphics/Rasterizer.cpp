#include "graphics/Rasterizer.h"

#include <type_traits>

namespace Orvel::Graphics {

namespace {

/// The sides of the bounds that a point lies beyond.
enum ESide { kBelow = 1, kAbove = 2, kRight = 4, kLeft = 8 };

template <class T>
int GetSides(T x, T y, const CClipBounds& bounds) {
    int sides = 0;
    if (y > bounds.yMax) {
        sides = kBelow;
    } else if (y < bounds.yMin) {
        sides = kAbove;
    }
    if (x > bounds.xMax) {
        sides |= kRight;
    } else if (x < bounds.xMin) {
        sides |= kLeft;
    }
    return sides;
}

/// `from` plus the given part of the way to `to`.
template <class T>
T Interpolate(T from, T to, T part, T whole) {
    // Far ends of a zoomed curve make products of more than 64 bits.
    using TWide = std::conditional_t<std::is_same_v<T, float>, float, __int128>;
    const T place = static_cast<T>(from + TWide{part} * (to - from) / whole);
    // Rounded past its end, a line that meets a corner would be cut for ever.
    return std::clamp(place, std::min(from, to), std::max(from, to));
}

}  // namespace

template <class T>
bool ClipLine(TLine<T>& line, const CClipBounds& bounds) {
    while (true) {
        const auto [x0, y0, x1, y1] = line;
        const int first = GetSides(x0, y0, bounds);
        const int last = GetSides(x1, y1, bounds);
        if ((first | last) == 0) return true;
        if ((first & last) != 0) return false;

        const int sides = first != 0 ? first : last;
        T& x = first != 0 ? line.x0 : line.x1;
        T& y = first != 0 ? line.y0 : line.y1;
        if (sides & (kBelow | kAbove)) {
            y = static_cast<T>(sides & kBelow ? bounds.yMax : bounds.yMin);
            x = Interpolate(x0, x1, y - y0, y1 - y0);
        } else {
            x = static_cast<T>(sides & kRight ? bounds.xMax : bounds.xMin);
            y = Interpolate(y0, y1, x - x0, x1 - x0);
        }
    }
}

template bool ClipLine(TLine<float>& line, const CClipBounds& bounds);
template bool ClipLine(TLine<LONGLONG>& line, const CClipBounds& bounds);

}  // namespace Orvel::Graphics
