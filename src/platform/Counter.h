#pragma once

#include "platform/Types.h"

/// Monotonic ticks, 10 000 000 a second.
BOOL QueryPerformanceCounter(LONGLONG* ticks);
BOOL QueryPerformanceFrequency(LONGLONG* ticksPerSecond);

namespace Platform {

/// Puts a clock of the test's own behind the counter; null brings the real one back.
void SetCounterForTest(LONGLONG (*ticks)());

}  // namespace Platform
