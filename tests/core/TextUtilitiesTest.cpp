/*
 * Checks the text helpers and the conversions from floating point to int: wildcards, searching,
 * parsing and writing numbers, and splitting at semicolons. Many cases are there for the edges,
 * such as null or empty text, numbers beyond int and NaN.
 */
#include "core/Numbers.h"
#include "core/TextUtilities.h"

#include <gmock/gmock.h>

#include <climits>
#include <cmath>
#include <string>
#include <vector>

using namespace Orvel::Core;
using namespace Orvel::CoreUtilities;

TEST(TextUtilities, MatchesWildcards) {
    // Only * is a wildcard; ? stands for itself, and case matters. "axyxy" against "a*xy" needs a
    // second try, since the first "xy" after the star is not at the end of the text.
    const struct {
        const char* text;
        const char* pattern;
        bool matches;
    } cases[] = {
        {"abc", "a*c", true},     {"abc", "*", true},      {"", "*", true},
        {"", "", true},           {"abc", "", false},      {"abc", "a*b", false},
        {"aaab", "*aab", true},   {"a?c", "a?c", true},    {"abc", "a?c", false},
        {"ABC", "abc", false},    {"axyxy", "a*xy", true}, {"abcbcd", "a*bcd", true},
        {"aXbXc", "a*b*c", true}, {"ab", "a*b*c", false},  {"a*", "a**", true},
        {"aab", "*ab*", true},    {"", "a", false},        {"abab", "*aba", false},
    };
    for (const auto& [text, pattern, matches] : cases) {
        EXPECT_EQ(WildcardMatch(text, pattern), matches) << text << " " << pattern;
    }
    EXPECT_TRUE(HasWildcard("a*"));
    EXPECT_FALSE(HasWildcard("a"));
    EXPECT_FALSE(HasWildcard(nullptr));
}

TEST(TextUtilities, FindsCharacters) {
    EXPECT_EQ(FindChar("50%", '%'), 2);
    // The terminating zero can be found as well, at the length of the text.
    EXPECT_EQ(FindChar("abc", '\0'), 3);
    EXPECT_EQ(FindChar(nullptr, '%'), -1);
    EXPECT_EQ(FindLastChar("5%0%", '%', -1), 3);
    // The last argument is the index where the backward search begins, and -1 means the end of the
    // text.
    EXPECT_EQ(FindLastChar("5%0%", '%', 2), 1);
    EXPECT_EQ(FindLastChar("50", '%', -1), -1);
    EXPECT_EQ(FindLastChar(nullptr, '%', -1), -1);
    EXPECT_EQ(FindNumberStart("width12"), 5);
    EXPECT_EQ(FindNumberStart("-3"), 0);
    // Without a number the result is the length of the text, but for an empty text it is -1.
    EXPECT_EQ(FindNumberStart("abc"), 3);
    EXPECT_EQ(FindNumberStart(""), -1);
    EXPECT_TRUE(StringEquals(nullptr, nullptr));
    EXPECT_FALSE(StringEquals(nullptr, ""));
    // The two texts have different addresses, so the characters must be compared.
    EXPECT_TRUE(StringEquals("a", std::string("a").c_str()));
}

TEST(TextUtilities, ParsesNumbers) {
    // The consumed count includes leading spaces and the sign: " -42px" gives 4. A number beyond
    // int is limited, yet all its digits are consumed.
    const struct {
        const char* text;
        int value;
        int consumed;
    } cases[] = {{" -42px", -42, 4},
                 {"x", 0, 0},
                 {"99999999999", INT_MAX, 11},
                 {"-3000000000", INT_MIN, 11}};
    for (const auto& [text, expected, consumed] : cases) {
        // Starting at 1 shows that a failed parse writes 0.
        int value = 1;
        EXPECT_EQ(ParseInt(text, value), consumed) << text;
        EXPECT_EQ(value, expected) << text;
    }
    double value = 1;
    EXPECT_EQ(ParseDouble("x", value), 0);
    EXPECT_EQ(value, 0);
    // Parsing stops at the comma: one space and "1.5" make 4 characters.
    EXPECT_EQ(ParseDouble(" 1.5,2", value), 4);
    EXPECT_EQ(value, 1.5);
}

TEST(TextUtilities, WritesIntegers) {
    CCharString text;
    // INT_MIN has no positive counterpart in int, so negating it before writing the digits would
    // overflow.
    for (int value : {0, -7, 123456, INT_MIN, INT_MAX}) {
        ToString(value, text, true);
        EXPECT_EQ(text.GetString(), std::to_string(value));
    }
}

TEST(TextUtilities, SplitsAtSemicolons) {
    // Each semicolon adds a part, even an empty one, so ";" gives two. Only the empty text gives
    // none.
    const struct {
        const char* text;
        std::vector<std::string> parts;
    } cases[] = {{"", {}},          {"a", {"a"}},      {";", {"", ""}},
                 {";a", {"", "a"}}, {"a;", {"a", ""}}, {"a;;bc;", {"a", "", "bc", ""}}};
    for (const auto& [text, parts] : cases) {
        const CCharString source(text);
        CCharStringTokenizer tokenizer(source);
        // The second walk shows that MoveToBegin starts afresh after the end was reached.
        for (int walk = 0; walk < 2; ++walk) {
            std::vector<std::string> found;
            for (tokenizer.MoveToBegin(); !tokenizer.IsAtEnd(); tokenizer.MoveNext()) {
                found.push_back(tokenizer.GetCurrent().GetString());
            }
            EXPECT_EQ(found, parts) << text;
        }
        // A step beyond the end changes nothing, and the current part is then empty.
        tokenizer.MoveNext();
        EXPECT_TRUE(tokenizer.IsAtEnd());
        EXPECT_STREQ(tokenizer.GetCurrent().GetString(), "");
    }
}

TEST(Numbers, AreTruncatedAndLimitedToInt) {
    EXPECT_EQ(ToInt(2.9), 2);
    EXPECT_EQ(ToInt(-2.9), -2);
    // The fraction is cut off before the range matters, so this still fits.
    EXPECT_EQ(ToInt(2147483647.9), INT_MAX);
    EXPECT_EQ(ToInt(-2147483648.9), INT_MIN);
    // Whatever does not fit becomes INT_MIN, even a value that is too large.
    for (double value : {2147483648.0, -2147483649.0, HUGE_VAL, -HUGE_VAL, std::nan("")}) {
        EXPECT_EQ(ToInt(value), INT_MIN);
    }
    EXPECT_EQ(LimitToInt(-2.9), -2);
    // LimitToInt differs from ToInt here: it goes to the nearer limit and turns NaN into 0.
    EXPECT_EQ(LimitToInt(1e30), INT_MAX);
    EXPECT_EQ(LimitToInt(-HUGE_VALF), INT_MIN);
    EXPECT_EQ(LimitToInt(std::nan("")), 0);
}
