/*
 * Checks the converters between parameter values and texts, and the rounding and parsing functions
 * for such values. Most tests run a table of cases through ToText or TextToValue. Number
 * converters format the value with a printf-style format and put it into a template, enum
 * converters look up names by consecutive integers, and the descriptor-based converter also fills
 * in fields such as name and range.
 */
#include "datamodel/objects/EnumToText.h"
#include "datamodel/objects/ParamDataToText.h"
#include "datamodel/objects/ParamValues.h"

#include "tests/AllocationCount.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <limits>
#include <memory>
#include <string>

using namespace Orvel::DataModel::Objects;
using Orvel::Core::CCharString;

namespace {

constexpr double kInfinity = std::numeric_limits<double>::infinity();
constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();

std::string ToText(const IParamValueToText& converter, double value) {
    CCharString text;
    converter.ValueToText(value, text);
    return text.GetString();
}

}  // namespace

TEST(ParamValueToText, ScalesAndRoundsNumbers) {
    CParamValueToText converter("%.1f", true, "{value}");
    // With no digits set, the prefix follows from the unrounded value: 999999 is below a million,
    // and 999.999 then prints as 1000.0k. With three digits, as in the table, it is rounded to
    // 1000000 first and becomes 1.0M.
    EXPECT_EQ(ToText(converter, 999999), "1000.0k");

    // Rounding to significant digits comes before scaling: 12345.6 becomes 12300 and then 12.3k.
    // Negative values are rounded but get no prefix. 0.001 becomes 1.00m, yet 0.005 stays without
    // a prefix, and 5e15 is written out in full although 1e12 takes a T.
    const struct {
        const char* format;
        int digits;
        double value;
        const char* text;
    } cases[] = {
        {"%.1f", 3, 12345.6, "12.3k"},     {"%.1f", 3, 0.00049996, "0.5m"},
        {"%.1f", 3, -12345.6, "-12300.0"}, {"%.1f", 3, 999999, "1.0M"},
        {"%.1f", 3, 999499, "999.0k"},     {"%.1f", 3, 0.0312, "0.0"},
        {"%.2f", 0, 1500, "1.50k"},        {"%.2f", 0, 999.9, "999.90"},
        {"%.2f", 0, 0.001, "1.00m"},       {"%.2f", 0, 0.005, "0.01"},
        {"%.2f", 0, 2e-7, "0.20\xC2\xB5"}, {"%.2f", 0, 2e-11, "0.02n"},
        {"%.2f", 0, 1e12, "1.00T"},        {"%.0f", 0, 5e15, "5000000000000000"},
        {"%.0f", 3, kInfinity, "inf"},     {"%.0f", 0, 0, "0"},
    };
    for (const auto& [format, digits, value, text] : cases) {
        converter.SetFormat(format);
        converter.SetSignificantDigits(digits);
        EXPECT_EQ(ToText(converter, value), text) << value;
    }
    // A negative value that rounds to zero must not show as "-0 dB".
    EXPECT_EQ(ToText(CParamValueToText("%.0f dB", "{value}"), -0.3), "0 dB");
}

TEST(ParamValueToText, ExpandsItsTemplateOnce) {
    // A doubled opening brace gives one literal brace, and the text after it is not expanded
    // again, so "{{value}}" keeps its word and both closing braces. Unknown or unfinished fields
    // stay as they are.
    const struct {
        const char* textTemplate;
        const char* text;
    } cases[] = {
        {"{value} dB", "2.5 dB"}, {"{{{value}} {x}", "{2.5} {x}"}, {"{{value}}", "{value}}"},
        {"a{b", "a{b"},           {"{a{value}", "{a{value}"},      {"", ""},
    };
    for (const auto& [textTemplate, text] : cases) {
        EXPECT_EQ(ToText(CParamValueToText("%.1f", textTemplate), 2.5), text) << textTemplate;
    }
}

