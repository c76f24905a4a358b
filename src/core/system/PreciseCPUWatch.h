#pragma once

#include "platform/Types.h"

namespace Orvel::System {

/// A stopwatch that uses the performance counter. It is stopped at 0 until `Start`.
class CPreciseCPUWatch {
public:
    CPreciseCPUWatch();

    void Start();
    void Stop();
    /// The time from `Start` to `Stop`, or until now, without the time that reading the counter
    /// takes.
    LONGLONG GetElapsedTicks() const;
    /// Ticks per second.
    LONGLONG GetFrequency() const { return frequency_; }

private:
    LONGLONG start_;
    LONGLONG stop_;
    bool running_ = false;
    LONGLONG frequency_;
    LONGLONG callCost_;
};

}  // namespace Orvel::System
