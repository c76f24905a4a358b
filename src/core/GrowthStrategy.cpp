#include "core/GrowthStrategy.h"

#include <algorithm>
#include <cstdint>
#include <limits>

namespace Orvel::Core {

int CExpGrowthStrategy::ComputeCapacity(int capacity, int request) const {
    const std::int64_t current = capacity;  // the products below may overflow an int
    if (request <= capacity && request >= 2 * current / 3) return capacity;

    const std::int64_t wanted =
        request > capacity ? std::max<std::int64_t>(3 * current / 2, request) : request;
    const std::int64_t rounded = (wanted + 3) / 4 * 4;
    return static_cast<int>(std::min<std::int64_t>(rounded, std::numeric_limits<int>::max()));
}

}  // namespace Orvel::Core