TEST(ParamValueToText, AcceptsOnlySafeFormats) {
    // A format needs exactly one conversion that fits a double: %s or %d would misread the
    // argument, and %*f or a second %f would read one that is not passed. A refused format falls
    // back to two decimals, so 1 shows as 1.00.
    for (const char* format : {"%s", "%n", "%d", "%*f", "%.*f", "%f %f", "%100f", "%.999999999f",
                               "%Lf", "%llf", "plain", "", "%", "100%%", "%%%"}) {
        EXPECT_EQ(ToText(CParamValueToText(format, "{value}"), 1), "1.00") << format;
    }
    CParamValueToText converter("%+08.3lf%% of", "{value}");
    CListenerCount changes(converter.GetChangedEventProvider());
    // Once a valid format is set, a refused or null one leaves it in place and sends no
    // notification.
    converter.SetFormat("%s");
    converter.SetFormat(nullptr);
    EXPECT_EQ(changes(), 0);
    EXPECT_EQ(ToText(converter, 2.5), "+002.500% of");
    // 1e308 takes 309 digits, a point and six decimals, which is 316 characters and within the
    // limit.
    EXPECT_LE(ToText(CParamValueToText("%f", "{value}"), 1e308).size(), 511U);
}

TEST(EnumToText, NamesConsecutiveIntegers) {
    const CEnumToText onOff("Off;On", 0);
    const CEnumToText levels("Low;Mid;High", CEnumToText::RoundValue(-1.0));
    // If NaN were converted to the lowest integer, it would match this first number and wrongly
    // show "Low".
    const CEnumToText lowest("Low", INT_MIN);
    // Values are rounded before the lookup, so 0.5 is "On" and 1.6 is out of bounds. -0.7 still
    // shows "Off", although its nearest integer is -1.
    const struct {
        const CEnumToText& converter;
        double value;
        const char* text;
    } cases[] = {
        {onOff, 0.4, "Off"},
        {onOff, 0.5, "On"},
        {onOff, -0.7, "Off"},
        {onOff, 1.6, "Out Of Bounds"},
        {levels, -1, "Low"},
        {levels, 0, "Mid"},
        {levels, 1, "High"},
        {levels, -2, "Out Of Bounds"},
        {levels, kNaN, "Out Of Bounds"},
        {levels, kInfinity, "Out Of Bounds"},
        {lowest, kNaN, "Out Of Bounds"},
    };
    for (const auto& [converter, value, text] : cases) {
        EXPECT_EQ(ToText(converter, value), text) << value;
    }
    // The original is a temporary, so the clone must own its names. The empty name between the
    // separators keeps its number, which makes b number 2.
    const auto clone = CEnumToText("a;;b", 0).Clone();
    EXPECT_EQ(ToText(*clone, 1), "");
    EXPECT_EQ(ToText(*clone, 2), "b");

    double value = 5;
    // Names are compared with their case, and a failed lookup leaves the caller's value untouched.
    EXPECT_FALSE(levels.TextToValue("high", value));
    EXPECT_FALSE(levels.TextToValue(nullptr, value));
    EXPECT_EQ(value, 5);
    EXPECT_TRUE(levels.TextToValue("High", value));
    EXPECT_EQ(value, 1);
    // A number that matches no name is taken as the value itself, even outside the range of names.
    EXPECT_TRUE(levels.TextToValue("7", value));
    EXPECT_EQ(value, 7);
    EXPECT_TRUE(levels.TextToValue("Low ", value));
    EXPECT_EQ(value, -1);
    EXPECT_TRUE(CEnumToText("a ;b", 0).TextToValue("a ", value));
    EXPECT_EQ(value, 0);
}

TEST(EnumToText, FindsNamesByTheirNumber) {
    const CEnumToText slopes("12 dB/oct;24 dB/oct;48 dB/oct", 0);
    const CEnumToText levels("-12 dB;-6 dB;0 dB;+6 dB", 0);
    const CEnumToText widths("1/12 octave;1/6 octave;1/1 octave", 0);
    // The leading number must match as a whole: "24dB" finds the name with 24, but "2" matches
    // none and is read as the plain value 2. "6" finds +6 dB and not -6 dB. A fraction is compared
    // in full, while "1" alone takes the first name that starts with it.
    const struct {
        const CEnumToText& converter;
        const char* text;
        double value;
    } cases[] = {
        {slopes, "24", 1}, {slopes, " 24dB", 1},  {slopes, "2", 2},
        {levels, "-6", 1}, {levels, "6", 3},      {widths, "1/6", 1},
        {widths, "1", 0},  {widths, "1/1oct", 2}, {widths, "1/6 octave wide", 1},
    };
    for (const auto& [converter, text, expected] : cases) {
        double value = -1;
        EXPECT_TRUE(converter.TextToValue(text, value));
        EXPECT_EQ(value, expected) << text;
    }
}

