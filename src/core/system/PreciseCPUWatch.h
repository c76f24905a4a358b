#pragma once

#include "platform/Types.h"

namespace Orvel::System {

/// A stopwatch on the performance counter. A new one stands at 0.
class CPreciseCPUWatch {
public:
    CPreciseCPUWatch();

    void Start();
    void Stop();
    /// From the start until now or until the stop, less what reading the counter costs.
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
