/*
 * Pins down how CCharString behaves at its limits: text without characters, positions outside the
 * text, arguments that point into its own buffer, and the moments when memory grows or is given
 * back. The tests share no state; they build their own strings and compare the text, the returned
 * position or the capacity, which includes the terminating zero.
 */
#include "core/CharString.h"

#include <gmock/gmock.h>

#include <memory>
#include <unordered_map>
#include <vector>

using Orvel::Core::CCharString;
using testing::ElementsAre;

TEST(CharString, AllEmptyFormsReadAsEmptyText) {
    CCharString null;
    CCharString attached("old");
    // The new array is zeroed, so its single char is the terminator of an empty text.
    attached.Attach(std::make_unique<char[]>(1));
    CCharString freed("old");
    freed.Assign(nullptr, false);

    for (const CCharString* text : {&null, &attached, &freed}) {
        EXPECT_STREQ(text->GetString(), "");
        EXPECT_EQ(text->GetLength(), 0);
        EXPECT_TRUE(*text == "" && *text == nullptr && *text == null);
        // A search for a string must start before the terminator, so even "" is not found here. A
        // search for a character may also match the terminator, at position 0.
        EXPECT_EQ(text->Find("", 0), -1);
        EXPECT_EQ(text->Find('\0', 0), 0);
        EXPECT_EQ(*text->GetAt(0), 0);
        EXPECT_STREQ(text->Duplicate().get(), "");
    }
}

TEST(CharString, GrowsByHalf) {
    CCharString text;
    std::vector<int> capacities{text.GetCapacity()};
    for (int i = 0; i < 400; ++i) {
        text.Append("x", true);
        if (text.GetCapacity() != capacities.back()) capacities.push_back(text.GetCapacity());
    }
    // Half is added and the sum rounded up to a multiple of 4: 12 gives 18, then 20; 108 gives
    // 162, then 164. The 400 characters need 401 bytes, hence the last step from 372 to 560.
    EXPECT_THAT(capacities, ElementsAre(0, 4, 8, 12, 20, 32, 48, 72, 108, 164, 248, 372, 560));
}

TEST(CharString, FreesMemoryOnlyIfAllowed) {
    CCharString text("abcd");
    text.Assign("a", false);
    EXPECT_EQ(text.GetCapacity(), 8);
    text.Assign("a", true);
    EXPECT_EQ(text.GetCapacity(), 4);
    // Null frees the buffer even where shrinking is not allowed.
    text.Assign(nullptr, false);
    EXPECT_EQ(text.GetCapacity(), 0);

    text = "a/b/c";
    EXPECT_EQ(text.Replace("/", "\\"), 2);
    EXPECT_STREQ(text.GetString(), "a\\b\\c");
    // Five characters and the terminator: Replace sizes its result exactly, without rounding up to
    // 8.
    EXPECT_EQ(text.GetCapacity(), 6);
}

TEST(CharString, Searches) {
    const CCharString text("abcabc");
    EXPECT_EQ(text.Find("bc", 0), 1);
    EXPECT_EQ(text.Find("bc", 2), 4);
    EXPECT_EQ(text.Find("", 2), 2);
    EXPECT_EQ(text.Find("", 6), -1);
    EXPECT_EQ(text.Find("x", 0), -1);
    EXPECT_EQ(text.Find("a", -1), -1);
    EXPECT_EQ(text.Find('a', 1), 3);
    EXPECT_EQ(text.Find('\0', 6), 6);
    EXPECT_EQ(text.Find('a', 7), -1);
    // A start of -1 means the end of the text, and so does one beyond it, such as 99 below. The
    // search from there includes the terminator at 6.
    EXPECT_EQ(text.ReverseFind('a', -1), 3);
    EXPECT_EQ(text.ReverseFind('a', 2), 0);
    EXPECT_EQ(text.ReverseFind('\0', 99), 6);
    EXPECT_EQ(text.ReverseFind('x', -1), -1);
    EXPECT_EQ(text.GetAt(6), text.GetString() + 6);
    EXPECT_EQ(text.GetAt(7), nullptr);
    EXPECT_EQ(text.GetAt(-1), nullptr);
    // Matches don't overlap: the second search starts after the first "aa", otherwise there would
    // be 3.
    EXPECT_EQ(CCharString("aaaa").Count("aa"), 2);
    EXPECT_EQ(text.Count(""), 0);
}

TEST(CharString, OrdersByUnsignedBytes) {
    EXPECT_LT(CCharString("abc"), CCharString("abd"));
    EXPECT_LT(CCharString("ab"), CCharString("abc"));
    // 0xE9 is 233 and 'z' is 122. Compared as signed chars, 0xE9 would be negative and come first.
    EXPECT_LT(CCharString("z"), CCharString("\xE9"));
}

