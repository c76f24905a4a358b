/*
 * Derives the performance counter from the steady clock, through an atomic function pointer that
 * tests can replace.
 */
#include "platform/Counter.h"

#include <atomic>
#include <chrono>

namespace {

constexpr LONGLONG kTicksPerSecond = 10'000'000;

LONGLONG SteadyTicks() {
    using Ticks = std::chrono::duration<LONGLONG, std::ratio<1, kTicksPerSecond>>;
    return std::chrono::duration_cast<Ticks>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

std::atomic<LONGLONG (*)()> counter{SteadyTicks};

}  // namespace

BOOL QueryPerformanceCounter(LONGLONG* ticks) {
    *ticks = counter.load()();
    return TRUE;
}

BOOL QueryPerformanceFrequency(LONGLONG* ticksPerSecond) {
    *ticksPerSecond = kTicksPerSecond;
    return TRUE;
}

// The reported frequency stays the same, so a replacement clock must count 10,000,000 for each
// simulated second.
void Platform::SetCounterForTest(LONGLONG (*ticks)()) { counter = ticks ? ticks : SteadyTicks; }
