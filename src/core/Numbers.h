#pragma once

#include <algorithm>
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

}  // namespace Orvel::Core
