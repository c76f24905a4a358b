/*
 * Checks that random numbers stay within their limits, come close to both ends, and differ between
 * generators created one right after the other.
 */
#include "math/RandomGenerator.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

using Orvel::Math::CRandomGenerator;

TEST(RandomGenerator, FillsItsRange) {
    CRandomGenerator generator;
    std::vector<double> units(100000), values(100000);
    for (double& unit : units) unit = generator.GetRandomUnit();
    for (double& value : values) value = generator.GetRandomValue(-3.0, 1.0);

    const auto [minUnit, maxUnit] = std::ranges::minmax(units);
    EXPECT_TRUE(minUnit >= 0.0 && minUnit < 0.01) << minUnit;
    EXPECT_TRUE(maxUnit <= 1.0 && maxUnit > 0.99) << maxUnit;
    const auto [minValue, maxValue] = std::ranges::minmax(values);
    // The margin of 0.04 is a hundredth of the range's width of 4. With 100000 draws, missing it
    // by chance is practically impossible.
    EXPECT_TRUE(minValue >= -3.0 && minValue < -2.96) << minValue;
    EXPECT_TRUE(maxValue <= 1.0 && maxValue > 0.96) << maxValue;
    EXPECT_EQ(generator.GetRandomValue(1.0, 1.0), 1.0);
}

TEST(RandomGenerator, GeneratorsCreatedTogetherReturnDifferentNumbers) {
    int equal = 0;
    for (int i = 0; i < 100; ++i) {
        CRandomGenerator left, right;
        equal += left.GetRandomUnit() == right.GetRandomUnit();
    }
    // Tolerates a few chance matches.
    EXPECT_LT(equal, 5);
}
