/*
 * Checks that a lookup table is stored as its range and raw samples, and that the reader compares
 * the stored count with the size of the block. A mismatch leaves the old samples in place, and an
 * empty table can be stored and read like any other.
 */
#include "serialization/LookupTableSerializer.h"

#include "serialization/MemDataObject.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::Serialization;

namespace {

using CTable = Core::TLookupTable<double, Core::TConstrainedSplineInterpolator<double, double>>;

}  // namespace

TEST(LookupTableSerializer, StoresOnlyTheRangeAndTheSamples) {
    const double samples[] = {1, 2, 3};
    CTable table, copy;
    table.SetMin(-1);
    table.SetMax(1);
    table.SetValues(samples, 3);
    CMemDataObject stream;
    ASSERT_TRUE(TLookupTableSerializer(table).Serialize(stream));
    std::vector<unsigned char> block;
    EXPECT_TRUE(ReadBlock(stream, "values", block));
    // Three doubles of 8 bytes: nothing that the interpolator calculates is stored. The copy has
    // to derive it again and give exactly the same values, also at -2 and 2 outside the range.
    EXPECT_EQ(block.size(), 24u);

    ASSERT_TRUE(TLookupTableDeSerializer(copy).DeSerialize(stream));
    for (const double x : {-2.0, -1.0, -0.3, 0.0, 0.7, 1.0, 2.0}) {
        EXPECT_EQ(copy.GetValue(x), table.GetValue(x)) << x;
    }
}

TEST(LookupTableSerializer, KeepsItsSamplesWhenTheStoredOnesDoNotFit) {
    const double samples[] = {1, 2, 3};
    const struct {
        int count, bytes;
        bool read;
    } cases[] = {{2, 24, true},       {536870913, 8, false}, {-1, 24, false},
                 {1 << 20, 24, true}, {3, 23, true},         {0, 24, true}};
    for (const auto& [count, bytes, read] : cases) {
        CTable table;
        table.SetValues(samples, 3);
        CMemDataObject stream;
        stream.WriteDouble("min", 0);
        stream.WriteDouble("max", 2);
        stream.WriteInt("valuesCount", count);
        stream.WriteData("values", samples, bytes);
        EXPECT_EQ(TLookupTableDeSerializer(table).DeSerialize(stream), read) << count;
        EXPECT_EQ(table.GetCount(), 3);
        EXPECT_EQ(table.GetValue(2), 3);
    }
}

TEST(LookupTableSerializer, ReadsAnEmptyTable) {
    const double samples[] = {1, 2, 3};
    CTable table;
    table.SetValues(samples, 3);
    CMemDataObject stream;
    EXPECT_TRUE(TLookupTableSerializer(CTable()).Serialize(stream));
    EXPECT_TRUE(TLookupTableDeSerializer(table).DeSerialize(stream));
    // Here the count of 0 does clear the table, unlike the case above with 0 and 24 bytes.
    EXPECT_EQ(table.GetCount(), 0);
    EXPECT_EQ(table.GetValue(0), 0);
}
