#pragma once

#include "platform/Types.h"

/// Returns monotonic ticks. There are 10,000,000 in a second.
BOOL QueryPerformanceCounter(LONGLONG* ticks);
BOOL QueryPerformanceFrequency(LONGLONG* ticksPerSecond);

namespace Platform {

/// Replaces the clock behind the counter. Null restores the real one.
void SetCounterForTest(LONGLONG (*ticks)());

}  // namespace Platform
