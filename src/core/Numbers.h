#pragma once

#include <limits>

namespace Orvel::Core {

/// `value` truncated toward zero; the smallest int for not-a-number and for all that does not fit.
constexpr int ToInt(double value) {
    return value > -2147483649.0 && value < 2147483648.0 ? static_cast<int>(value)
                                                         : std::numeric_limits<int>::min();
}

}  // namespace Orvel::Core
