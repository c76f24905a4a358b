#include "graphics/DIBPixels.h"
#include "graphics/Rasterizer.h"
#include "tests/Canvas.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>
#include <random>
#include <string>
#include <vector>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

namespace {

CPlotContext<CDIB32BGRIterator> DrawOn(const CCanvas& canvas, const CClipBounds& bounds) {
    return {CDIB32BGRIterator(canvas.GetBitmap()), 0xFFFFFFFF, bounds};
}

/// The alpha of all pixels, ".." for 0.
std::vector<std::string> ShowAlpha(const CCanvas& canvas, int width, int height) {
    std::vector<std::string> rows(height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            char text[4];
            std::snprintf(text, sizeof text, "%02X", canvas.At(x, y) >> 24);
            rows[y] += x > 0 ? " " : "";
            rows[y] += std::string(text) == "00" ? ".." : text;
        }
    }
    return rows;
}

using Rows = std::vector<std::string>;

constexpr float kInfinity = std::numeric_limits<float>::infinity();
constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();

}  // namespace

TEST(Rasterizer, DrawsPlainLinesWithBothEnds) {
    const struct {
        TLine<LONGLONG> line;
        Rows rows;
    } cases[] = {
        {{0, 0, 4, 2}, {"FF FF .. .. ..", ".. .. FF FF ..", ".. .. .. .. FF", ".. .. .. .. .."}},
        {{2, 3, 1, 1}, {".. .. .. .. ..", ".. FF .. .. ..", ".. FF .. .. ..", ".. .. FF .. .."}},
        {{3, 1, 20, 1}, {".. .. .. .. ..", ".. .. .. FF FF", ".. .. .. .. ..", ".. .. .. .. .."}},
        {{3, 2, 3, 2}, {".. .. .. .. ..", ".. .. .. .. ..", ".. .. .. FF ..", ".. .. .. .. .."}},
        // Lines must be exact to the pixel even if their ends are this far away.
        {{-4'000'000'000, -4'000'000'001, 4'000'000'000, 3'999'999'999},
         {".. FF .. .. ..", ".. .. FF .. ..", ".. .. .. FF ..", ".. .. .. .. FF"}},
        {{-3, 3, -1, 0}, Rows(4, ".. .. .. .. ..")},
    };
    for (const auto& [line, rows] : cases) {
        const CCanvas canvas(5, 4);
        RasterizeLine(DrawOn(canvas, {0, 4, 0, 3}), line);
        EXPECT_EQ(ShowAlpha(canvas, 5, 4), rows);
    }
}

TEST(Rasterizer, DrawsTheSameSmoothLineBothWays) {
    const Rows rows{
        ".. .. .. .. .. .. .. .. .. .. .. ..", ".. .. .. .. .. .. .. .. .. .. .. ..",
        ".. 24 48 .. .. .. .. .. .. .. .. ..", ".. 1B B7 FC B1 66 1B .. .. .. .. ..",
        ".. .. .. 03 4E 99 E4 CF 84 39 .. ..", ".. .. .. .. .. .. .. 30 7B C6 3B ..",
        ".. .. .. .. .. .. .. .. .. .. 04 ..", ".. .. .. .. .. .. .. .. .. .. .. ..",
    };
    for (const TLine<float>& line :
         {TLine<float>{1.25F, 2.5F, 9.75F, 5}, {9.75F, 5, 1.25F, 2.5F}}) {
        const CCanvas canvas(12, 8);
        RasterizeAntialiasedLine(DrawOn(canvas, {0, 11, 0, 7}), line);
        EXPECT_EQ(ShowAlpha(canvas, 12, 8), rows);
        for (int x = 0; x < 12; ++x) {
            const DWORD pixel = canvas.At(x, 3);
            EXPECT_EQ(pixel & 0xFFFFFF, (255 * (pixel >> 24) / 256) * 0x010101);
        }

        // Swapping the coordinates of a line only transposes its pixels.
        const CCanvas turned(8, 12);
        RasterizeAntialiasedLine(DrawOn(turned, {0, 7, 0, 11}), Transpose(line));
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 12; ++x) EXPECT_EQ(turned.At(y, x), canvas.At(x, y));
        }
    }
}

TEST(Rasterizer, DrawsHorizontalSmoothLines) {
    const struct {
        float y;
        Rows rows;
    } cases[] = {
        {1, {".. .. .. .. ..", "7F FF FF FF 7F", ".. .. .. .. .."}},
        {1.3F, {".. .. .. .. ..", "59 B3 B3 B3 59", "26 4C 4C 4C 26"}},
    };
    for (const auto& [y, rows] : cases) {
        const CCanvas canvas(5, 3);
        RasterizeAntialiasedLine(DrawOn(canvas, {0, 4, 0, 2}), {0, y, 4, y});
        EXPECT_EQ(ShowAlpha(canvas, 5, 3), rows);
    }
}

