/*
 * Checks formulas whose unknown names become parameters that are bound after building. A name
 * becomes a constant, a function or a binary function depending on whether it is used with no, one
 * or two arguments, and each kind has its own iterator and setter. Until they are bound, constants
 * count as 0, functions return their argument and binary functions return the mean of both
 * arguments; many expected values rest on this. Binding changes the function of the formula in
 * place and stores a copy of what is bound.
 */
#include "SkinEngine/Formula/ParametrizedFormula.h"

#include "math/Constants.h"
#include "math/FunctionsLibrary.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace Orvel::SkinEngine {
namespace {

using namespace Math::FunctionsLibrary;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

std::vector<std::string> Names(
    const std::unique_ptr<Containers::IConstValueIterator<const char*>>& iterator) {
    // The names are copied into strings, so the result stays valid after the iterator is gone.
    std::vector<std::string> names;
    for (iterator->MoveToBegin(); !iterator->IsAtEnd(); iterator->MoveNext()) {
        names.emplace_back(iterator->GetCurrent());
    }
    return names;
}

TEST(ParametrizedFormula, BindsParametersOneByOne) {
    const auto formula = BuildParametrizedFunction("gain*curve(x)+mix(x,gain)", "x");
    ASSERT_TRUE(formula);
    EXPECT_THAT(Names(formula->CreateConstantParametersIterator()), ElementsAre("gain"));
    EXPECT_THAT(Names(formula->CreateFunctionParametersIterator()), ElementsAre("curve"));
    EXPECT_THAT(Names(formula->CreateBinaryFunctionParametersIterator()), ElementsAre("mix"));

    // This pointer is fetched once, before anything is bound, and must show the effect of each
    // binding below.
    const Math::IFunction* const function = formula->GetFunction();
    // With nothing bound this is 0 * 4 + (4 + 0) / 2 = 2. A gain of 2 gives 2 * 4 + (4 + 2) / 2 =
    // 11, the square root as curve gives 2 * 2 + 3 = 7, and the maximum as mix gives 4 + 4 = 8.
    EXPECT_EQ(function->GetValue(4.0), 2.0);
    EXPECT_TRUE(formula->SetConstantParameter("gain", 2.0));
    EXPECT_EQ(function->GetValue(4.0), 11.0);
    EXPECT_TRUE(formula->SetFunctionParameter("curve", *GetSquareRootFunction()));
    EXPECT_EQ(function->GetValue(4.0), 7.0);
    const auto clone = function->Clone();
    EXPECT_TRUE(formula->SetBinaryFunctionParameter("mix", *GetMaxFunction()));
    EXPECT_EQ(function->GetValue(4.0), 8.0);
    // The clone was made before mix was bound, so it keeps the mean and does not follow later
    // bindings.
    EXPECT_EQ(clone->GetValue(4.0), 7.0);
    EXPECT_EQ(formula->GetFunction(), function);

    // A setter accepts only names of its own kind. The variable and a null name are refused too,
    // and a refused call leaves the function as it was.
    EXPECT_FALSE(formula->SetConstantParameter("curve", 1.0));
    EXPECT_FALSE(formula->SetConstantParameter("x", 1.0));
    EXPECT_FALSE(formula->SetConstantParameter(nullptr, 1.0));
    EXPECT_FALSE(formula->SetFunctionParameter("gain", *GetNegateFunction()));
    EXPECT_FALSE(formula->SetBinaryFunctionParameter("curve", *GetMinFunction()));
    EXPECT_EQ(function->GetValue(4.0), 8.0);
}

TEST(ParametrizedFormula, BindsEveryUseOfAName) {
    const auto formula = BuildParametrizedFunction("f(x)+f(2*x)", "x");
    ASSERT_TRUE(formula);
    {
        // The bound function is destroyed before the formula is evaluated, which works only
        // because the formula holds its own copy. The result is -3 + -6 = -9.
        const auto temporary = GetNegateFunction()->Clone();
        EXPECT_TRUE(formula->SetFunctionParameter("f", *temporary));
    }
    EXPECT_EQ(formula->GetFunction()->GetValue(3.0), -9.0);
    EXPECT_TRUE(formula->SetFunctionParameter("f", *GetSquareFunction()));
    // Both uses are replaced: 3^2 + 6^2 = 45.
    EXPECT_EQ(formula->GetFunction()->GetValue(3.0), 45.0);
    // A formula may even be bound to itself: it is copied first.
    EXPECT_TRUE(formula->SetFunctionParameter("f", *formula->GetFunction()));
    // The formula was x^2 + (2x)^2 = 5x^2 and now serves as f, so the result is f(1) + f(2) = 5 +
    // 20 = 25.
    EXPECT_EQ(formula->GetFunction()->GetValue(1.0), 25.0);
}

TEST(ParametrizedFormula, KeepsTheOldFunctionIfCopyingFails) {
    // Stands for a function that cannot be copied, by returning null from Clone.
    struct CWithoutMemory : Math::CConstantFunction {
        std::unique_ptr<Math::IFunction> Clone() const override { return nullptr; }
    };
    const auto formula = BuildParametrizedFunction("f(x)+f(x)", "x");
    ASSERT_TRUE(formula);
    EXPECT_TRUE(formula->SetFunctionParameter("f", *GetSquareFunction()));
    EXPECT_FALSE(formula->SetFunctionParameter("f", CWithoutMemory()));
    // A failed binding must leave both uses untouched: 9 + 9 = 18. Replacing one use before the
    // copy for the other is known to exist would leave a mixture.
    EXPECT_EQ(formula->GetFunction()->GetValue(3.0), 18.0);
}

TEST(ParametrizedFormula, MakesParametersOnlyOfUnknownNames) {
    // The number of arguments matters: there is no "exp" with two arguments and no "min" with one.
    const auto formula =
        BuildParametrizedConstant("x+a.b+a.b(1)+exp(0)+exp(1,3)+min(4)+min(5,6)+Exp(7)+pi*0");
    ASSERT_TRUE(formula);
    // The same name can be a constant and a function at once, as a.b is here; the two are bound
    // separately.
    EXPECT_THAT(Names(formula->CreateConstantParametersIterator()),
                UnorderedElementsAre("x", "a.b"));
    EXPECT_THAT(Names(formula->CreateFunctionParametersIterator()),
                UnorderedElementsAre("a.b", "min", "Exp"));
    EXPECT_THAT(Names(formula->CreateBinaryFunctionParametersIterator()), ElementsAre("exp"));
    // The terms follow the formula: the constants x and a.b are 0, a.b(1) returns 1, exp(0) is 1,
    // exp(1,3) is the mean 2, min(4) returns 4, min(5,6) is 5 and Exp(7) returns 7. Setting the
    // constant a.b to 100 then adds 100 without touching a.b(1).
    EXPECT_EQ(formula->GetFunction()->GetValue(), 0 + 0 + 1 + 1 + 2 + 4 + 5 + 7);
    EXPECT_TRUE(formula->SetConstantParameter("a.b", 100.0));
    EXPECT_EQ(formula->GetFunction()->GetValue(), 120.0);

    const auto surface = BuildParametrizedBinaryFunction("f(x)*k+g(x,y)", "x", "y");
    ASSERT_TRUE(surface);
    EXPECT_THAT(Names(surface->CreateConstantParametersIterator()), ElementsAre("k"));
    EXPECT_TRUE(surface->SetConstantParameter("k", 10.0));
    // This is 2 * 10 + (2 + 4) / 2 = 23, with f and g still unbound.
    EXPECT_EQ(surface->GetFunction()->GetValue(2.0, 4.0), 23.0);
}

TEST(ParametrizedFormula, RejectsInvalidFormulas) {
    // Unlike unknown names, unknown operators, strings and dates do not become parameters, and
    // neither do calls with no or with three arguments.
    for (const char* text : {"", "a +", "a % b", "f('a')", "a + #a#", "f()", "f(a, b, c)"}) {
        EXPECT_EQ(BuildParametrizedConstant(text), nullptr) << text;
        EXPECT_EQ(BuildParametrizedFunction(text, "x"), nullptr) << text;
        EXPECT_EQ(BuildParametrizedBinaryFunction(text, "x", "y"), nullptr) << text;
    }
    EXPECT_EQ(BuildParametrizedConstant(nullptr), nullptr);
}

// Each call must be built only once: with two attempts for each call, this test would never end.
TEST(ParametrizedFormula, RejectsAFaultBelowManyCallsQuickly) {
    std::string text = "1 % 1";
    // The fault sits innermost, so each of the 400 calls around it fails in turn. Two attempts for
    // each call would reach the fault 2^400 times.
    for (int i = 0; i < 400; ++i) text = "exp(" + text + ")";
    EXPECT_EQ(BuildParametrizedConstant(text.c_str()), nullptr);
}

}  // namespace
}  // namespace Orvel::SkinEngine
