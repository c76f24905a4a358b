/*
 * Checks histories of timed values and of whole curves, which keep the latest points in a ring and
 * interpolate between them. Capacity has to be set before points can be pushed, and push times
 * must increase. Reading takes a time relative to the newest point, so 0 is the newest and
 * negative times lie in the past. The last tests save histories, also with altered numbers in the
 * stream.
 */
#include "math/SweptValues.h"

#include "tests/math/Stored.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace Orvel;
using namespace Orvel::Math;

TEST(SweptValues, ReadBackTheLastPoints) {
    CSweptValues values;
    values.SetDefaultValue(-1);
    EXPECT_EQ(values.GetValue(0), -1);
    EXPECT_FALSE(values.Push(0, 1)) << "it has no room yet";

    values.SetCapacity(3);  // rounded up to 4
    EXPECT_EQ(values.GetValue(0), -1);
    EXPECT_TRUE(values.Push(1, 10));
    EXPECT_EQ(values.GetValue(1), 10);
    EXPECT_EQ(values.GetValue(-0.1), -1);
    // A time equal to the newest one is refused, as is NAN, and the stored value stays.
    EXPECT_FALSE(values.Push(1, 11));
    EXPECT_FALSE(values.Push(NAN, 11));
    EXPECT_TRUE(values.Push(2, 20));
    // With points at 1 and 2, -0.25 means time 1.75 and gives 17.5. The oldest point itself, at
    // -1, already returns the default value.
    const double early[][2] = {{0, 20}, {-0.25, 17.5}, {-1, -1}, {-1.5, -1}, {NAN, -1}};
    for (const auto& [time, value] : early) EXPECT_EQ(values.GetValue(time), value) << time;

    // Only the last four of six points are left, at irregular intervals.
    for (const double time : {2.1, 2.2, 9.0, 10.0}) values.Push(time, time);
    // The points left are 2.1, 2.2, 9 and 10. -4.4 means time 5.6, between 2.2 and 9, and -7.9
    // reaches the oldest point.
    const double late[][2] = {{0, 10}, {-0.5, 9.5}, {-4.4, 5.6}, {-7.85, 2.15}, {-7.9, -1}};
    for (const auto& [time, value] : late) EXPECT_NEAR(values.GetValue(time), value, 1e-9) << time;

    const auto copy = values.Clone();
    values.Push(11, 50);
    EXPECT_EQ(copy->GetValue(0), 10);
}

TEST(SweptValues, HaveTheRequestedCapacity) {
    // Slots are a power of two, at least 1 and at most the second argument of SetCapacity. A count
    // of 1 gives 2 slots.
    const int cases[][2] = {{-5, 1}, {0, 1}, {1, 2}, {2, 2}, {3, 4}, {4, 4}, {5, 8}, {100, 128}};
    for (const auto& [count, slots] : cases) {
        CSweptTimes times;
        times.SetCapacity(count, 1 << 12);
        EXPECT_EQ(times.GetSlotsCount(), slots) << count;
    }
    CSweptValues one;
    one.SetCapacity(0);
    one.Push(1, 5);
    one.Push(2, 6);
    EXPECT_EQ(one.GetValue(0), 6);
    // With a single slot the second push replaced the first point, so there is nothing to
    // interpolate with and the default of 0 is returned.
    EXPECT_EQ(one.GetValue(-0.5), 0);
    CSweptTimes most;
    most.SetCapacity(std::numeric_limits<int>::max(), 1 << 12);
    EXPECT_EQ(most.GetSlotsCount(), 1 << 12);
}

TEST(SweptCurves, ReadBackWholeCurves) {
    CSweptCurvesFunction curves;
    EXPECT_EQ(curves.GetValue(0, 1), 0);
    // The history must keep its own copy, since this temporary ends with the statement.
    curves.SetDefaultValue(CConstantFunction(-1));
    EXPECT_FALSE(curves.Push(0, CConstantFunction(1)));
    curves.SetCapacity(2);
    curves.Push(0.0, CConstantFunction(1));
    curves.Push(0.1, *GetDefaultFunction<IFunction>());
    EXPECT_EQ(curves.GetValue(0, 3), 3);
    // Halfway between the constant 1 and the identity at x = 3: (1 + 3) / 2 = 2.
    EXPECT_NEAR(curves.GetValue(-0.05, 3), 2, 1e-9);
    EXPECT_EQ(curves.GetValue(-0.2, 3), -1);
    const auto copy = curves.Clone();
    // Setting the capacity drops the points, even if the size is the same, but keeps the default
    // curve.
    curves.SetCapacity(2);
    EXPECT_EQ(copy->GetValue(0, 3), 3);
    EXPECT_EQ(curves.GetValue(0, 3), -1);
}

TEST(SweptValues, AreStored) {
    CSweptValues values;
    values.SetDefaultValue(-1);
    values.SetCapacity(4);
    CSweptCurvesFunction curves;
    curves.SetDefaultValue(CConstantFunction(-1));
    curves.SetCapacity(4);
    // Five points in four slots, so the ring has wrapped when it is saved. -3.5 means time 1.5,
    // before the oldest point left.
    for (const double time : {1, 2, 3, 4, 5}) {
        values.Push(time, time);
        curves.Push(time, CConstantFunction(time));
    }
    const auto readValues = StoreAndRead<IFunction>(values);
    const auto readCurves = StoreAndRead<IBinaryFunction>(curves);
    ASSERT_TRUE(readValues && readCurves);
    for (const double time : {0.0, -0.5, -2.5, -3.5}) {
        EXPECT_EQ(readValues->GetValue(time), values.GetValue(time)) << time;
        EXPECT_EQ(readCurves->GetValue(time, 0), values.GetValue(time)) << time;
    }
}

/// Expects an empty history from a file with inconsistent numbers, else the complete history.
template <class TSwept, class... X>
void ExpectToReadOnlyConsistentData(const TSwept& swept, X... x) {
    // The history has two points in four slots. Mask 3 is the value already saved, so that case
    // must load. Index 3 and count 4 are within the slots but do not match two points.
    const struct {
        const char* name;
        int value;
        bool fits;
    } cases[] = {{"mask", 3, true},           {"mask", 7, false},
                 {"mask", -1, false},         {"currentIndex", 4, false},
                 {"currentIndex", 3, false},  {"currentIndex", -2, false},
                 {"currentIndex", -1, false}, {"pointsCount", 5, false},
                 {"pointsCount", 4, false},   {"pointsCount", -1, false}};
    for (const auto& c : cases) {
        Serialization::CMemDataObject stream;
        swept.Serialize(stream);
        stream.WriteInt(c.name, c.value);
        // Starts as a full copy, so that reading 0 afterwards proves that failed loading cleared
        // it.
        TSwept read(swept);
        EXPECT_EQ(read.DeSerialize(stream), c.fits) << c.name << " " << c.value;
        EXPECT_EQ(read.GetValue(0, x...), c.fits ? 20 : 0);
        EXPECT_EQ(read.GetValue(-0.5, x...), c.fits ? 15 : 0);
    }
}

TEST(SweptValues, AreEmptyWhenTheirFileIsDamaged) {
    CSweptValues values;
    CSweptCurvesFunction curves;
    values.SetCapacity(4);
    curves.SetCapacity(4);
    for (const double time : {1, 2}) {
        values.Push(time, 10 * time);
        curves.Push(time, CConstantFunction(10 * time));
    }
    ExpectToReadOnlyConsistentData(values);
    ExpectToReadOnlyConsistentData(curves, 0.0);
}
