/*
 * Replaces the clock behind QueryPerformanceCounter by a fixed value, then removes it and checks
 * that the ticks do not run backwards.
 */
#include "platform/Counter.h"

#include <gtest/gtest.h>

TEST(Counter, FollowsTheClockOfTheTest) {
    Platform::SetCounterForTest([]() -> LONGLONG { return 42; });
    LONGLONG ticks = 0;
    EXPECT_TRUE(QueryPerformanceCounter(&ticks));
    EXPECT_EQ(ticks, 42);

    Platform::SetCounterForTest(nullptr);
    LONGLONG first = 0;
    QueryPerformanceCounter(&first);
    QueryPerformanceCounter(&ticks);
    EXPECT_GT(first, 42);
    EXPECT_GE(ticks, first);
}
