/*
 * Checks how colours are stored in DIBs of different depths and how two pixels are blended. The
 * first tests write through the pixel access of a bitmap and read back through it or from the raw
 * memory. The last one calls the iterators directly with packed pixel values, so it needs no
 * bitmap.
 */
#include "graphics/DIBPixels.h"
#include "graphics/GdiBitmap.h"
#include "graphics/PixelAccess.h"

#include <memory>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

TEST(DIBPixels, KeepThePrecisionOfTheirFormat) {
    // The colour written is {255, 128, 7}. With 16 bits, a channel keeps its upper five bits, so
    // 255 is read as 248 and 7 as 0.
    const struct {
        int bitsPerPixel;
        CColor read;
    } cases[] = {
        {1, {255, 255, 255}}, {8, {129, 129, 129}}, {16, {248, 128, 0}},
        {24, {255, 128, 7}},  {32, {255, 128, 7}},
    };
    for (const auto& [bitsPerPixel, read] : cases) {
        const CDIBBitmap bitmap({5, 3}, bitsPerPixel);
        const auto pixels = bitmap.CreatePixelAccess();
        pixels->SetPixel({4, 1}, {255, 128, 7});
        // The neighbours are read as well, since several pixels share one byte at 1 bit per pixel.
        for (int y = 0; y < 3; ++y) {
            for (int x = 0; x < 5; ++x) {
                CColor color;
                pixels->GetPixel(color, {x, y});
                EXPECT_EQ(color, x == 4 && y == 1 ? read : CColor())
                    << bitsPerPixel << " bits, " << x << ", " << y;
            }
        }
    }
}

TEST(DIBPixels, StartWithTheBottomRow) {
    CDIBBitmap bitmap({3, 2}, 32);
    const auto pixels = bitmap.CreatePixelAccess();
    pixels->SetPixel({0, 0}, {1, 2, 3});
    // The bottom row fills the values 0 to 2, so the top left pixel has index 3.
    EXPECT_EQ(static_cast<const DWORD*>(bitmap.GetBits())[3], 0xFF010203);
}

TEST(DIBPixels, BlendByTheWeight) {
    const CColor white(255, 255, 255);
    // Colour weights count in 256ths and fractions are cut: 255 * 128 / 256 gives 127, which is
    // 0x7F, and a weight of 255 gets no further than 0xFE.
    const struct {
        const char* name;
        DWORD pixel, color, weight, blended;
    } cases[] = {
        {"white over black", 0, 0xFFFFFFFF, 128, 0x807F7F7F},
        {"black over white", 0xFFFFFFFF, 0xFF000000, 128, 0xFF7F7F7F},
        {"not quite all", 0, 0xFFFFFFFF, 255, 0xFFFEFEFE},
        {"nothing", 0x80102030, 0xFFFFFFFF, 0, 0x80102030},
        {"each channel separately", 0x8000FF10, 0xFFFF0030, 64, 0x9F3FBF18},
    };
    for (const auto& [name, pixel, color, weight, blended] : cases) {
        EXPECT_EQ(CDIB32BGRIterator::Blend(pixel, color, weight), blended) << name;
        EXPECT_EQ(CDIB24BGRIterator::Blend(pixel, color, weight), blended & 0xFFFFFF) << name;
    }
    // 0x83E0 holds a green of 31 below a set top bit. Half of 31 is cut to 15 in each channel, and
    // the top bit is gone.
    EXPECT_EQ(CDIB16BGRIterator::Blend(0x83E0, CDIB16BGRIterator::Pack({255, 0, 255}), 128),
              15U << 10 | 15U << 5 | 15U);
    EXPECT_EQ(CDIB8MonoIterator::Blend(100, CDIB8MonoIterator::Pack(white), 64), 138U);
}

}  // namespace Orvel::Graphics
