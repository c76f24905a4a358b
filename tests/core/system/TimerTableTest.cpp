/*
 * Tests the timer table, and a stopwatch, against a clock that the tests set by hand. CollectDue
 * marks the timers that are due and returns the time until the next one, or -1 without timers;
 * RunNextDue then runs one of the marked timers. RunAt joins these steps into a text such as "a
 * 100": timer a ran, and 100 ms remain.
 */
#include "core/system/TimerTable.h"

#include "core/FunctionCommand.h"
#include "core/system/PreciseCPUWatch.h"
#include "tests/platform/ManualClock.h"

#include <gtest/gtest.h>

#include <limits>
#include <string>
#include <utility>

using namespace Orvel::System;
using Orvel::Core::CFunctionCommand;

namespace {

class CTimers : public testing::Test {
protected:
    /// Does what the loop does when it wakes up. Returns the timers that ran, and how long the loop
    /// would sleep next.
    std::string RunAt(double ms) {
        clock.SetTime(ms);
        calls.clear();
        table.CollectDue();
        while (table.RunNextDue()) {
        }
        // Collects again after the callbacks, because they may have started or stopped timers.
        return calls + " " + std::to_string(table.CollectDue());
    }

    CManualClock clock;
    CTimerTable table;
    std::string calls;
    CFunctionCommand a{[this] { calls += 'a'; }};
    CFunctionCommand b{[this] { calls += 'b'; }};
};

}  // namespace

TEST_F(CTimers, RunOncePerPeriod) {
    EXPECT_EQ(table.CollectDue(), -1);
    table.Start(100, &a);
    EXPECT_EQ(RunAt(0), " 100");
    // The time left is rounded to the nearest millisecond, so 0.6 gives 1 and 0.4 gives 0. The
    // timer still does not run before its full 100 ms are over.
    EXPECT_EQ(RunAt(99.4), " 1");
    EXPECT_EQ(RunAt(99.6), " 0");
    EXPECT_EQ(RunAt(101), "a 100");
    // Started at 101, so b is due at 131, while a is not due again before 201.
    table.Start(30, &b);
    EXPECT_EQ(RunAt(131), "b 30");
    table.Stop(&b);
    EXPECT_EQ(RunAt(450), "a 100");  // missed runs are not repeated
    // Starting a again replaces its period. One millisecond later 2147483647 - 1 remain, so the
    // sum of time and period must not overflow.
    table.Start(std::numeric_limits<int>::max(), &a);
    EXPECT_EQ(RunAt(451), " 2147483646");
    table.Clear();
    EXPECT_EQ(RunAt(1000), " -1");
}

TEST_F(CTimers, PeriodsBeginWithTheCallback) {
    // The callback uses up 30 ms of its own period. The next one counts from the beginning of the
    // callback, so 100 - 30 = 70 remain.
    CFunctionCommand slow([this] { clock.Advance(30); });
    table.Start(100, &slow);
    EXPECT_EQ(RunAt(100), " 70");
}

TEST_F(CTimers, ARestartDropsTheDueRun) {
    table.Start(10, &a);
    clock.SetTime(10);
    // The timer is marked as due but has not run. Starting it again cancels that run, and the next
    // is due at 10 + 20 = 30.
    EXPECT_EQ(table.CollectDue(), 0);
    table.Start(20, &a);
    EXPECT_FALSE(table.RunNextDue());
    EXPECT_EQ(RunAt(30), "a 20");
}

TEST_F(CTimers, CallbacksReplaceThemselves) {
    CFunctionCommand* mortal = nullptr;
    mortal = new CFunctionCommand([&] {
        table.Stop(mortal);
        delete std::exchange(mortal, nullptr);
        table.Start(5, &a);
    });
    table.Start(10, mortal);
    // The callback at 10 starts a with a period of 5, which is why a is due at 15.
    EXPECT_EQ(RunAt(10), " 5");
    EXPECT_EQ(mortal, nullptr);
    EXPECT_EQ(RunAt(15), "a 5");
}

TEST_F(CTimers, AWatchMeasuresItsRuns) {
    CPreciseCPUWatch watch;
    clock.SetTime(5);
    EXPECT_EQ(watch.GetElapsedTicks(), 0);
    watch.Start();
    clock.SetTime(12);
    // From 5 to 12 ms are 7 ms or 70,000 ticks, so a tick lasts 100 ns. After Stop the result
    // stays the same while the clock moves on.
    EXPECT_EQ(watch.GetElapsedTicks(), 70'000);
    watch.Stop();
    clock.SetTime(20);
    EXPECT_EQ(watch.GetElapsedTicks(), 70'000);
}
