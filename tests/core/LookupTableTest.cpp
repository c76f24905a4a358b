/*
 * Checks tables that hold evenly spaced samples over a range and interpolate between them. The
 * typed tests build a table with Make and run once for each type in CTables, so they state only
 * what nearest, linear and spline tables have in common. The last test reads exact values from
 * each kind of interpolation through Read.
 */
#include "core/LookupTable.h"

#include <gtest/gtest.h>

#include <cmath>
#include <iterator>
#include <limits>
#include <vector>

using namespace Orvel::Core;

namespace {

template <class TTable>
class LookupTable : public testing::Test {
protected:
    using T = typename TTable::value_type;

    static TTable Make(T min, T max, const std::vector<T>& values) {
        TTable table;
        table.SetMin(min);
        table.SetValues(values.data(), static_cast<int>(values.size()));
        table.SetMax(max);
        return table;
    }
};

using CTables = testing::Types<TNearestTable<float>, TLinearTable<double>, TSplineTable<float>,
                               TSplineTable<double>>;
TYPED_TEST_SUITE(LookupTable, CTables);

// Puts sample i at x = i by ending the range at the sample count minus 1. The range has to start
// at 0 by default, as no minimum is set.
template <class TTable>
double Read(const std::vector<double>& values, double x) {
    TTable table;
    table.SetValues(values.data(), static_cast<int>(values.size()));
    table.SetMax(static_cast<double>(values.size()) - 1);
    return table.GetValue(x);
}

}  // namespace

TYPED_TEST(LookupTable, ReturnsItsSamplesAndClampsToItsRange) {
    using T = typename TypeParam::value_type;
    const TypeParam table = this->Make(-2, 6, {5, 1, 4, 4, 9});
    // Five samples from -2 to 6 lie 8 / 4 = 2 apart, so sample i is at 2 * i - 2 and must come
    // back exactly.
    for (int i = 0; i < 5; ++i) EXPECT_EQ(table.GetValue(T(2 * i - 2)), table.GetValues()[i]);
    EXPECT_EQ(table.GetValue(-100), 5);
    EXPECT_EQ(table.GetValue(100), 9);
    // NaN reads like a position below the range.
    EXPECT_EQ(table.GetValue(std::numeric_limits<T>::quiet_NaN()), 5);
    EXPECT_EQ(this->Make(0, 1, {3}).GetValue(1), 3);
    // A range without width has no step to divide by; it gives the first sample.
    EXPECT_EQ(this->Make(1, 1, {3, 4}).GetValue(2), 3);
}

TYPED_TEST(LookupTable, NeverReadsOutsideItsValues) {
    using T = typename TypeParam::value_type;
    using CLimits = std::numeric_limits<T>;
    // Each of these serves as minimum, maximum and position, which includes reversed, infinite and
    // NaN ranges.
    const T odd[] = {0,
                     1,
                     -1,
                     CLimits::denorm_min(),
                     CLimits::max(),
                     CLimits::lowest(),
                     CLimits::infinity(),
                     -CLimits::infinity(),
                     CLimits::quiet_NaN()};
    for (T min : odd) {
        for (T max : odd) {
            const TypeParam table = this->Make(min, max, {1, 2, 3});
            for (T x : odd) {
                const T value = table.GetValue(x);
                // No kind of interpolation may leave the span of its samples. A NaN result fails
                // too, because both comparisons are then false.
                EXPECT_TRUE(value >= 1 && value <= 3) << min << " " << max << " " << x;
                EXPECT_GE(table.GetValueAt(x), 1);
            }
        }
    }
}

TYPED_TEST(LookupTable, ReturnsItsFirstStoredValueWithoutSamples) {
    TypeParam table = this->Make(0, 1, {1, 2, 3});
    table.SetValues(nullptr, 0);
    EXPECT_EQ(table.GetCount(), 0);
    EXPECT_EQ(table.GetValue(0.5), 0);
    table.Fill(-200);
    // Fill is visible in the linear and spline tables even with a count of 0, whereas the nearest
    // table goes on returning 0.
    const bool storesNothing = std::is_same_v<TypeParam, TNearestTable<float>>;
    EXPECT_EQ(table.GetValue(0.5), storesNothing ? 0 : -200);
}

TYPED_TEST(LookupTable, ReadsManyValuesLikeSingleOnes) {
    using T = typename TypeParam::value_type;
    // The positions are not sorted: 0.25 returns after 2.75, so a batch must not rely on ascending
    // input. All but NaN are exact in float, so the cast below loses nothing.
    const double x[] = {-9, 0, 0.25, 0.5, 0.75, 1, 1.25, 2.5, 2.75, 0.25, 3, 9, std::nan("")};
    double values[std::size(x)];
    for (const std::vector<T>& samples : {std::vector<T>{1, 5, 2, 8}, {7}, {}}) {
        const TypeParam table = this->Make(0, 3, samples);
        table.GetValues(x, values);
        for (std::size_t i = 0; i < std::size(x); ++i) {
            EXPECT_EQ(values[i], table.GetValue(T(x[i]))) << samples.size() << " " << x[i];
        }
    }
}

TYPED_TEST(LookupTable, CanBeFilledSampleBySample) {
    const TypeParam whole = this->Make(0, 3, {1, 5, 2, 8});
    TypeParam single;
    single.SetCount(4);
    single.SetMax(3);
    for (int i = 0; i < 4; ++i) single.SetValue(i, whole.GetValues()[i]);
    TypeParam copy;
    copy.Assign(single);
    // The copy must hold its own samples, or it would now read 0 everywhere.
    single.Fill(0);
    for (double x = 0; x <= 3; x += 0.125) EXPECT_EQ(copy.GetValue(x), whole.GetValue(x));
}

TEST(LookupTableInterpolators, ReadBetweenTheSamples) {
    // Halfway between two samples the upper one wins.
    EXPECT_EQ(Read<TNearestTable<double>>({1, 2, 3}, 0.5), 2);
    EXPECT_EQ(Read<TNearestTable<double>>({1, 2, 3}, 0.49), 1);
    // 2 + 0.25 * (6 - 2) = 3.
    EXPECT_EQ(Read<TLinearTable<double>>({1, 2, 6}, 1.25), 3);
    EXPECT_EQ(Read<TSplineTable<double>>({0, 1, 2, 3}, 1.5), 1.5);
    // The curve begins with the slope 0. At the second sample its slope is 4/3, the harmonic mean
    // of the slopes 1 and 2 on both sides.
    EXPECT_NEAR(Read<TSplineTable<double>>({0, 1, 3}, 0.5), 0.5 - 4.0 / 3 / 8, 1e-15);

    // The slopes 1 and -1 differ in sign, so the curve is flat at the peak. At 1e-4 before it, the
    // value is only about 3e-8 below 1, where a straight line would be 1e-4 below, and it must not
    // overshoot.
    const std::vector<double> peak = {0, 1, 0};
    EXPECT_EQ(Read<TSplineTable<double>>(peak, 0.5), 0.5);
    EXPECT_NEAR(Read<TSplineTable<double>>(peak, 1 - 1e-4), 1, 1e-7);
    EXPECT_LE(Read<TSplineTable<double>>(peak, 1 - 1e-4), 1);
}