TEST(ParamDataToText, ShowsFieldsOfItsDescriptor) {
    CParamDataToText converter;
    // Without a unit, the space of the default template remains at the end.
    EXPECT_EQ(ToText(converter, -6), "-6.00 ");
    converter.GetInfo().Assign(CParamInfo(kBoolean, -60, 12, 3, "Gain", "dB", nullptr, nullptr));
    EXPECT_EQ(ToText(converter, -6), "-6 dB");
    converter.SetTemplate("{name}{comment}: {min} {default} {max} {value}{unknown}");
    // The null comment expands to nothing, and the unknown field is left standing.
    EXPECT_EQ(ToText(converter, -6), "Gain: -60.0 3.0 12.0 -6.0{unknown}");

    double value = 0;
    // The descriptor's type decides how a text is read, so "yes" gives 1 for this boolean.
    EXPECT_TRUE(converter.TextToValue("yes", value));
    EXPECT_EQ(value, 1);
    // The clone keeps the template but not the descriptor's contents, so its name is empty and its
    // range is zero.
    const auto clone = converter.Clone();
    EXPECT_EQ(ToText(*clone, 0), ": 0.0 0.0 0.0 0.0{unknown}");
}

TEST(ParamValues, RoundsToDigits) {
    // Digits count from the first significant one, so 123.456 with 2 gives 120, and 0 digits round
    // to a whole number with halves away from zero. Small values can keep fewer: 0.0012345 with 3
    // gives 0.0012. A huge digit count or an infinite value must come back unchanged.
    const struct {
        double value;
        int digits;
        double rounded;
    } cases[] = {
        {123.456, 2, 120},
        {-123.456, 2, -120},
        {99.96, 3, 100},
        {2.5, 0, 3},
        {-2.5, 0, -3},
        {0.15, 1, 0.2},
        {0.012345, 3, 0.012},
        {0.0012345, 3, 0.0012},
        {1e300, 3, 1e300},
        {0.001, INT_MAX, 0.001},
        {0, 3, 0},
        {kInfinity, 3, kInfinity},
    };
    for (const auto& [value, digits, rounded] : cases) {
        EXPECT_DOUBLE_EQ(RoundToDigits(value, digits), rounded) << value;
    }
}

TEST(ParamValues, ReadsTypedTextsByTheParametersType) {
    // An integer is read up to the first character that does not fit, so "1e3" gives 1 but 1000
    // for a continuous type. Too large an integer stops at 2147483647. "True" is not among the
    // accepted words.
    const struct {
        const char* text;
        int type;
        double value;  // NaN: not a valid value
    } cases[] = {
        {"12abc", kInteger, 12},   {"abc", kInteger, kNaN},
        {"1e3", kInteger, 1},      {"1e3", kContinuous, 1000},
        {"no", kBoolean, 0},       {"yes", kTwoState, 1},
        {"True", kBoolean, kNaN},  {"9999999999", kInteger, 2147483647},
        {nullptr, kBoolean, kNaN},
    };
    for (const auto& [text, type, expected] : cases) {
        double value = 5;
        EXPECT_EQ(ParseParamValue(text, value, type), !std::isnan(expected));
        // A text that cannot be read leaves the initial 5 in place.
        EXPECT_EQ(value, std::isnan(expected) ? 5 : expected);
    }
}

TEST(EnumToText, ReadsLongListsWithFewAllocations) {
    std::string names;
    for (int i = 0; i < 1000; ++i) names += std::to_string(i) + ";";
    // The limit allows fewer than ten allocations per name on average for building the list.
    EXPECT_LT(CountAllocations([&] { CEnumToText(names.c_str(), 0); }), 10'000);
}
