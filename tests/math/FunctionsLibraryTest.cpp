/*
 * Pins down the results of the library's plain functions, mostly at edge cases such as signed
 * zeros, infinities and empty ranges, and then checks the objects that wrap them. Tables of cases
 * run through ExpectSame, which compares exactly. The normalised curves are checked as pairs with
 * a small tolerance instead, since their ends can be off by a rounding error.
 */
#include "math/FunctionsLibrary.h"

#include "runtime/ClassIds.h"
#include "runtime/ObjectsFactory.h"

#include <gtest/gtest.h>

#include <limits>
#include <memory>
#include <utility>

using namespace Orvel::Math;
using namespace Orvel::Math::FunctionsLibrary;
namespace ClassIds = Orvel::Runtime::ClassIds;

namespace {

constexpr double kInfinity = std::numeric_limits<double>::infinity();

/// Expects the same bits, including the sign of a zero.
void ExpectSame(double result, double expected) {
    EXPECT_EQ(result, expected);
    // 0.0 == -0.0 is true, so the sign needs its own check. NaN is unequal even to itself and
    // cannot pass here, hence the separate isnan check for Floor.
    EXPECT_EQ(std::signbit(result), std::signbit(expected));
}

}  // namespace

TEST(FunctionsLibrary, OneVariable) {
    // Some results differ from the standard functions: SquareRoot(-4) is 0 instead of NaN, and
    // Ceil(-0.5) is 0.0 instead of -0.0. Halves round away from zero, so Round(-0.5) is -1. Not
    // returns 1 for a zero of either sign and 0 for 0.001.
    const struct {
        const char* name;
        double (*function)(double);
        double x, result;
    } kCases[] = {
        {"Negate", Negate, 0.0, -0.0},
        {"Abs", Abs, -0.0, 0.0},
        {"SquareRoot", SquareRoot, -4.0, 0.0},
        {"SquareRoot", SquareRoot, 2.25, 1.5},
        {"TodB", TodB, 10.0, 20.0},
        {"TodB", TodB, 0.0, -kInfinity},
        {"FromdB", FromdB, 20.0, 10.0},
        {"Not", Not, -0.0, 1.0},
        {"Not", Not, 0.001, 0.0},
        {"NormExp1", NormExp1, 1.0, 1.0000000000000002},
        {"Floor", Floor, -0.5, -1.0},
        {"Floor", Floor, 2.5, 2.0},
        {"Floor", Floor, -0.0, -0.0},
        {"Floor", Floor, -3.0, -3.0},
        {"Floor", Floor, 1e19, 1e19},
        {"Floor", Floor, -kInfinity, -kInfinity},
        {"Ceil", Ceil, 2.5, 3.0},
        {"Ceil", Ceil, -2.5, -2.0},
        {"Ceil", Ceil, -0.5, 0.0},
        {"Ceil", Ceil, 4.0, 4.0},
        {"Round", Round, 2.5, 3.0},
        {"Round", Round, -2.5, -3.0},
        {"Round", Round, 0.49, 0.0},
        {"Round", Round, -0.5, -1.0},
        {"Round", Round, 3e9, -2147483648.0},
    };
    for (const auto& [name, function, x, result] : kCases) {
        SCOPED_TRACE(testing::Message() << name << "(" << x << ")");
        ExpectSame(function(x), result);
    }
    EXPECT_TRUE(std::isnan(Floor(std::nan(""))));
}

