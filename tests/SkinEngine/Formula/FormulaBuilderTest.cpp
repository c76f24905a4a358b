/*
 * Checks that the text of a formula becomes a constant, a curve of one variable or a surface of
 * two variables, and that a text which cannot be built yields null. Constants go through a helper
 * that turns null into not-a-number, so one table of expected values also catches failed builds.
 * Curves are stored, read back and compared with a fixed XML text as well, so a builder that
 * arranges the same calculation differently is noticed even if the values stay equal.
 */
#include "SkinEngine/Formula/FormulaBuilder.h"

#include "math/FunctionCombinations.h"
#include "serialization/XmlDataObject.h"
#include "tests/math/Stored.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <string>

namespace Orvel::SkinEngine {
namespace {

/// Returns not-a-number if the text is not a constant formula.
double Evaluate(const char* text) {
    // A null result becomes not-a-number, which is unequal to every number, so a text that cannot
    // be built fails its own case instead of ending the test with a null access.
    const auto constant = BuildConstant(text);
    return constant ? constant->GetValue() : std::nan("");
}

TEST(FormulaBuilder, ComputesConstants) {
    struct CCase {
        const char* text;
        double value;
    };
    // Powers group from the left, so 2^3^2 is 8^2 = 64, and a sign binds tighter than a power, so
    // -2^2 is 4. Comparisons yield 1 or 0 and can be chained: 3 > 2 > 1 becomes 1 > 1, which is 0.
    // The weights 1, 2, 4 and 8 tell which comparisons hold: 1 + 0 + 4 + 0 = 5. Halves are rounded
    // away from zero: -3 + 2 + 3 + 4 = 6. 9007199254740993 is 2^53 + 1, which a double cannot
    // hold, so 2^53 is expected.
    constexpr CCase kCases[] = {
        {"2^3^2", 64},
        {"-2^2", 4},
        {"2^-1", 0.5},
        {"10/4*2", 5},
        {"7-2-1", 4},
        {"3 > 2 > 1", 0},
        {"1 < 2 = 1", 1},
        {"(2 <= 2) + (2 >= 3) * 2 + (2 <> 3) * 4 + (2 < 2) * 8", 5},
        {"1 or 0 and 0", 1},
        {"!0.5 || 2 && 0", 0},
        {"not 0 + 1", 2},
        {"true-false", 1},
        {"7 @ + 1", 8},
        {"010", 10},
        {".5", 0.5},
        {"9007199254740993", 9007199254740992.0},
        {"pi", std::numbers::pi},
        {"round(-2.5)+floor(2.5)+ceil(2.5)+abs(-4)", 6},
        {"min(3, 2) - max(3, 4)", -2},
        {"log(exp(2)) + sqrt(9)", 5},
        {"cosh(0) + sinh(0) + tanh(0) + cos(0) + sin(0) + tan(0)", 2},
    };
    for (const auto& [text, value] : kCases) EXPECT_DOUBLE_EQ(Evaluate(text), value) << text;
}

// Operands that were built before the error was found must not leak.
TEST(FormulaBuilder, RejectsUnknownNamesAndOperators) {
    // The variables are called y and z below so that x stays an unknown name for each of the three
    // builders. Names are case-sensitive, and a known function with the wrong number of arguments
    // is rejected like an unknown one.
    for (const char* text : {"",
                             "--1",
                             "1.",
                             "1e3",
                             "7 % 2",
                             "1 + exp(2 + 7 % 2)",
                             "abs()",
                             "abs(1, 2)",
                             "max(1)",
                             "min(1,2,3)",
                             "Exp(1)",
                             "f(1)",
                             "sqrt(1) + f(1, 2)",
                             "'a'",
                             "1 + 'a'",
                             "#a#",
                             "x",
                             "max(1, -x)",
                             "not x",
                             "Pi"}) {
        EXPECT_EQ(BuildConstant(text), nullptr) << text;
        EXPECT_EQ(BuildFunction(text, "y"), nullptr) << text;
        EXPECT_EQ(CBinaryFunctionFormulaBuilder("y", "z").Build(text), nullptr) << text;
    }
    EXPECT_EQ(BuildConstant(nullptr), nullptr);
}

TEST(FormulaBuilder, BuildsCurvesThatCanBeStored) {
    const auto built = BuildFunction("2*sin(x)+exp(-x)^2", "x");
    ASSERT_TRUE(built);
    const auto stored = Math::StoreAndRead(*built);
    ASSERT_TRUE(stored);
    // The formula equals 2*sin(x) + exp(-2x), which gives 0 + 1 at 0 and 1.6829419696 +
    // 0.1353352832 at 1. The curve that was read back has to give the same values as the one that
    // was built.
    for (const Math::IFunction* curve : {built.get(), stored.get()}) {
        EXPECT_DOUBLE_EQ(curve->GetValue(0.0), 1.0);
        EXPECT_NEAR(curve->GetValue(1.0), 1.8182772529, 1e-10);
        EXPECT_NEAR(curve->GetValue(2.5), 1.2036822352, 1e-10);
    }
}

// Files of earlier versions must still give the same curves.
TEST(FormulaBuilder, KeepsTheFormatOfFiles) {
    // This text is both read and compared with what is written below, so it must match the
    // writer's output byte for byte. Line breaks or indentation inside the raw strings would break
    // the comparison.
    const std::string file =
        R"(<?xml version="1.0" encoding="utf-8" ?><Preset>)"
        R"(<curve isNull="0" type="{FA439331-DF20-4e00-8922-1FEEE83F9B39}"><content>)"
        R"(<func1 isNull="0" type="{72E2E475-5248-41cb-BBE2-9E1F1E4BAF30}"><content value="2" />)"
        R"(</func1>)"
        R"(<func2 isNull="0" type="{83A9F6B1-2360-44f2-9EA2-C0A75A47A554}"><content /></func2>)"
        R"(<combineFunction isNull="0" type="{6CD1764A-CCA1-4872-B522-E5D286388A08}"><content />)"
        R"(</combineFunction></content></curve></Preset>)";
    Serialization::CXmlDataObject preset("Preset");
    ASSERT_TRUE(preset.LoadFromText(file.data(), file.size()));
    Serialization::TRuntimeDeSerializer<Math::IFunction> reader;
    ASSERT_TRUE(preset.ReadObject("curve", reader));
    const std::unique_ptr<Math::IFunction> curve = reader.TakeObject();
    EXPECT_EQ(curve->GetValue(21), 42);

    // The opposite direction: building 2*x must write exactly the text that was read above,
    // including the order of the elements and the type identifiers.
    Serialization::CXmlDataObject written("Preset");
    const auto built = BuildFunction("2*x", "x");
    ASSERT_TRUE(written.WriteObject("curve", Serialization::CTypeSerializer(built.get())));
    Core::CCharString text;
    ASSERT_TRUE(written.SaveToText(text));
    EXPECT_EQ(text.GetString(), file);
}

TEST(FormulaBuilder, CombinesByTheMeanIfTheCombineFunctionIsMissing) {
    Serialization::CMemDataObject parts;
    BuildFunction("2*sin(x)+exp(-x)^2", "x")->Serialize(parts);
    // The parts belong to the outermost operator, the sum, so this removes the addition but leaves
    // the operators nested in the two operands intact.
    parts.Remove("combineFunction");
    Math::CFunctionsCombination damaged;
    // Reading reports the failure but still leaves a usable function: (1.6829419696 +
    // 0.1353352832) / 2 = 0.9091386264.
    EXPECT_FALSE(damaged.DeSerialize(parts));
    EXPECT_NEAR(damaged.GetValue(1.0), 0.9091386264, 1e-10);
}

TEST(FormulaBuilder, KnowsTheVariableByItsName) {
    EXPECT_EQ(BuildFunction("freq.hz / 2", "freq.hz")->GetValue(3.0), 1.5);
    EXPECT_EQ(BuildFunction("freq", "freq.hz"), nullptr);
    // A built-in constant wins over a variable of the same name; otherwise the result would be the
    // argument, 1.
    EXPECT_EQ(BuildFunction("pi", "pi")->GetValue(1.0), std::numbers::pi);
}

// The longest chain of operators that is allowed must not end in a stack overflow.
TEST(FormulaBuilder, BuildsAndCopiesDeepFormulas) {
    std::string text = "x";
    // The chain groups from the left, so the operators nest 1998 levels deep, and building,
    // copying, evaluating and destroying the curve all have to cope with that. Each of the 1999
    // operands contributes 2.
    for (int i = 0; i < 1998; ++i) text += "+x";
    const auto curve = BuildFunction(text.c_str(), "x");
    ASSERT_TRUE(curve);
    const auto copy = curve->Clone();
    EXPECT_EQ(copy->GetValue(2.0), 2.0 * 1999);
}

TEST(FormulaBuilder, BuildsSurfacesOfTwoVariables) {
    const auto build = [](const char* text, const char* x, const char* y) {
        return CBinaryFunctionFormulaBuilder(x, y).Build(text);
    };
    EXPECT_EQ(build("a - 2*sqrt(b) + 1", "a", "b")->GetValue(7.0, 4.0), 4.0);
    // If both variables have the same name, the name stands for the first argument.
    EXPECT_EQ(build("a", "a", "a")->GetValue(7.0, 4.0), 7.0);
    EXPECT_EQ(build("x", "a", "b"), nullptr);
}

}  // namespace
}  // namespace Orvel::SkinEngine
