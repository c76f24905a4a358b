/*
 * Checks how font attributes change a font that already has a height and a width.
 */
#include "SkinEngine/UI/TextAttributes.h"
#include "graphics/FontDescription.h"

#include <gtest/gtest.h>

using namespace Orvel;

TEST(FontAttributes, SizesAreAbsoluteOrRelativeToTheInheritedFont) {
    // Each result starts from height 18 and width 6, and fractions are dropped: 150% gives 27 and
    // 9, and +20% as font_height gives 21 from 21.6. As font_size, +20% adds 20 instead, which
    // makes 38.
    const struct {
        const char* name;
        const char* text;
        // The longest percentage is capped at 2147483647, and 18 hundredths of that are 386547056.
        int height;
        int width;
    } cases[] = {
        {"font_size", "12", 12, 0},
        {"font_size", "150%", 27, 9},
        {"font_size", "+20%", 38, 0},
        {"font_size", "-30", 0, 0},
        {"font_size", "x", 18, 6},
        {"font_size", "999999999%", 179999999, 59999999},
        {"font_height", "+20%", 21, 6},
        {"font_height", "-4", 14, 6},
        {"font_height", "-30", -12, 6},
        {"font_width", "50%", 18, 3},
        {"font_height", "99999999999%", 386547056, 6},
    };
    for (const auto& [name, text, height, width] : cases) {
        Graphics::CFontDescription font;
        font.SetHeight(18);
        font.SetWidth(6);
        Containers::CNamedAttributes attributes;
        attributes.SetValue(name, text);
        SkinEngine::ReadFont(font, attributes);
        EXPECT_EQ(font.GetHeight(), height) << name << " " << text;
        EXPECT_EQ(font.GetWidth(), width) << name << " " << text;
    }
}