TEST(FunctionsLibrary, TwoVariables) {
    // Max and Min return their first argument if both are equal, which shows only in the sign of a
    // zero. Module is the length of the vector: sqrt(9 + 16) = 5. Normalize(3, 2, 4) is (3 - 2) /
    // (4 - 2) = 0.5, but for the empty range from 2 to 2 it returns the plain difference, 5 - 2 =
    // 3.
    const struct {
        const char* name;
        double (*function)(double, double);
        double x, y, result;
    } kCases[] = {
        {"Average", Average, 3, 4, 3.5},
        {"Max", Max, 0.0, -0.0, 0.0},
        {"Max", Max, -0.0, 0.0, -0.0},
        {"Max", Max, 1, 2, 2},
        {"Min", Min, 0.0, -0.0, 0.0},
        {"Min", Min, -0.0, 0.0, -0.0},
        {"Min", Min, 1, 2, 1},
        {"Difference", Difference, 3, 4, -1},
        {"Power", Power, 2, 10, 1024},
        {"Division", Division, 1, 0, kInfinity},
        {"Module", Module, 3, 4, 5},
        {"Distance", Distance, 3, 7, 4},
        {"Equality", Equality, 0.0, -0.0, 1},
        {"NotEqual", NotEqual, 1, 2, 1},
        {"LowerThan", LowerThan, 1, 1, 0},
        {"LowerThanEqual", LowerThanEqual, 1, 1, 1},
        {"GreaterThan", GreaterThan, 2, 1, 1},
        {"GreaterThanEqual", GreaterThanEqual, 1, 2, 0},
        {"And", And, 2, -3, 1},
        {"And", And, 2, 0, 0},
        {"Or", Or, 0, 5, 1},
        {"Or", Or, 0, 0, 0},
        {"X", X, 3, 4, 3},
        {"Y", Y, 3, 4, 4},
        {"Normalize", [](double x, double y) { return Normalize(x, y, 4); }, 3, 2, 0.5},
        {"Normalize", [](double x, double y) { return Normalize(x, y, 2); }, 5, 2, 3},
        {"Lerp", [](double x, double y) { return Lerp(0.5, x, y); }, 2, 4, 3},
    };
    for (const auto& [name, function, x, y, result] : kCases) {
        SCOPED_TRACE(testing::Message() << name << "(" << x << ", " << y << ")");
        ExpectSame(function(x, y), result);
    }
}

TEST(FunctionsLibrary, NormalisedFunctionsAreInversesOnTheUnitRange) {
    const struct {
        double (*exp)(double);
        double (*log)(double);
        double logOfHalf;
    } kPairs[] = {{NormExp, NormLog, 0.585},
                  {NormExp1, NormLog1, 0.747},
                  {NormExp2, NormLog2, 0.852},
                  {NormExp3, NormLog3, 0.900}};
    for (const auto& [exp, log, logOfHalf] : kPairs) {
        SCOPED_TRACE(logOfHalf);
        for (const auto function : {exp, log}) {
            EXPECT_EQ(function(0.0), 0.0);
            // Not exact, because NormExp1(1.0) is 1.0000000000000002.
            EXPECT_DOUBLE_EQ(function(1.0), 1.0);
        }
        EXPECT_DOUBLE_EQ(log(exp(0.5)), 0.5);
        // Two identity functions would pass the inverse check as well. The value at 0.5 proves the
        // curvature and tells the four pairs apart.
        EXPECT_NEAR(log(0.5), logOfHalf, 0.001);
    }
}

TEST(FunctionsLibrary, ObjectsAreCreatedByIdAndCloned) {
    const auto created = Orvel::Runtime::CreateObject<IFunction>(ClassIds::kFunctionFromdB);
    ASSERT_TRUE(created);
    EXPECT_EQ(created->GetValue(20.0), 10.0);

    // The getter hands out a shared object that the caller must not delete, while Clone returns a
    // separate one owned by the caller.
    IBinaryFunction* const shared = GetDifferenceFunction();
    EXPECT_STREQ(shared->GetClassId(), ClassIds::kBinaryFunctionDifference);
    const auto clone = shared->Clone();
    EXPECT_NE(clone.get(), shared);
    EXPECT_STREQ(clone->GetClassId(), shared->GetClassId());
    EXPECT_EQ(clone->GetValue(1.0, 3.0), -2.0);
}
