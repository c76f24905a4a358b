/*
 * Tests that a refresh timer starts when it is constructed, stops when it is destroyed and can
 * change its period from its own callback, with ticks and a log from CManualTimers.
 */
#include "core/system/RefreshTimer.h"

#include "tests/core/system/ManualTimers.h"

#include <gtest/gtest.h>

#include <optional>

using namespace Orvel::System;

namespace {

struct CObject {
    void Refresh() {
        ++refreshes;
        timer->SetRefreshTime(10);
    }

    int refreshes = 0;
    std::optional<TRefreshTimer<CObject>> timer;
};

}  // namespace

TEST(RefreshTimer, RunsWhileItLivesAndMayChangeItsOwnPeriod) {
    CManualTimers timers;
    CObject object;
    // Periods below 1 are raised to 1, so -5 starts the timer with 1.
    object.timer.emplace(&timers, &object, &CObject::Refresh, -5);
    EXPECT_EQ(object.timer->GetRefreshTime(), 1);
    timers.Tick();
    timers.Tick();
    EXPECT_EQ(object.refreshes, 2);
    object.timer.reset();
    timers.Tick();
    EXPECT_EQ(object.refreshes, 2);
    // The first refresh changes the period from 1 to 10 and restarts the timer. The second sets 10
    // again, which leaves no entry.
    EXPECT_EQ(timers.log, "start 1, stop, start 10, stop, ");
}
