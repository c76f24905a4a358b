/*
 * Checks how attribute texts become numbers, colours and file paths, and how references such as
 * `$a$` are replaced by values. Most tests run through a table of texts with the expected results,
 * and print the text when a case fails. Unusable input matters as much as valid input here: the
 * readers must then return the default or leave the old value.
 */
#include "SkinEngine/AttributeReaders.h"

#include "SkinEngine/AttributeSubstitution.h"
#include "core/TextUtilities.h"

#include <gtest/gtest.h>

#include <string>

using namespace Orvel;
using namespace Orvel::SkinEngine;
using Containers::CNamedAttributes;

// The default is -1, so -1 in the table means that no number was read. In "1e999" the int reader
// stops at the "e" and returns 1, while the number is too large for a double. An int that is too
// large is expected to become 100000000.
TEST(AttributeReaders, IgnoreTextAfterNumbers) {
    const struct {
        const char* text;
        int whole;
        double number;
    } cases[] = {
        {" 42", 42, 42},
        {"4.7", 4, 4.7},
        {"12px", 12, 12},
        {"0.5.1", 0, 0.5},
        {"9999999999", 100000000, 9999999999.0},
        {"x1", -1, -1},
        {"", -1, -1},
        {" ", -1, -1},
        {"inf", -1, -1},
        {"nan", -1, -1},
        {"1e999", 1, -1},
    };
    CNamedAttributes attributes;
    for (const auto& [text, whole, number] : cases) {
        attributes.SetValue("a", text);
        EXPECT_EQ(ReadIntAttribute(attributes, "a", -1), whole) << text;
        EXPECT_EQ(ReadDoubleAttribute(attributes, "a", -1), number) << text;
        EXPECT_EQ(ReadFloatAttribute(attributes, "a", -1), static_cast<float>(number)) << text;
        EXPECT_TRUE(AttributeEquals(attributes, "a", text));
        EXPECT_FALSE(AttributeEquals(attributes, "b", text));
    }
    // Fits a double but not a float, so the float reader must return the default.
    attributes.SetValue("a", "1e300");
    EXPECT_EQ(ReadFloatAttribute(attributes, "a", -1), -1);
    // "b" was never set.
    EXPECT_EQ(ReadIntAttribute(attributes, "b", 7), 7);
}

// The "#" may follow other text. The digits are read as one number with blue in the lowest byte,
// so "#F" is blue 15, and the first two of eight digits have no effect. Without a "#", or with
// null, the old colour stays.
TEST(AttributeReaders, ReadColors) {
    const Graphics::CColor old(1, 2, 3);
    const std::pair<const char*, Graphics::CColor> cases[] = {
        {"#FF8000", {255, 128, 0}},
        {"x #00ff00", {0, 255, 0}},
        {"#80FF0000", {255, 0, 0}},
        {"#F", {0, 0, 15}},
        {"red", old},
        {nullptr, old},
    };
    for (const auto& [text, expected] : cases) {
        Graphics::CColor color = old;
        ParseColor(color, text);
        EXPECT_EQ(color, expected) << (text ? text : "null");
    }
}

TEST(AttributeReaders, FindFilesBelowAFolder) {
    CNamedAttributes attributes;
    attributes.SetValue("file", "img/knob.png");
    // However many separators end the folder, and whichever kind they are, the result has single
    // backslashes.
    for (const char* folder : {"C:\\skins", "C:\\skins\\", "C:/skins//"}) {
        EXPECT_TRUE(*GetFilePathAttribute(attributes, "file", folder) ==
                    "C:\\skins\\img\\knob.png");
    }
    EXPECT_TRUE(*GetFilePathAttribute(attributes, "file", "") == "img\\knob.png");
    EXPECT_EQ(GetFilePathAttribute(attributes, "none", "C:\\skins"), std::nullopt);
}

// A "$" that closes a replaced reference cannot open the next one, so "$a$b$" becomes "1b$". After
// an unknown name it can: in "5$ for $n$" the second "$" still opens `$n$`. Inserted text is not
// searched again, so the result contains `$a$`. A value that exists but is empty is inserted as
// nothing.
TEST(AttributeSubstitution, ReplacesReferences) {
    CNamedAttributes values;
    values.SetValue("a", "1");
    values.SetValue("b", "2");
    values.SetValue("n", "$a$");
    values.SetValue("none", "");
    const std::pair<const char*, const char*> cases[] = {
        {"$a$$b$", "12"},   {"$a$-$b$", "1-2"}, {"$a$b$", "1b$"},
        {"$a$b$a$", "1b1"}, {"$x$", "$x$"},     {"5$ for $n$", "5$ for $a$"},
        {"$$a$", "$1"},     {"<$none$>", "<>"}, {"$", "$"},
        {"", ""},
    };
    for (const auto& [text, expected] : cases) {
        Core::CCharString changed(text);
        // The function must return true exactly when the text changes.
        EXPECT_EQ(SubstituteReferences(values, changed), std::string(text) != expected) << text;
        EXPECT_STREQ(changed.GetString(), expected);
    }
    CNamedAttributes attributes;
    // Only the value is replaced; the attribute keeps the name "$a$".
    attributes.SetValue("$a$", "$b$");
    EXPECT_TRUE(SubstituteAttributeReferences(values, attributes));
    EXPECT_STREQ(attributes.GetValue("$a$"), "2");
    // The value is now "2", so a second run finds nothing to replace.
    EXPECT_FALSE(SubstituteAttributeReferences(values, attributes));
}
