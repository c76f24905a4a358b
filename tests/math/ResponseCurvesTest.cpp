/*
 * Checks the pairs of curve and inverse that GetCurveFunctionPair selects by number, and the
 * numbers that give a straight line.
 */
#include "math/ResponseCurves.h"

#include "math/FunctionsLibrary.h"

#include <gtest/gtest.h>

#include <climits>

using namespace Orvel::Math;

TEST(ResponseCurves, MapPositionsToValuesAndBack) {
    // The rounded values tell the curves apart: number 4 gives sqrt(0.25) = 0.5 and number 8 gives
    // 0.5 * 0.5 = 0.25.
    const struct {
        int index;
        double position, value;
    } kCases[] = {{0, 0.5, 0.8999},  {1, 0.5, 0.8519}, {2, 0.5, 0.7472}, {4, 0.25, 0.5},
                  {5, 0.5, 0.5850},  {7, 0.5, 0.4142}, {8, 0.5, 0.25},   {10, 0.5, 0.2317},
                  {11, 0.5, 0.0905}, {12, 0.5, 0.0306}};
    for (const auto& [index, position, value] : kCases) {
        SCOPED_TRACE(index);
        const IFunction* function = nullptr;
        const IFunction* inverse = nullptr;
        GetCurveFunctionPair(index, &function, &inverse);
        EXPECT_NEAR(function->GetValue(position), value, 0.0001);
        EXPECT_DOUBLE_EQ(inverse->GetValue(function->GetValue(position)), position);
    }
}

TEST(ResponseCurves, AreLinearForOtherNumbers) {
    const IFunction* const identity = FunctionsLibrary::GetIdentityFunction();
    // Covers the gaps between the curves and both sides of the valid range. Comparing pointers
    // proves that the shared identity object is returned.
    for (const int index : {3, 6, 9, 13, -1, INT_MIN, INT_MAX}) {
        SCOPED_TRACE(index);
        const IFunction* function = nullptr;
        const IFunction* inverse = nullptr;
        GetCurveFunctionPair(index, &function, &inverse);
        EXPECT_EQ(function, identity);
        EXPECT_EQ(inverse, identity);
    }
}
