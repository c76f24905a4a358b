#pragma once

#include "platform/media/MediaTypes.h"

#include <algorithm>
#include <cstdint>

namespace OrvelExt::DXPlugin {

// These functions convert the host's times, in units of 100 ns, to positions in frames. The results
// are clamped, so that the length of a block can be added without an overflow.

constexpr std::int64_t kTimeUnitsPerSecond = 10'000'000;

constexpr std::int64_t ScaleTime(std::int64_t value, std::int64_t multiplier, std::int64_t divisor,
                                 std::int64_t rounding) {
    constexpr std::int64_t kLimit = std::int64_t{1} << 62;
    const __int128 scaled = (__int128{value} * multiplier + rounding) / divisor;
    return static_cast<std::int64_t>(std::clamp<__int128>(scaled, -kLimit, kLimit));
}

/// Rounds toward zero.
constexpr std::int64_t TimeToSamples(REFERENCE_TIME time, int sampleRate) {
    return ScaleTime(time, sampleRate, kTimeUnitsPerSecond, 0);
}
constexpr std::int64_t TimeToNearestSample(REFERENCE_TIME time, int sampleRate) {
    return ScaleTime(time, sampleRate, kTimeUnitsPerSecond, kTimeUnitsPerSecond / 2);
}

}  // namespace OrvelExt::DXPlugin
