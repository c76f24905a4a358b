/*
 * Checks functions that read their values from a table, by nearest sample, line or spline, and
 * rings that start reading at an offset. Make fills the table, MakeRing sets the offset through a
 * saved stream, and ExpectValues compares the original, a loaded copy and a clone. The last test
 * combines extreme offsets and ranges, for which results must stay within the samples.
 */
#include "math/LUTFunction.h"

#include "tests/math/Stored.h"

#include <gtest/gtest.h>

#include <initializer_list>
#include <limits>
#include <utility>

using namespace Orvel;
using namespace Orvel::Core;
using namespace Orvel::Math;

namespace {

/// Returns a function with the samples 0, 1, 4, 9 and 4 at x = 0 to 4.
template <class TFunction>
TFunction Make() {
    using T = typename std::decay_t<decltype(TFunction().GetTable())>::value_type;
    TFunction function;
    const T samples[] = {0, 1, 4, 9, 4};
    function.GetTable().SetValues(samples, 5);
    // Five samples over 0 to 4 put sample i at x = i.
    function.GetTable().SetMax(4);
    return function;
}

/// Returns a ring that starts at sample `offset`. Only loading a function can set this start.
template <class TFunction, class TOffset>
TFunction MakeRing(TOffset offset) {
    auto function = Make<TFunction>();
    Serialization::CMemDataObject stream;
    function.Serialize(stream);
    // Replaces the saved offset. Its type must be the one that the function stores: int for the
    // current ring, float for the deprecated one.
    Serialization::WriteValue(stream, TFunction::kOffsetName, offset);
    EXPECT_TRUE(function.DeSerialize(stream));
    return function;
}

/// Expects these values, also after saving and loading, and from a clone.
void ExpectValues(const IFunction& function,
                  std::initializer_list<std::pair<double, double>> values) {
    const auto stored = StoreAndRead(function);
    const auto clone = function.Clone();
    ASSERT_TRUE(stored);
    for (const auto& [x, y] : values) {
        EXPECT_EQ(function.GetValue(x), y) << function.GetClassId() << x;
        EXPECT_EQ(stored->GetValue(x), y) << function.GetClassId() << x;
        EXPECT_EQ(clone->GetValue(x), y) << function.GetClassId() << x;
    }
}

}  // namespace

TEST(LUTFunction, ReadsItsTable) {
    // Positions outside the table return the end samples. Nearest rounds 0.5 up to sample 1, and
    // linear gives (4 + 9) / 2 = 6.5 at 2.5.
    const auto nearest = {std::pair(-1.0, 0.0), {0.5, 1}, {2.4, 4}, {99, 4}};
    ExpectValues(Make<TLUTFunction<TNearestTable<float>>>(), nearest);
    ExpectValues(Make<TLUTFunction<TNearestTable<double>>>(), nearest);
    const auto linear = {std::pair(-1.0, 0.0), {0.5, 0.5}, {2.5, 6.5}, {4, 4}};
    ExpectValues(Make<TLUTFunction<TLinearTable<float>>>(), linear);
    ExpectValues(Make<TLUTFunction<TLinearTable<double>>>(), linear);
    ExpectValues(Make<TLUTFunction<TSplineTable<float>>>(), {{-1, 0}, {1, 1}, {3.5, 6.5}, {99, 4}});

    const auto spline = Make<TLUTFunction<TSplineTable<double>>>();
    ExpectValues(spline, {{1, 1}, {3, 9}, {99, 4}});
    // The spline bends between samples, 0.3125 instead of the linear 0.5, but the last interval
    // gives the plain midpoint (9 + 4) / 2 = 6.5.
    const double values[][2] = {{0.5, 0.3125}, {1.5, 2.21875}, {2.5, 6.96875}, {3.5, 6.5}, {-1, 0}};
    for (const auto& [x, y] : values) EXPECT_NEAR(spline.GetValue(x), y, 1e-12) << x;
}

TEST(LUTFunction, ReadsARingFromItsOffset) {
    // x = 3 reads sample (3 + 2) % 5 = 0. There is no blending across the seam, so 2.9 still
    // returns sample 4. An offset of -3 wraps to 2.
    ExpectValues(MakeRing<TCircularLUTFunction<TSplineTable<float>>>(2),
                 {{0, 4}, {1, 9}, {2, 4}, {2.9, 4}, {3, 0}, {4, 1}, {5, 1}});
    ExpectValues(MakeRing<TCircularLUTFunction<TSplineTable<double>>>(-3),
                 {{0, 4}, {1, 9}, {3, 0}});
    // The deprecated ring wraps by the range of 4, not by the 5 samples: x = 3 reads 3 + 2 - 4 =
    // 1.
    ExpectValues(MakeRing<TDeprecatedCircularLUTFunction<TSplineTable<float>>>(2.0f),
                 {{0, 4}, {1, 9}, {2, 4}, {3, 1}, {4, 4}});
}

TEST(LUTFunction, StaysWithinItsTableForAnyFile) {
    const double odd[] = {0, -1e308, 1e308, std::numeric_limits<double>::quiet_NaN()};
    for (int offset : {std::numeric_limits<int>::min(), -1, 5, std::numeric_limits<int>::max()}) {
        auto ring = MakeRing<TCircularLUTFunction<TSplineTable<double>>>(offset);
        for (double min : odd) {
            for (double max : odd) {
                ring.GetTable().SetMin(min);
                ring.GetTable().SetMax(max);
                for (double x : {-1e308, 0.0, 1e308}) {
                    // Both comparisons are false for NaN, so a NaN result fails too.
                    EXPECT_TRUE(ring.GetValue(x) >= 0 && ring.GetValue(x) <= 9) << min << max << x;
                }
            }
        }
        ring.SetCount(0);
        EXPECT_EQ(ring.GetCount(), 0);
        EXPECT_EQ(ring.GetValue(1), 0);
        Serialization::CMemDataObject stream;
        int stored = 0;
        EXPECT_TRUE(ring.Serialize(stream) && stream.ReadInt("offset", stored));
        // The offset is saved as it was loaded, not wrapped, even with an empty table.
        EXPECT_EQ(stored, offset);
    }
}
