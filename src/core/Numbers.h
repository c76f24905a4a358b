#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <limits>

namespace Orvel::Core {

/// Returns `value` truncated toward zero, or the smallest int if it is NaN or does not fit.
constexpr int ToInt(double value) {
    return value > -2147483649.0 && value < 2147483648.0 ? static_cast<int>(value)
                                                         : std::numeric_limits<int>::min();
}

/// Returns the nearest whole number if it is closer than 1e-9, or else `value` itself. Call this
/// before truncating a computed number: 100 * 0.29 is slightly less than 29. Tiny numbers do not
/// become 0.
inline double RemoveRoundingError(double value) {
    const double whole = std::round(value);
    return whole != 0.0 && std::abs(value - whole) < 1e-9 ? whole : value;
}

/// Returns `value`, clamped to the range of int.
constexpr int LimitToInt(long long value) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<long long>(value, Limits::min(), Limits::max()));
}

/// Like the function above, but for real numbers that skins assign to integers: truncates toward
/// zero, and returns 0 for NaN.
template <std::floating_point T>
constexpr int LimitToInt(T value) {
    return value == value ? static_cast<int>(std::clamp<double>(value, -2147483648.0, 2147483647.0))
                          : 0;
}

}  // namespace Orvel::Core
