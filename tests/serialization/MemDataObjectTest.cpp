/*
 * Checks the stream that keeps its values in memory, and the buffer that holds one value together
 * with its type. A value can be read only as the type it was written with. `CMemDataObject` can
 * itself be written into another stream as a count with numbered names and items, and the damage
 * tests build these entries by hand. They show which parts survive a failed read and when reading
 * gives up. The buffer tests cover comparison, short or odd blocks and creation by id.
 */
#include "serialization/MemDataObject.h"

#include "runtime/ObjectsFactory.h"
#include "serialization/DataBuffer.h"
#include "serialization/StreamUtilities.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>

using namespace Orvel;
using namespace Orvel::Serialization;

namespace {

/// Returns which of the seven types can be read from the value "x".
std::string GetReadableKinds(const IReadDataStream& stream) {
    std::string kinds;
    // Accepts any content, so `ReadObject` depends only on whether "x" holds an object.
    CReader object([](const IReadDataStream&) { return true; });
    std::vector<unsigned char> block;
    Core::CCharString text;
    double real;
    float single;
    int number;
    bool flag;
    if (stream.ReadObject("x", object)) kinds += "object ";
    if (ReadBlock(stream, "x", block)) kinds += "data ";
    if (ReadText(stream, "x", text)) kinds += "string ";
    if (stream.ReadDouble("x", real)) kinds += "double ";
    if (stream.ReadFloat("x", single)) kinds += "float ";
    if (stream.ReadInt("x", number)) kinds += "int ";
    if (stream.ReadBool("x", flag)) kinds += "bool ";
    return kinds;
}

}  // namespace

TEST(MemDataObject, AValueReplacesAnyOtherAndKeepsItsType) {
    CMemDataObject values;
    EXPECT_EQ(GetReadableKinds(values), "");
    const CWriter object([](IWriteDataStream& stream) { return stream.WriteInt("inside", 1); });
    EXPECT_TRUE(values.WriteObject("x", object));
    EXPECT_EQ(GetReadableKinds(values), "object ");
    EXPECT_TRUE(values.WriteData("x", "ab", 2));
    EXPECT_EQ(GetReadableKinds(values), "data ");
    EXPECT_TRUE(values.WriteString("x", "ab"));
    EXPECT_EQ(GetReadableKinds(values), "string ");
    EXPECT_TRUE(values.WriteDouble("x", 1));
    EXPECT_EQ(GetReadableKinds(values), "double ");
    // No number is converted: a stored float cannot be read as a double, nor an int as a float.
    EXPECT_TRUE(values.WriteFloat("x", 1));
    EXPECT_EQ(GetReadableKinds(values), "float ");
    EXPECT_TRUE(values.WriteInt("x", 1));
    EXPECT_EQ(GetReadableKinds(values), "int ");
    EXPECT_TRUE(values.WriteBool("x", true));
    EXPECT_EQ(GetReadableKinds(values), "bool ");

    // Removing a name that does not exist succeeds too. Names differ by case, so "x" stays.
    EXPECT_TRUE(values.Remove("X"));
    EXPECT_TRUE(values.Contains("x"));
    EXPECT_TRUE(values.Remove("x"));
    EXPECT_FALSE(values.Contains("x"));
}

