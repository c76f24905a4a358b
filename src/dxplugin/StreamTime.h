#pragma once

#include "platform/media/MediaTypes.h"

#include <algorithm>
#include <cstdint>

namespace OrvelExt::DXPlugin {

// Hosts count in units of 100 ns, the audio in samples. Whatever a host sends gives a position to
// which the length of a block can still be added.

constexpr std::int64_t kTimeUnitsPerSecond = 10'000'000;

constexpr std::int64_t ScaleTime(std::int64_t value, std::int64_t multiplier, std::int64_t divisor,
                                 std::int64_t rounding) {
    constexpr std::int64_t kLimit = std::int64_t{1} << 62;
    const __int128 scaled = (__int128{value} * multiplier + rounding) / divisor;
    return static_cast<std::int64_t>(std::clamp<__int128>(scaled, -kLimit, kLimit));
}

/// The last whole sample before the time.
constexpr std::int64_t TimeToSamples(REFERENCE_TIME time, int sampleRate) {
    return ScaleTime(time, sampleRate, kTimeUnitsPerSecond, 0);
}
constexpr std::int64_t TimeToNearestSample(REFERENCE_TIME time, int sampleRate) {
    return ScaleTime(time, sampleRate, kTimeUnitsPerSecond, kTimeUnitsPerSecond / 2);
}

}  // namespace OrvelExt::DXPlugin
