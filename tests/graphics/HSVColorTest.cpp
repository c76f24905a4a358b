/*
 * Checks the conversion between RGB and HSV in both directions, and a colour scale that moves
 * along the hue. Hue counts sixths of the circle from red at 0 and stays below 6, saturation runs
 * from 0 to 1, and value is the largest RGB channel. A round trip may be off by 1 per channel.
 */
#include "graphics/HSVColor.h"

#include <cmath>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

TEST(HSVColor, ConvertsColorsAndBack) {
    const struct {
        CColor color;
        double hue, saturation, value;
    } cases[] = {
        {{0, 0, 0}, 0, 0, 0},       {{128, 128, 128}, 0, 0, 128},
        {{255, 0, 0}, 0, 1, 255},   {{200, 150, 100}, 0.5, 0.5, 200},
        {{255, 255, 0}, 1, 1, 255}, {{50, 200, 125}, 2.5, 0.75, 200},
        {{0, 0, 255}, 4, 1, 255},   {{255, 0, 128}, 6 - 128 / 255.0, 1, 255},
    };
    for (const auto& test : cases) {
        const CHSVColor hsv = RgbToHsv(test.color);
        EXPECT_DOUBLE_EQ(hsv.hue, test.hue);
        EXPECT_DOUBLE_EQ(hsv.saturation, test.saturation);
        EXPECT_DOUBLE_EQ(hsv.value, test.value);
        CColor back;
        HsvToRgb(hsv, back);
        EXPECT_NEAR(back.GetRed(), test.color.GetRed(), 1);
        EXPECT_NEAR(back.GetGreen(), test.color.GetGreen(), 1);
        EXPECT_NEAR(back.GetBlue(), test.color.GetBlue(), 1);
    }
}

TEST(HSVColor, IgnoresHuesOutsideTheCircle) {
    for (const double hue : {6.0, -1.5}) {
        CColor color(1, 2, 3);
        // At full saturation such a hue leaves the colour untouched. At saturation 0 the hue has
        // no effect, so the result is grey.
        HsvToRgb({hue, 1, 200}, color);
        EXPECT_EQ(color, CColor(1, 2, 3)) << hue;
        HsvToRgb({hue, 0, 200}, color);
        EXPECT_EQ(color, CColor(200, 200, 200)) << hue;
    }
    CColor color;
    HsvToRgb({std::nan(""), std::nan(""), std::nan("")}, color);
}

TEST(HSVColor, ScalesInterpolateTheHue) {
    CHSVColorScale scale;
    CColor color;
    std::array<double, 3> rgb{};
    scale.GetColorAt(0, color);
    EXPECT_EQ(color, CColor(0, 0, 0));
    scale.GetColorAt(1, color);
    EXPECT_EQ(color, CColor(255, 255, 255));
    scale.GetColorAt(1, rgb);
    EXPECT_EQ(rgb, (std::array<double, 3>{1, 1, 1}));

    // Red has hue 0 and blue hue 4, so halfway lies hue 2, which is green. Mixing the RGB channels
    // would give purple.
    scale.SetLowColor({255, 0, 0});
    scale.SetHighColor({0, 0, 255});
    scale.GetColorAt(0.5, color);
    EXPECT_EQ(color, CColor(0, 255, 0));
}

}  // namespace Orvel::Graphics