TEST(Rasterizer, SpreadsPoints) {
    const struct {
        float x, y;
        Rows rows;
    } cases[] = {
        {1, 1, {".. .. .. ..", ".. .. .. ..", ".. .. FF ..", ".. .. .. .."}},
        {1.5F, 1.5F, {".. .. .. ..", ".. 3F 3F ..", ".. 3F 3F ..", ".. .. .. .."}},
        {-0.5F, 1.5F, {".. .. .. ..", "3F .. .. ..", "3F .. .. ..", ".. .. .. .."}},
        {3, 3, Rows(4, ".. .. .. ..")},
        {kNaN, 1, Rows(4, ".. .. .. ..")},
        {1, -kInfinity, Rows(4, ".. .. .. ..")},
    };
    for (const auto& [x, y, rows] : cases) {
        const CCanvas canvas(4, 4);
        BlendAntialiasedPoint(DrawOn(canvas, {0, 3, 0, 3}), x, y);
        EXPECT_EQ(ShowAlpha(canvas, 4, 4), rows) << x << ", " << y;
    }
}

TEST(Rasterizer, DrawsOnlyInsideTheClip) {
    const CCanvas canvas(40, 40);
    const CPlotContext context = DrawOn(canvas, {10, 24, 12, 30});
    std::mt19937 random(1);
    std::uniform_real_distribution<float> place(-20, 60);
    for (int i = 0; i < 10'000; ++i) {
        const TLine<float> line{place(random), place(random), place(random), place(random)};
        RasterizeAntialiasedLine(context, line);
        RasterizeLine(context,
                      {LONGLONG(line.x0), LONGLONG(line.y0), LONGLONG(line.x1), LONGLONG(line.y1)});
        BlendAntialiasedPoint(context, line.x0, line.y0);
    }
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 40; ++x) {
            EXPECT_EQ(canvas.At(x, y) != 0, x >= 10 && x <= 24 && y >= 12 && y <= 30)
                << x << ", " << y;
        }
    }
}

TEST(Rasterizer, DrawsTheSamePixelsInEachClip) {
    constexpr int kSize = 60;
    constexpr int kPart = 7;
    std::mt19937 random(1);
    for (const float reach : {100.0F, 3000.0F, 2e9F}) {
        std::uniform_real_distribution<float> place(-reach, reach);
        const CCanvas whole(kSize, kSize);
        const CCanvas parts(kSize, kSize);
        for (int i = 0; i < 100; ++i) {
            // From a distant point to one near the canvas.
            const TLine<float> line{place(random), place(random), std::fmod(place(random), 60.0F),
                                    std::fmod(place(random), 60.0F)};
            const auto draw = [&](const auto& context) {
                RasterizeAntialiasedLine(context, line);
                RasterizeLine(context, {LONGLONG(line.x0), LONGLONG(line.y0), LONGLONG(line.x1),
                                        LONGLONG(line.y1)});
                BlendAntialiasedPoint(context, line.x1, line.y1);
            };
            draw(DrawOn(whole, {0, kSize - 1, 0, kSize - 1}));
            for (int x = 0; x < kSize; x += kPart) {
                for (int y = 0; y < kSize; y += kPart) {
                    draw(DrawOn(parts, {x, std::min(x + kPart, kSize) - 1, y,
                                        std::min(y + kPart, kSize) - 1}));
                }
            }
        }
        for (int x = 0; x < kSize; ++x) {
            for (int y = 0; y < kSize; ++y) {
                ASSERT_EQ(parts.At(x, y), whole.At(x, y)) << reach << ": " << x << ", " << y;
            }
        }
    }
}

TEST(Rasterizer, SkipsPointsThatAreNotNumbers) {
    const C2DFloatPoint points[]{{2, 2},         {4, -kInfinity}, {6, kNaN},
                                 {8, kInfinity}, {10, 3},         {11, 6}};
    const CCanvas canvas(12, 8);
    RasterizeAntialiasedPolyline(DrawOn(canvas, {0, 11, 0, 7}), {}, points, std::size(points));
    EXPECT_NE(canvas.At(10, 4), 0U);

    const CCanvas rising(12, 8);
    const CCanvas steep(12, 8);
    RasterizeAntialiasedLine(DrawOn(rising, {0, 11, 0, 7}), {3, kInfinity, 3, 4});
    RasterizeAntialiasedLine(DrawOn(steep, {0, 11, 0, 7}), {3, 1000, 3, 4});
    EXPECT_EQ(ShowAlpha(rising, 12, 8), ShowAlpha(steep, 12, 8));
}

}  // namespace Orvel::Graphics