TEST(MemDataObject, CanBeStoredInAnotherStreamWithAllTypes) {
    const CWriter write([](IWriteDataStream& stream) {
        // Uses the name "n" again with another value, so the test notices if nested values mix
        // with the outer ones.
        const CWriter inner([](IWriteDataStream& nested) { return nested.WriteInt("n", -42); });
        stream.WriteObject("object", inner);
        // Starts with a zero byte, which would cut the block short if it were handled as text.
        stream.WriteData("data", "\0\xff\x10", 3);
        stream.WriteData("empty", "", 0);
        stream.WriteString("string", "");
        stream.WriteString("null", nullptr);
        stream.WriteDouble("double", 0.1);
        stream.WriteFloat("float", 0.1f);
        stream.WriteInt("n", 7);
        return stream.WriteBool("bool", true);
    });
    CMemDataObject source, copy, carrier;
    write.Serialize(source);
    // Reading must replace the whole content, so this value has to disappear.
    copy.WriteInt("old", 1);
    ASSERT_TRUE(carrier.WriteObject("all", source));
    ASSERT_TRUE(carrier.ReadObject("all", copy));

    EXPECT_FALSE(copy.Contains("old"));
    int n = 0;
    CReader inner([&](const IReadDataStream& nested) { return nested.ReadInt("n", n); });
    EXPECT_TRUE(copy.ReadObject("object", inner));
    EXPECT_EQ(n, -42);
    EXPECT_TRUE(copy.ReadInt("n", n));
    EXPECT_EQ(n, 7);

    std::vector<unsigned char> block;
    EXPECT_TRUE(ReadBlock(copy, "data", block));
    EXPECT_EQ(block, (std::vector<unsigned char>{0, 0xff, 0x10}));
    EXPECT_TRUE(ReadBlock(copy, "empty", block));
    EXPECT_TRUE(block.empty());

    char* text = nullptr;
    EXPECT_TRUE(copy.ReadString("string", &text));
    EXPECT_STREQ(text, "");
    // `ReadString` allocates the text with `new[]` and the caller must free it. A stored null
    // comes back as a null pointer, with nothing to free.
    delete[] text;
    EXPECT_TRUE(copy.ReadString("null", &text));
    EXPECT_EQ(text, nullptr);

    double real = 0;
    float single = 0;
    bool flag = false;
    EXPECT_TRUE(copy.ReadDouble("double", real) && copy.ReadFloat("float", single) &&
                copy.ReadBool("bool", flag));
    EXPECT_EQ(real, 0.1);
    EXPECT_EQ(single, 0.1f);
    EXPECT_TRUE(flag);
}

