#include "serialization/ContainerSerializer.h"

#include "core/DynamicVector.h"
#include "serialization/MemDataObject.h"
#include "serialization/SerializableNamedValue.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

#include <list>

using namespace Orvel;
using namespace Orvel::Serialization;

namespace {

using CTimes = Core::TDynamicVector<double, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier>;
using CCurve = TSerializableNamedTypedPointer<Math::IFunction>;
using CCurves = std::list<CCurve>;

std::vector<double> ToVector(const CTimes& times) { return {times.begin(), times.end()}; }

}  // namespace

TEST(ContainerSerializer, VectorsTakeTheirSizeFromTheStreamOrKeepIt) {
    const double values[] = {1, 2.5, -3};
    const CTimes times(3, values);
    CMemDataObject stream;
    ASSERT_TRUE(TVectorSerializer(times, "time").Serialize(stream));
    double last = 0;
    EXPECT_TRUE(stream.ReadDouble("time2", last));
    EXPECT_EQ(last, -3);

    CTimes grown, fixed(2);
    EXPECT_TRUE(TDynamicVectorDeSerializer(grown, "time").DeSerialize(stream));
    EXPECT_EQ(ToVector(grown), (std::vector<double>{1, 2.5, -3}));
    EXPECT_TRUE(TVectorDeSerializer(fixed, "time").DeSerialize(stream));
    EXPECT_EQ(ToVector(fixed), (std::vector<double>{1, 2.5}));

    stream.Remove("time0");
    fixed.GetBuffer()[0] = 9;
    fixed.GetBuffer()[1] = 9;
    EXPECT_FALSE(TVectorDeSerializer(fixed, "time").DeSerialize(stream));
    EXPECT_EQ(ToVector(fixed), (std::vector<double>{9, 2.5}));
}

TEST(ContainerSerializer, DamagedCountsChangeNothing) {
    CMemDataObject stream;
    CTimes times(5);
    std::list<TSerializableNamedValue<int>> list(1);
    TStdContainerDeSerializer<TSerializableNamedValue<int>, decltype(list)> listReader(list,
                                                                                       "time");
    EXPECT_FALSE(TDynamicVectorDeSerializer(times, "time").DeSerialize(stream));
    for (const int count : {-1, (1 << 20) + 1, 2'147'483'647}) {
        stream.WriteInt("timeCount", count);
        EXPECT_FALSE(TDynamicVectorDeSerializer(times, "time").DeSerialize(stream));
        EXPECT_FALSE(listReader.DeSerialize(stream));
    }
    EXPECT_EQ(times.GetSize(), 5);
    EXPECT_EQ(list.size(), 1u);

    stream.WriteInt("timeCount", 0);
    EXPECT_TRUE(TDynamicVectorDeSerializer(times, "time").DeSerialize(stream));
    EXPECT_TRUE(listReader.DeSerialize(stream));
    EXPECT_EQ(times.GetSize(), 0);
}

TEST(ContainerSerializer, AListEndsBeforeTheFirstUnreadableElement) {
    const int living = CTestFunction::living;
    CTestFunction function(2);
    CCurve curve;
    curve.value = &function;
    CMemDataObject stream;
    ASSERT_TRUE(TStdContainerSerializer<CCurves>(CCurves(3, curve), "c").Serialize(stream));
    // The second has its object, but no name.
    stream.WriteObject("c1", CWriter([&](IWriteDataStream& nested) {
                           return nested.WriteObject("value", CTypeSerializer(&function));
                       }));

    CCurves curves;
    EXPECT_FALSE((TStdContainerDeSerializer<CCurve, CCurves>(curves, "c").DeSerialize(stream)));
    ASSERT_EQ(curves.size(), 1u);
    EXPECT_EQ(curves.front().value->GetValue(1), 2);
    curves.front().DestroyObject();
    EXPECT_EQ(CTestFunction::living, living + 1);
}
