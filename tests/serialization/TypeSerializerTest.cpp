/*
 * Checks how an object is stored together with its class id and created again through the factory,
 * and how named values and owning pointers build on this. A stored null is a valid result of the
 * reader, while an unknown class or incomplete content is a failure. The counter in
 * `CTestFunction` shows that no object is left behind.
 */
#include "serialization/TypeSerializer.h"

#include "runtime/StaticFactory.h"
#include "serialization/DataBuffer.h"
#include "serialization/MemDataObject.h"
#include "serialization/SerializableNamedValue.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::Serialization;

// Makes the class creatable as a function. The list test in ContainerSerializerTest.cpp relies on
// it as well. An explicit instantiation may appear only once in a program, so it must not move
// into the shared header.
template struct Orvel::Runtime::TCreatable<CTestFunction, Math::IFunction>;

TEST(TypeSerializer, CreatesTheStoredObjectAgain) {
    const CTestFunction function(2.5);
    CMemDataObject stream;
    ASSERT_TRUE(CTypeSerializer(&function).Serialize(stream));
    Core::CCharString type;
    EXPECT_TRUE(ReadText(stream, "type", type) && type == CTestFunction::kClassId);

    TRuntimeDeSerializer<Math::IFunction> reader;
    ASSERT_TRUE(reader.DeSerialize(stream));
    const std::unique_ptr<Math::IFunction> copy = reader.TakeObject();
    ASSERT_TRUE(copy && copy.get() != &function);
    EXPECT_EQ(copy->GetValue(2), 5);

    stream.Clear();
    // A serializer without an object writes a null. Reading it succeeds and gives no object, so
    // callers must check the pointer as well as the result.
    EXPECT_TRUE(CTypeSerializer().Serialize(stream));
    EXPECT_TRUE(reader.DeSerialize(stream));
    EXPECT_EQ(reader.TakeObject(), nullptr);
}

TEST(TypeSerializer, CreatesNoObjectFromDamagedStreams) {
    const int living = CTestFunction::living;
    // Null stands for a stream without a type. `CDataBuffer` can be created, but not as a
    // function. The last type is created, then fails for lack of its factor and must be destroyed
    // again.
    const char* const kTypes[] = {nullptr, "", "{unknown}", CDataBuffer::kClassId,
                                  CTestFunction::kClassId};
    for (const char* type : kTypes) {
        CMemDataObject stream;
        TRuntimeDeSerializer<Math::IFunction> reader;
        EXPECT_FALSE(reader.DeSerialize(stream));
        stream.WriteBool("isNull", false);
        if (type) stream.WriteString("type", type);
        stream.WriteObject("content", CMemDataObject());  // without the function's number
        EXPECT_FALSE(reader.DeSerialize(stream));
        EXPECT_EQ(reader.TakeObject(), nullptr);
    }
    EXPECT_EQ(CTestFunction::living, living);
}

TEST(SerializableNamedValue, KeepsValuesThatAreMissingInTheStream) {
    TSerializableNamedValue<char*> text, copy;
    text.name = "n";
    text.value = "v";
    CMemDataObject stream;
    EXPECT_TRUE(text.Serialize(stream) && copy.DeSerialize(stream));
    EXPECT_TRUE(copy.name == "n" && copy.value == "v");

    // The name is read even though the value is missing, so a failed read can leave the pair
    // partly changed.
    stream.Remove("value");
    stream.WriteString("name", "other");
    EXPECT_FALSE(copy.DeSerialize(stream));
    EXPECT_TRUE(copy.name == "other" && copy.value == "v");

    TSerializableNamedValue<double> number;
    EXPECT_FALSE(number.DeSerialize(stream));
    EXPECT_EQ(number.value, 0);
}

TEST(SerializableNamedValue, ATypedPointerReplacesItsObject) {
    const int living = CTestFunction::living;
    CMemDataObject stream;
    TSerializableNamedTypedPointer<Math::IFunction> pair;
    pair.name = "curve";
    pair.value = new CTestFunction(3);
    EXPECT_TRUE(pair.Serialize(stream));
    pair.name = "";
    // Replaces the object made above: if the old one were not deleted, the count below would be 2
    // higher than at the start.
    EXPECT_TRUE(pair.DeSerialize(stream));
    EXPECT_TRUE(pair.name == "curve");
    EXPECT_EQ(pair.value->GetValue(1), 3);
    EXPECT_EQ(CTestFunction::living, living + 1);

    // The null pointer can be written, but reading it back into a typed pointer reports a failure
    // and creates nothing.
    pair.DestroyObject();
    EXPECT_TRUE(pair.Serialize(stream));
    EXPECT_FALSE(pair.DeSerialize(stream));
    EXPECT_EQ(CTestFunction::living, living);
}