TEST(MemDataObject, ReadsTheValidPartsOfADamagedStream) {
    CDataBuffer number;
    number.SetInt(5);
    CMemDataObject source, target;
    source.WriteInt("ItemsCount", 3);
    source.WriteString("ItemName0", "a");
    source.WriteObject("Item0", number);
    // Item 1 has a name but no value. It is skipped and makes the result false, but item 2 is
    // still read.
    source.WriteString("ItemName1", "b");
    source.WriteString("ItemName2", "c");
    source.WriteObject("Item2", number);
    EXPECT_FALSE(target.DeSerialize(source));
    EXPECT_TRUE(target.Contains("a") && !target.Contains("b") && target.Contains("c"));

    // A count out of range fails, yet the earlier content is gone: "a" is no longer there.
    for (const int count : {-1, (1 << 20) + 1, 2'000'000'000}) {
        source.WriteInt("ItemsCount", count);
        EXPECT_FALSE(target.DeSerialize(source));
        EXPECT_FALSE(target.Contains("a"));
    }
    source.WriteInt("ItemsCount", 0);
    EXPECT_TRUE(target.DeSerialize(source));

    // After 64 missing names in a row, the rest is not read.
    source.WriteInt("ItemsCount", 70);
    // Items 3 to 69 get values, but the names of 3 to 68 are missing. That is 66 in a row, so
    // reading ends at item 66 and never reaches "z", although item 69 is complete.
    for (int i = 3; i < 70; ++i) source.WriteObject(("Item" + std::to_string(i)).c_str(), number);
    source.WriteString("ItemName69", "z");
    EXPECT_FALSE(target.DeSerialize(source));
    EXPECT_TRUE(target.Contains("c") && !target.Contains("z"));
}

TEST(MemDataObject, CanBeReplacedByOneOfItsOwnValues) {
    CMemDataObject values, inner;
    inner.WriteInt("n", 7);
    values.WriteObject("x", inner);
    // The source of this read lies inside its own target. If the old content were cleared before
    // the inner values were taken over, the source would be lost during the read.
    EXPECT_TRUE(values.ReadObject("x", values));
    int n = 0;
    EXPECT_TRUE(values.ReadInt("n", n));
    EXPECT_EQ(n, 7);
    EXPECT_FALSE(values.Contains("x"));
}

TEST(DataBuffer, EqualsOnlyValuesOfItsOwnType) {
    CDataBuffer buffer;
    // A new buffer has no type yet, so it does not even equal a null string or an empty block.
    EXPECT_FALSE(buffer.EqualsInt(0) || buffer.EqualsString(nullptr) ||
                 buffer.EqualsData(nullptr, 0));
    buffer.SetInt(5);
    EXPECT_TRUE(buffer.EqualsInt(5));
    // The type is compared as well as the number: an int 5 is not equal to a float 5.
    EXPECT_FALSE(buffer.EqualsInt(6) || buffer.EqualsFloat(5) || buffer.EqualsDouble(5) ||
                 buffer.EqualsBool(true));
    buffer.SetDouble(1);
    EXPECT_TRUE(buffer.EqualsDouble(1) && buffer.EqualsDouble(NAN));
    EXPECT_FALSE(buffer.EqualsDouble(2));

    buffer.SetString("ab");
    EXPECT_TRUE(buffer.EqualsString("ab"));
    // Both a shorter and a longer text with the same start must differ. The block of three bytes
    // equals the text with its final zero, but has another type.
    EXPECT_FALSE(buffer.EqualsString("a") || buffer.EqualsString("abc") ||
                 buffer.EqualsString(nullptr) || buffer.EqualsData("ab", 3));
    buffer.SetString(nullptr);
    EXPECT_TRUE(buffer.EqualsString(nullptr));
    EXPECT_FALSE(buffer.EqualsString(""));

    buffer.SetData("ab", 2);
    EXPECT_TRUE(buffer.EqualsData("ab", 2));
    EXPECT_FALSE(buffer.EqualsData("ab", 1) || buffer.EqualsData("ac", 2) ||
                 buffer.EqualsData(nullptr, 0));
    // With a size of 0 the pointer does not matter, so null and "ab" are equal here.
    buffer.SetData("ab", 0);
    EXPECT_TRUE(buffer.EqualsData(nullptr, 0) && buffer.EqualsData("ab", 0));
}

TEST(DataBuffer, ReadsDamagedBlocksSafely) {
    CMemDataObject source;
    CDataBuffer buffer;
    // Each call replaces both entries in the same source and reads them into the same buffer, so
    // the buffer also has to drop its previous value.
    const auto read = [&](int kind, const char* bytes, int size) {
        source.WriteInt("type", kind);
        source.WriteData("value", bytes, size);
        return buffer.DeSerialize(source);
    };

    // The block is accepted when it is read; only the getter refuses it, and it leaves `real`
    // unchanged.
    EXPECT_TRUE(read(4, "abc", 3));
    double real = 1;
    EXPECT_FALSE(buffer.GetDouble(real));
    EXPECT_EQ(real, 1);

    // The three bytes have no final zero, but the returned text must have one.
    EXPECT_TRUE(read(5, "abc", 3));
    char* text = nullptr;
    ASSERT_TRUE(buffer.GetString(&text));
    EXPECT_STREQ(text, "abc");
    delete[] text;

    bool flag = false;
    // The byte is neither 0 nor 1 and still gives true.
    EXPECT_TRUE(read(1, "\x80", 1) && buffer.GetBool(flag));
    EXPECT_TRUE(flag);

    // The type of the entry is "object", but it has no values.
    EXPECT_FALSE(read(0, "", 0));
    CReader target([](const IReadDataStream&) { return true; });
    EXPECT_FALSE(buffer.GetObject(target));
    EXPECT_TRUE(buffer.Serialize(source));
}

TEST(DataBuffer, IsCreatedOnlyByItsOwnId) {
    const char* const id = "{E39EF26D-BED5-40a7-8E3F-F563B4FC5CCE}";
    // The cast from `void*` is valid because the factory returns the object as its own class if no
    // interface is given.
    const std::unique_ptr<CDataBuffer> buffer(
        static_cast<CDataBuffer*>(Runtime::CObjectsFactory::GetInstance().CreateObject(id)));
    ASSERT_TRUE(buffer);
    EXPECT_STREQ(buffer->GetClassId(), id);
    // The id is known, but this class is not registered as a function, so no object is returned.
    EXPECT_FALSE(Runtime::CreateObject<Math::IFunction>(id));
}
