/*
 * Checks how vectors and lists are stored as a count and numbered elements, and what is left after
 * reading damaged data. The name of an entry is built from a prefix: "time" gives "timeCount",
 * "time0", "time1" and so on. Most tests write a valid stream or a count first, then damage it and
 * compare both the result and the content of the container. Some failures keep the old content,
 * while others keep the part that was read.
 */
#include "serialization/ContainerSerializer.h"

#include "core/DynamicVector.h"
#include "serialization/MemDataObject.h"
#include "serialization/SerializableNamedValue.h"
#include "serialization/XmlDataObject.h"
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

TEST(ContainerSerializer, VectorsReadTheirSizeOrKeepIt) {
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
    // This reader takes the size from the vector and not from the stream: it reads two of the
    // three values and still succeeds.
    EXPECT_TRUE(TVectorDeSerializer(fixed, "time").DeSerialize(stream));
    EXPECT_EQ(ToVector(fixed), (std::vector<double>{1, 2.5}));

    // Only element 0 is missing now. It keeps its 9, but element 1 is still read as 2.5, so a
    // failure does not end the loop.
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
    // The stream has no count yet, which is a failure and not an empty vector.
    EXPECT_FALSE(TDynamicVectorDeSerializer(times, "time").DeSerialize(stream));
    // The middle count is 1,048,577, one more than 2^20.
    for (const int count : {-1, (1 << 20) + 1, 2'147'483'647}) {
        stream.WriteInt("timeCount", count);
        EXPECT_FALSE(TDynamicVectorDeSerializer(times, "time").DeSerialize(stream));
        EXPECT_FALSE(listReader.DeSerialize(stream));
    }
    EXPECT_EQ(times.GetSize(), 5);
    EXPECT_EQ(list.size(), 1u);

    // Zero is a valid count and empties both containers.
    stream.WriteInt("timeCount", 0);
    EXPECT_TRUE(TDynamicVectorDeSerializer(times, "time").DeSerialize(stream));
    EXPECT_TRUE(listReader.DeSerialize(stream));
    EXPECT_EQ(times.GetSize(), 0);
}

TEST(ContainerSerializer, ListsOfObjectsEndAfterTheLastStoredObject) {
    using CPairs = Core::TDynamicVector<TSerializableNamedValue<int>, Core::CStepGrowthStrategy,
                                        Core::TEqualOperatorCopier>;
    // Writes a value without a name, so reading such an element fails but still sets its value to
    // 7.
    const CWriter nameless([](IWriteDataStream& pair) { return pair.WriteInt("value", 7); });
    // Elements 0 to 99 are stored, then one at 100 + gap. With 63, the elements 100 to 162 are
    // missing and 163 is still read. With 64, the elements 100 to 163 are missing, reading stops
    // there, and 164 keeps its 0.
    for (const int gap : {63, 64}) {
        CMemDataObject stream;
        stream.WriteInt("pCount", 1 << 16);
        // Incomplete elements do not count as missing.
        for (int i = 0; i < 100; ++i) stream.WriteObject(GetItemName("p", i).GetString(), nameless);
        stream.WriteObject(GetItemName("p", 100 + gap).GetString(), nameless);
        CPairs pairs;
        EXPECT_FALSE(TDynamicVectorDeSerializer(pairs, "p").DeSerialize(stream));
        ASSERT_EQ(pairs.GetSize(), 1 << 16);
        EXPECT_EQ(pairs[99].value, 7);
        EXPECT_EQ(pairs[100 + gap].value, gap == 63 ? 7 : 0);

        // 65,537 elements are refused and the vector keeps its size of 1, while 65,536 were
        // accepted above.
        stream.WriteInt("pCount", (1 << 16) + 1);
        pairs.SetSize(1, true);
        EXPECT_FALSE(TDynamicVectorDeSerializer(pairs, "p").DeSerialize(stream));
        EXPECT_EQ(pairs.GetSize(), 1);
    }
}

TEST(ContainerSerializer, RejectsCountsThatDoNotFitAnInt) {
    // The first number is one above the largest `int`. Numbers out of range fail and keep the five
    // elements; text without a number counts as 0, so it empties the vector and succeeds.
    const std::pair<const char*, int> cases[] = {
        {"2147483648", 5}, {"-99999999999", 5}, {"abc", 0}, {"", 0}};
    for (const auto& [text, size] : cases) {
        CXmlDataObject file("Root");
        file.WriteString("timeCount", text);
        CTimes times(5);
        EXPECT_EQ(TDynamicVectorDeSerializer(times, "time").DeSerialize(file), size == 0) << text;
        EXPECT_EQ(times.GetSize(), size) << text;
    }
}

TEST(ContainerSerializer, AListEndsBeforeTheFirstUnreadableElement) {
    const int living = CTestFunction::living;
    CTestFunction function(2);
    CCurve curve;
    curve.value = &function;
    CMemDataObject stream;
    // The three elements share one object on the stack, which works because the pairs do not
    // delete it when they are destroyed.
    ASSERT_TRUE(TStdContainerSerializer<CCurves>(CCurves(3, curve), "c").Serialize(stream));
    // The second element has an object, but no name.
    stream.WriteObject("c1", CWriter([&](IWriteDataStream& nested) {
                           return nested.WriteObject("value", CTypeSerializer(&function));
                       }));

    CCurves curves;
    EXPECT_FALSE((TStdContainerDeSerializer<CCurve, CCurves>(curves, "c").DeSerialize(stream)));
    // The third element is complete but is not read. An object made for the second one must be
    // destroyed again, which the count at the end proves: only `function` is left.
    ASSERT_EQ(curves.size(), 1u);
    EXPECT_EQ(curves.front().value->GetValue(1), 2);
    curves.front().DestroyObject();
    EXPECT_EQ(CTestFunction::living, living + 1);
}
