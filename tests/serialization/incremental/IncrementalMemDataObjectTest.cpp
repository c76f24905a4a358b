/*
 * Writes values into a state that is given an earlier one, and checks when the two count as
 * identical, what the later one shares and whether shared values stay readable once the earlier
 * state is gone. A state built with nullptr has no predecessor. A written value is compared with
 * the one of the same name in the previous state, and nested objects are compared value by value
 * in the same way.
 */
#include "serialization/incremental/IncrementalMemDataObject.h"

#include "serialization/StreamUtilities.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>

using namespace Orvel;
using namespace Orvel::Serialization;

TEST(IncrementalMemDataObject, DetectsWhetherAllValuesEqualThePreviousOnes) {
    CIncrementalMemDataObject first(nullptr);
    first.WriteInt("int", 5);
    first.WriteFloat("float", 5);
    first.WriteDouble("double", 1);
    first.WriteBool("bool", true);
    first.WriteString("string", "ab");
    first.WriteString("null", nullptr);
    first.WriteData("data", "ab", 2);
    first.WriteData("empty", "", 0);
    // Without a previous state there is nothing to be equal to.
    EXPECT_FALSE(first.IsIdentical());

    // Only values that are written count: "nothing" leaves out all eight and is still identical.
    // Name, kind and size must match too, so an int 5 differs from the float 5, "Int" from "int",
    // and one byte of "ab" from both.
    const struct {
        const char* what;
        std::function<bool(IWriteDataStream&)> write;
        bool identical;
    } cases[] = {
        {"nothing", [](auto&) { return true; }, true},
        {"equal int", [](auto& s) { return s.WriteInt("int", 5); }, true},
        {"other int", [](auto& s) { return s.WriteInt("int", 6); }, false},
        {"other kind", [](auto& s) { return s.WriteInt("float", 5); }, false},
        {"other name", [](auto& s) { return s.WriteInt("Int", 5); }, false},
        {"equal float", [](auto& s) { return s.WriteFloat("float", 5); }, true},
        {"equal double", [](auto& s) { return s.WriteDouble("double", 1); }, true},
        {"equal bool", [](auto& s) { return s.WriteBool("bool", true); }, true},
        {"other bool", [](auto& s) { return s.WriteBool("bool", false); }, false},
        {"equal string", [](auto& s) { return s.WriteString("string", "ab"); }, true},
        {"other string", [](auto& s) { return s.WriteString("string", "abc"); }, false},
        {"equal null", [](auto& s) { return s.WriteString("null", nullptr); }, true},
        {"equal data", [](auto& s) { return s.WriteData("data", "ab", 2); }, true},
        {"shorter data", [](auto& s) { return s.WriteData("data", "ab", 1); }, false},
        {"equal empty data", [](auto& s) { return s.WriteData("empty", "", 0); }, true},
    };
    for (const auto& [what, write, identical] : cases) {
        // A new state for each case keeps an earlier difference from affecting the result.
        CIncrementalMemDataObject next(&first);
        EXPECT_TRUE(write(next)) << what;
        EXPECT_EQ(next.IsIdentical(), identical) << what;
    }
}

TEST(IncrementalMemDataObject, SharedValuesOutliveThePreviousState) {
    // Only inner varies between two calls. The nested "same" object has equal content each time
    // and can therefore be shared even when the object around it differs.
    const auto write = [](int inner) {
        return CWriter([inner](IWriteDataStream& stream) {
            const CWriter same([](IWriteDataStream& s) { return s.WriteString("text", "same"); });
            stream.WriteObject("same", same);
            return stream.WriteInt("inner", inner);
        });
    };
    auto first = std::make_unique<CIncrementalMemDataObject>(nullptr);
    first->WriteObject("object", write(1));
    first->WriteDouble("x", 1);

    CIncrementalMemDataObject second(first.get());
    second.WriteObject("object", write(2));
    EXPECT_FALSE(second.IsIdentical());
    second.WriteDouble("x", NAN);  // counts as equal to every number, so the old value is shared
    // The first state goes before anything is read from the second. The text "same" and the old x
    // must survive it.
    first.reset();
    second.DetachPrevious();

    int inner = 0;
    Core::CCharString text;
    CReader same([&](const IReadDataStream& stream) { return ReadText(stream, "text", text); });
    // Fails unless both the nested object and the number are there, so one successful read proves
    // that the object is complete.
    CReader object([&](const IReadDataStream& stream) {
        return stream.ReadObject("same", same) && stream.ReadInt("inner", inner);
    });
    EXPECT_TRUE(second.ReadObject("object", object));
    EXPECT_EQ(inner, 2);
    EXPECT_TRUE(text == "same");
    double x = 0;
    EXPECT_TRUE(second.ReadDouble("x", x));
    // The 1 comes from the deleted first state; had the second stored its own value, this would be
    // NAN.
    EXPECT_EQ(x, 1);

    // A third state writes only an equal "inner", so it shares the whole object, including the text
    // that it does not write again.
    CIncrementalMemDataObject third(&second);
    third.WriteObject("object",
                      CWriter([](IWriteDataStream& s) { return s.WriteInt("inner", 2); }));
    EXPECT_TRUE(third.IsIdentical());
    EXPECT_TRUE(third.ReadObject("object", object));
}

TEST(IncrementalMemDataObject, DoesNotStoreAnObjectThatFails) {
    CIncrementalMemDataObject values(nullptr);
    // Writes a value before it fails, so there is a partly filled object to discard. WriteObject
    // must pass on the failure and leave nothing under the name.
    const CWriter failing([](IWriteDataStream& stream) {
        stream.WriteInt("x", 1);
        return false;
    });
    EXPECT_FALSE(values.WriteObject("object", failing));
    EXPECT_FALSE(values.Contains("object"));
}
