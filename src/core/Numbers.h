#pragma once

#include <algorithm>
#include <concepts>
#include <limits>

namespace Orvel::Core {

/// `value` truncated toward zero; the smallest int for not-a-number and for all that does not fit.
constexpr int ToInt(double value) {
    return value > -2147483649.0 && value < 2147483648.0 ? static_cast<int>(value)
                                                         : std::numeric_limits<int>::min();
}

/// The nearest int.
constexpr int LimitToInt(long long value) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<long long>(value, Limits::min(), Limits::max()));
}

/// The same for what skins write into whole numbers: truncated toward zero, and 0 for not-a-number.
template <std::floating_point T>
constexpr int LimitToInt(T value) {
    return value == value ? static_cast<int>(std::clamp<double>(value, -2147483648.0, 2147483647.0))
                          : 0;
}

}  // namespace Orvel::Core
