/*
 * Measures time as the difference of two counter readings, less the cost of one reading.
 */
#include "core/system/PreciseCPUWatch.h"

#include "platform/Counter.h"

#include <algorithm>

namespace Orvel::System {

namespace {

LONGLONG Now() {
    LONGLONG ticks = 0;
    QueryPerformanceCounter(&ticks);
    return ticks;
}

}  // namespace

// Two readings in a row give the cost, and make the elapsed time 0 until `Start`.
CPreciseCPUWatch::CPreciseCPUWatch() : start_(Now()), stop_(Now()), callCost_(stop_ - start_) {
    QueryPerformanceFrequency(&frequency_);
}

void CPreciseCPUWatch::Start() {
    running_ = true;
    start_ = Now();
}

void CPreciseCPUWatch::Stop() {
    stop_ = Now();
    running_ = false;
}

LONGLONG CPreciseCPUWatch::GetElapsedTicks() const {
    // With start 100, stop 102 and cost 3, the difference is -1, which becomes 0.
    return std::max<LONGLONG>((running_ ? Now() : stop_) - callCost_ - start_, 0);
}

}  // namespace Orvel::System
