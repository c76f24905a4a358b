/*
 * Draws lines, polylines and points in white on small canvases and checks the pixels they leave.
 * Small cases compare the alpha of the whole canvas with a printed table; larger ones test rules,
 * such as equal results for any number of points or any division into clips. DrawOn ties a canvas
 * to a clip, the rasterizer blends into it, and ShowAlpha or At reads the result. Random lines
 * come from a fixed seed, so each run repeats them.
 */
#include "graphics/DIBPixels.h"
#include "graphics/Rasterizer.h"
#include "tests/Canvas.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>
#include <memory>
#include <numbers>
#include <random>
#include <string>
#include <vector>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

namespace {

// The bounds are left, right, top and bottom, all inclusive: {0, 4, 0, 3} covers a canvas of 5 x 4
// pixels. The context draws into the bitmap of the canvas, which must therefore outlive it.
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
    // Each inner column shares 255 between two rows: at x = 2 the line is at y = 2.72, so row 3
    // gets B7 and row 2 gets 48. The ends count by the part of the column they cover. Column 1
    // reaches from 0.5 to 1.5 and the line starts at 1.25, so its pixels add up to a quarter, 24 +
    // 1B = 63.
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
            // White is scaled by alpha / 256, rounded down, so alpha B7 leaves the grey level B6.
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

/// Where two segments meet, the line must be neither darker nor thicker than elsewhere.
TEST(Rasterizer, DrawsTheSameSmoothLineWithAnyNumberOfPoints) {
    const auto draw = [](int count, auto getPoint) {
        std::vector<C2DFloatPoint> points;
        // Both ends are included, so count segments need count + 1 points, and part runs from 0 to
        // 1.
        for (int i = 0; i <= count; ++i) points.push_back(getPoint(static_cast<float>(i) / count));
        auto canvas = std::make_unique<CCanvas>(60, 60);
        RasterizeAntialiasedPolyline(DrawOn(*canvas, {0, 59, 0, 59}), {}, points.data(), count + 1);
        return canvas;
    };
    // The ends give a level, a flat, a steep and a nearly upright line, so that both main
    // directions are covered.
    for (const C2DFloatPoint end : {C2DFloatPoint(57, 4.5F), {50.3F, 22}, {49, 52}, {4, 58.2F}}) {
        const auto getPoint = [&](float part) {
            return C2DFloatPoint(5.2F + part * (end.GetX() - 5.2F),
                                 4.5F + part * (end.GetY() - 4.5F));
        };
        const auto whole = draw(1, getPoint);
        // With 100,000 segments each is about 0.0005 pixels long, so even tiny rounding errors per
        // segment would add up to a visible change.
        for (const int count : {2, 7, 45, 60, 1000, 100'000}) {
            const auto parts = draw(count, getPoint);
            for (int i = 0; i < 3600; ++i) {
                EXPECT_NEAR(int(parts->At(i % 60, i / 60) >> 24),
                            int(whole->At(i % 60, i / 60) >> 24), 3)
                    << count << " points at " << i % 60 << ", " << i / 60;
            }
        }
    }

    // The top of a circle adds up to one full pixel in each column, its left side in each row.
    for (const int count : {60, 360, 1024, 20'000}) {
        const auto circle = draw(count, [](float part) {
            const float angle = 2 * std::numbers::pi_v<float> * part;
            return C2DFloatPoint(30 + 25 * std::cos(angle), 30 + 25 * std::sin(angle));
        });
        // Within 15 of the centre, the upper arc is flatter than 45 degrees, so it crosses each
        // column once. Stopping at 30 leaves out the opposite half of the circle.
        for (int i = 15; i <= 45; ++i) {
            int column = 0;
            int row = 0;
            for (int j = 0; j < 30; ++j) {
                column += circle->At(i, j) >> 24;
                row += circle->At(j, i) >> 24;
            }
            EXPECT_NEAR(column, 255, 12) << count << " points, column " << i;
            EXPECT_NEAR(row, 255, 12) << count << " points, row " << i;
        }
    }

    // A figure that is smaller than a pixel is a dot, also between two pixels.
    for (const float size : {0.0F, 0.2F}) {
        // The points run from 5.6 to 5.4 across the middle between pixels 5 and 6, or all coincide
        // at 5.6 when the size is 0. The dot must still be at least half opaque.
        const auto dot = draw(9, [=](float part) { return C2DFloatPoint(5.6F - size * part, 5); });
        EXPECT_GT(dot->At(6, 5) >> 24, 127U);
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
    // The ends lie on all sides of the canvas, so many lines cross the borders of the clip.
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
            // Works in both directions: no pixel outside the clip may change, and every pixel
            // inside must have been hit.
            EXPECT_EQ(canvas.At(x, y) != 0, x >= 10 && x <= 24 && y >= 12 && y <= 30)
                << x << ", " << y;
        }
    }
}

TEST(Rasterizer, DrawsTheSamePixelsInEachClip) {
    constexpr int kSize = 60;
    constexpr int kPart = 7;
    std::mt19937 random(1);
    // The largest reach comes close to the limit of 32-bit integers, where floats are more than
    // 100 apart.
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
                    // The last part is narrower: from 56 it ends at 59, not at 62. The parts do
                    // not overlap, so each pixel is blended once per shape, in the same order as
                    // on the whole canvas.
                    draw(DrawOn(parts, {x, std::min(x + kPart, kSize) - 1, y,
                                        std::min(y + kPart, kSize) - 1}));
                }
            }
        }
        for (int x = 0; x < kSize; ++x) {
            for (int y = 0; y < kSize; ++y) {
                // The match must be exact, as a difference would show as a seam between two clips.
                // The first one ends the test.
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
    // The last two points are the only neighbours that are both finite. Their segment passes row 4
    // at x = 10.33, so this pixel shows that drawing resumes after the gap.
    EXPECT_NE(canvas.At(10, 4), 0U);

    const CCanvas rising(12, 8);
    const CCanvas steep(12, 8);
    // For a single line, an infinite y is no reason to skip it: it must look like a vertical line
    // that leaves the canvas, as the one from y = 1000 does.
    RasterizeAntialiasedLine(DrawOn(rising, {0, 11, 0, 7}), {3, kInfinity, 3, 4});
    RasterizeAntialiasedLine(DrawOn(steep, {0, 11, 0, 7}), {3, 1000, 3, 4});
    EXPECT_EQ(ShowAlpha(rising, 12, 8), ShowAlpha(steep, 12, 8));
}

}  // namespace Orvel::Graphics
