/*
 * Checks that reading a set of named attributes replaces the old set, also through a named
 * pointer, and what happens if the count or an attribute is wrong. The serializers work directly
 * on the caller's attributes, so the tests look at `target` for the result.
 */
#include "serialization/NamedAttributesSerializer.h"

#include "serialization/MemDataObject.h"
#include "serialization/SerializableNamedValue.h"

#include <gtest/gtest.h>

using namespace Orvel;
using namespace Orvel::Serialization;

TEST(NamedAttributesSerializer, ReplacesTheSetWithTheStoredOne) {
    Containers::CNamedAttributes source, target;
    source.SetValue("a", "1");
    source.SetValue("b", "");
    target.SetValue("old", "x");

    // The attributes are borrowed and have a name, as in stored templates.
    CSerializableNamedAttributes written(source), read(target);
    TSerializableNamedPointer<CSerializableNamedAttributes> pair;
    pair.name = "box";
    pair.value = &written;
    CMemDataObject stream;
    ASSERT_TRUE(pair.Serialize(stream));
    pair.name = "";
    // Reading fills the object that `value` points to and creates none, so the pointer must be set
    // to `read` before the call.
    pair.value = &read;
    ASSERT_TRUE(pair.DeSerialize(stream));

    EXPECT_TRUE(pair.name == "box");
    EXPECT_STREQ(target.GetValue("a"), "1");
    EXPECT_STREQ(target.GetValue("b"), "");
    EXPECT_EQ(target.GetValue("old"), nullptr);
}

TEST(NamedAttributesSerializer, ReadsTheValidPartsOfADamagedStream) {
    Containers::CNamedAttributes target;
    CMemDataObject stream;
    TSerializableNamedValue<char*> attribute;
    attribute.name = "a";
    // Only one of the two counted attributes is stored. The result is false, but the stored one is
    // still read.
    stream.WriteObject("1", attribute);

    stream.WriteInt("count", 2);
    EXPECT_FALSE(CNamedAttributesDeSerializer(target).DeSerialize(stream));
    EXPECT_STREQ(target.GetValue("a"), "");
    EXPECT_STREQ(target.GetValue(""), "");

    // Such counts leave an empty set and report success, whereas `CMemDataObject` and the
    // container readers report a failure.
    for (const int count : {-1, 2'000'000'000}) {
        stream.WriteInt("count", count);
        EXPECT_TRUE(CNamedAttributesDeSerializer(target).DeSerialize(stream));
        EXPECT_EQ(target.GetValue("a"), nullptr);
    }
}