TEST(CharString, ReadsNumbers) {
    double value = 1;
    EXPECT_TRUE(CCharString("  2.5e3xyz").ToDouble(value));
    EXPECT_EQ(value, 2500);
    // A failed read still writes to the argument: the 2500 from above becomes 0.
    EXPECT_FALSE(CCharString("xyz").ToDouble(value));
    EXPECT_EQ(value, 0);
}

TEST(CharString, InsertsCutsAndReplaces) {
    CCharString text("abc");
    // Positions outside 0 to the length leave the text alone. The length itself, 3 below, is valid
    // and appends.
    text.Insert("XY", 4);
    text.Insert("XY", -1);
    EXPECT_STREQ(text.GetString(), "abc");
    text.Insert("XY", 3);
    text.Insert("-", 1);
    EXPECT_STREQ(text.GetString(), "a-bcXY");
    text.Truncate(10, true);
    text.Truncate(4, true);
    EXPECT_STREQ(text.GetString(), "a-bc");
    EXPECT_EQ(text.Replace("x", "y"), 0);
    EXPECT_EQ(text.Replace("-b", "12345"), 1);
    EXPECT_STREQ(text.GetString(), "a12345c");
    EXPECT_EQ(text.Replace("a12345c", ""), 1);
    EXPECT_STREQ(text.GetString(), "");

    const CCharString source("abcdef");
    // The numbers are the first and last index, both included. A last index beyond the end is cut
    // to the end, and one before the first gives an empty text.
    text.AssignSubString(source, 2, 100);
    EXPECT_STREQ(text.GetString(), "cdef");
    text.AssignSubString(source, 3, 1);
    EXPECT_STREQ(text.GetString(), "");
    text.AssignLeft(source, 2);
    EXPECT_STREQ(text.GetString(), "ab");
    text.AssignLeft(source, 0);
    EXPECT_STREQ(text.GetString(), "");
}

TEST(CharString, AcceptsItsOwnText) {
    const CCharString start("0123456789");
    // Runs a change on a fresh copy of the digits. The changes read from the buffer that they
    // write to, so the source must survive a move or an overwrite of that buffer.
    const auto changed = [&](auto change) {
        CCharString text(start);
        change(text);
        return std::string(text.GetString());
    };
    EXPECT_EQ(changed([](CCharString& s) { s = *&s; }), "0123456789");
    EXPECT_EQ(changed([](CCharString& s) { s.Assign(s.GetAt(7), true); }), "789");
    EXPECT_EQ(changed([](CCharString& s) { s.Append(s.GetAt(7), true); }), "0123456789789");
    EXPECT_EQ(changed([](CCharString& s) { s.AppendString(s); }), "01234567890123456789");
    // Inserts "789" between "01234567" and "89".
    EXPECT_EQ(changed([](CCharString& s) { s.Insert(s.GetAt(7), 8); }), "0123456778989");
    // Replaces "89" with "56789"; both the pattern and its replacement lie in the text being
    // replaced.
    EXPECT_EQ(changed([](CCharString& s) { s.Replace(s.GetAt(8), s.GetAt(5)); }), "0123456756789");
    EXPECT_EQ(changed([](CCharString& s) { s.AssignSubString(s, 1, 3); }), "123");
    EXPECT_EQ(changed([](CCharString& s) { s.Format("%s%d", s.GetString(), 7); }), "01234567897");
}

TEST(CharString, FormatsBeyondTheReservedLength) {
    const std::string name(200, 'n');
    CCharString text;
    text.Reserve(50, true);
    // The result has 201 characters, so Format must find room beyond the 50 reserved.
    text.Format("%s%d", name.c_str(), 7);
    EXPECT_EQ(text.GetString(), name + "7");
}

TEST(CharString, LowersAToZOnly) {
    // '[' directly follows 'Z' in ASCII, and the last two bytes are a capital letter in UTF-8;
    // neither may change.
    CCharString text("AZ[\xC3\x84");
    text.ToLower();
    EXPECT_STREQ(text.GetString(), "az[\xC3\x84");
}

TEST(CharString, IsAKeyOfHashMaps) {
    using namespace Orvel::CoreUtilities;
    const CCharStringHash hash;
    EXPECT_EQ(hash(""), 0u);
    // The hash so far is multiplied by 5 before the next character is added: 5 * 97 + 98 = 583.
    EXPECT_EQ(hash("ab"), 5u * 'a' + 'b');
    // The character counts as signed: 0xFF is -1, which wraps to the largest unsigned value.
    EXPECT_EQ(hash("\xFF"), 0xFFFFFFFFu);

    std::unordered_map<CCharString, int, CCharStringHash, CCharStringEquals> map{{"one", 1}};
    EXPECT_EQ(map.find("one")->second, 1);
    EXPECT_EQ(map.find("One"), map.end());
}
