/*
 * Checks the linear and logarithmic mappers, which turn a value into a position where the ends of
 * the range lie at 0 and 1, and back again.
 */
#include "datamodel/objects/ParamInfo.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Orvel::DataModel::Objects;

TEST(ParamPositionMapper, MapsValuesOfEachType) {
    // Positions are not clamped, so 12 in 0 to 10 gives 1.2. An integer is rounded first: 2.5
    // becomes 3 and then 0.3. For an empty range the result is the distance from the minimum, 5 -
    // 3 = 2.
    const struct {
        int type;
        double min, max, value, position;
    } cases[] = {
        {kContinuous, 0, 10, 2.5, 0.25}, {kContinuous, 0, 10, 12, 1.2}, {kInteger, 0, 10, 2.5, 0.3},
        {kBoolean, 0, 1, 0.5, 0},        {kTwoState, 0, 1, 0.51, 1},    {kContinuous, 3, 3, 5, 2},
    };
    for (const auto& [type, min, max, value, position] : cases) {
        EXPECT_DOUBLE_EQ(CLinearPositionMapper(type, min, max).ValueToPosition(value), position);
    }
    EXPECT_EQ(CLinearPositionMapper(kInteger, 0, 10).PositionToValue(0.34), 3);
    // -0.25 stands for -2.5, and the half rounds away from zero to -3.
    EXPECT_EQ(CLinearPositionMapper(kInteger, 0, 10).PositionToValue(-0.25), -3);
    // Texts would show "-0".
    EXPECT_FALSE(std::signbit(CLinearPositionMapper(kInteger, -10, 10).PositionToValue(0.49)));
    EXPECT_EQ(CLinearPositionMapper(kBoolean, 0, 1).PositionToValue(0.6), 1);
    EXPECT_EQ(CLinearPositionMapper(kBoolean, 0, 1).PositionToValue(std::nan("")), 0);
}

TEST(ParamPositionMapper, MapsFrequenciesByTheirRatio) {
    const CLogPositionMapper mapper(kContinuous, 20, 20000);
    EXPECT_NEAR(mapper.ValueToPosition(20), 0, 1e-12);
    EXPECT_NEAR(mapper.ValueToPosition(20000), 1, 1e-12);
    // Halfway lies the geometric mean, about 632, and not the arithmetic mean of 10010.
    EXPECT_NEAR(mapper.PositionToValue(0.5), std::sqrt(20.0 * 20000.0), 1e-9);

    EXPECT_EQ(CLogPositionMapper(kContinuous, 5, 5).ValueToPosition(5), 0);
    // A minimum of zero allows no ratio, so the maximum maps to 1 and 9.9 falls to 0.
    const CLogPositionMapper fromZero(kContinuous, 0, 10);
    EXPECT_EQ(fromZero.ValueToPosition(10), 1);
    EXPECT_EQ(fromZero.ValueToPosition(9.9), 0);
}
