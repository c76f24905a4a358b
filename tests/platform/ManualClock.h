#pragma once

#include "platform/Counter.h"

/// Replaces the performance counter by one that the test controls.
class CManualClock {
public:
    CManualClock() {
        now_ = 0;
        Platform::SetCounterForTest([] { return now_; });
    }
    ~CManualClock() { Platform::SetCounterForTest(nullptr); }

    void SetTime(double ms) { now_ = static_cast<LONGLONG>(ms * 10'000); }
    void Advance(int ms) { now_ += ms * 10'000LL; }

private:
    inline static LONGLONG now_;
};
