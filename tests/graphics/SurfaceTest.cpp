/*
 * Draws on small bitmaps in memory and compares the resulting pixels with expected pictures.
 * CSurfaces supplies the same set of targets to many of the tests: bitmaps of five depths, an
 * offscreen and a plain platform surface, so that one expectation covers different ways of
 * drawing. Show turns a surface into rows of characters for exact comparisons, while smooth lines
 * are compared by colour level within a tolerance. Tests that depend on alpha read whole 32-bit
 * pixels from a CCanvas instead. The last tests check who owns bitmaps, contexts and pens, and how
 * long these live.
 */
#include "graphics/BitmapSurface.h"
#include "graphics/DIBSurface.h"
#include "graphics/GdiFont.h"
#include "graphics/GdiImage.h"
#include "graphics/GdiOffscreen.h"
#include "graphics/TextFormat.h"
#include "tests/Canvas.h"

#include <algorithm>
#include <climits>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

namespace {

using Core::C2DPoint;
using Core::C2DSize;
using Rows = std::vector<std::string>;

const CColor kWhite(255, 255, 255);
const CColor kBlack(0, 0, 0);

/// One character for each pixel: '.' for black, '#' for white and 'o' for others.
Rows Show(const IDrawSurface& surface, int width, int height) {
    Rows rows(height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const COLORREF color = GetPixel(surface.GetDC(), x, y);
            // On some bitmaps, white has only 5 bits for each channel.
            rows[y] += color == 0 ? '.' : (color & 0xF8F8F8) == 0xF8F8F8 ? '#' : 'o';
        }
    }
    return rows;
}

/// One surface of each kind, each with its own black bitmap.
class CSurfaces {
public:
    explicit CSurfaces(const C2DSize& size) : offscreen_(size) {
        for (const int depth : {1, 8, 16, 24, 32}) {
            // The vector holds pointers, so its growth moves no bitmap that a surface already
            // draws on, and this reference stays valid.
            CDIBBitmap& bitmap = *bitmaps_.emplace_back(std::make_unique<CDIBBitmap>(size, depth));
            const std::string name = std::to_string(depth) + " bits";
            // Only the bitmaps with more than one bit for each pixel paint the last point of a
            // line. The 1-bit bitmap behaves like the platform here.
            Add(name, depth > 1, bitmap.CreateSurface(nullptr));
        }
        Add("offscreen", false, offscreen_.CreateSurface(nullptr));
        // The plain surface gets a memory context with a 32-bit bitmap selected by hand, so it can
        // be read back like the others.
        const HDC dc = CreateCompatibleDC(nullptr);
        bitmaps_.push_back(std::make_unique<CDIBBitmap>(size, 32));
        SelectObject(dc, bitmaps_.back()->GetHandle());
        Add("platform", false, std::make_unique<CDrawSurface>(dc));
    }

    struct CKind {
        std::string name;
        /// True if the surface draws lines itself, including their last point. The platform omits
        /// this point.
        bool isDirect;
        std::unique_ptr<IDrawSurface> surface;
    };

    std::vector<CKind>& GetAll() { return kinds_; }

private:
    void Add(const std::string& name, bool isDirect, std::unique_ptr<IDrawSurface> surface) {
        kinds_.push_back({name, isDirect, std::move(surface)});
    }

    // Members are destroyed in reverse order, so the surfaces go first, while the bitmaps they
    // draw on still exist. The list of surfaces must therefore stay last.
    CDDBOffscreen offscreen_;
    std::vector<std::unique_ptr<CDIBBitmap>> bitmaps_;
    std::vector<CKind> kinds_;
};

}  // namespace

TEST(Surface, DrawsOnEveryKindOfBitmap) {
    CSurfaces surfaces({10, 6});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        // Without a background colour the fill leaves the pixels black, so the drawing below
        // starts from a known picture.
        surface->FillRectangle({0, 0, 10, 6});
        EXPECT_EQ(Show(*surface, 10, 6), Rows(6, "..........")) << name << " without a colour";

        surface->SetColor(kWhite);
        surface->DrawLine({0, 0}, {3, 0});
        // The path ends at (7, 2). Direct surfaces paint that point, so row 2 ends in three white
        // pixels. The others stop at (8, 2), which leaves two.
        const C2DPoint corner[]{{9, 0}, {9, 2}, {7, 2}};
        surface->DrawPolyline(corner, 3);
        surface->DrawPoint({5, 1});
        // The outline covers x from 0 to 3 and y from 2 to 4. It is closed, so it looks the same
        // whether or not a surface paints the last point of a line.
        surface->DrawRectangle({0, 2, 4, 3});
        surface->SetBackgroundColor(kWhite);
        surface->FillRectangle({5, 4, 3, 2});
        EXPECT_EQ(Show(*surface, 10, 6), (Rows{
                                             isDirect ? "####.....#" : "###......#",
                                             ".....#...#",
                                             isDirect ? "####...###" : "####....##",
                                             "#..#......",
                                             "####.###..",
                                             ".....###..",
                                         }))
            << name;
    }
}

TEST(Surface, MovesItsOriginAndLimitsItsClip) {
    CSurfaces surfaces({8, 6});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        surface->SetColor(kWhite);
        surface->SetBackgroundColor(kWhite);
        surface->SaveState();
        surface->OffsetOrigin({-10, 20});
        // Offsets add up: -10 + 13 is 3 and 20 - 19 is 1. The bitmap's own corner then has the
        // local coordinates (-3, -1), which is where the clip rectangle starts.
        surface->OffsetOrigin({13, -19});
        EXPECT_EQ(surface->GetOrigin(), C2DPoint(3, 1));
        EXPECT_EQ(surface->GetClipRectangle(), Core::C2DRectangle(-3, -1, 8, 6));
        surface->DrawPoint({0, 0});

        // With the origin at (3, 1), this clip covers columns 4 and 5 and rows 2 to 4 of the
        // bitmap. The point (2, 3) lands on (5, 4) inside it, while (3, 3) lies just past the
        // exclusive right edge.
        surface->IntersectClip({1, 1, 2, 3});
        EXPECT_EQ(surface->GetClipRectangle(), Core::C2DRectangle(1, 1, 2, 3));
        surface->DrawPoint({2, 3});
        surface->DrawPoint({3, 3});
        surface->DrawLine({-5, 1}, {5, 1});

        // Columns 5 and 6 share nothing with the current columns 1 and 2, so the clip becomes
        // empty. The three calls below must paint nothing. If an empty clip were taken for no clip
        // at all, the last of them would fill the whole picture.
        surface->IntersectClip({5, 1, 2, 3});
        surface->DrawPoint({2, 2});
        surface->DrawLineAntialiased({-5, 2}, {5, 2});
        surface->FillRectangle({-100, -100, 200, 200});

        surface->RestoreState();
        EXPECT_EQ(Show(*surface, 8, 6),
                  (Rows{"........", "...#....", "....##..", "........", ".....#..", "........"}))
            << name;
    }
}

TEST(Surface, DrawsDashedLinesOnEveryKindOfBitmap) {
    CSurfaces surfaces({12, 5});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        surface->SetTransparentBackground(true);
        surface->SetColor(kWhite);
        surface->SetPenStyle(PS_DASH);
        // The end at x = 12 lies outside the bitmap, so the row looks the same whether or not the
        // last point is painted.
        surface->DrawLine({0, 0}, {12, 0});
        surface->SetPenStyle(PS_DOT);
        surface->DrawLine({0, 2}, {12, 2});
        surface->OffsetOrigin({1, 1});
        // With the origin at (1, 1), the line runs from x = 0 to 12 at a height of 4.2. Row 4 is
        // still expected in full white, so the dashes are not spread over two rows as a smooth
        // line would be.
        surface->DrawLineAntialiased({-1, 3.2F}, {11, 3.2F});
        // The offset is undone before Show reads pixels through the surface's own context.
        surface->OffsetOrigin({-1, -1});
        const Rows rows = Show(*surface, 12, 5);
        // A dash is six pixels on and three off, a dot two on and two off.
        EXPECT_EQ(rows[0], "######...###") << name;
        EXPECT_EQ(rows[2], "##..##..##..") << name;
        if (isDirect) {
            EXPECT_EQ(rows[4], "##..##..##..") << name;
        }
    }
}

TEST(Surface, DrawsOnlyInsideAClipOfTwoParts) {
    const TGdiHandle<Platform::CGdiRegion> clip(CreateRectRgn(0, 0, 2, 3));
    const TGdiHandle<Platform::CGdiRegion> right(CreateRectRgn(6, 0, 8, 3));
    // The union leaves a gap from x = 2 to 5, although its bounding box spans all 8 columns.
    // Clipping to that box alone would paint the gap.
    CombineRgn(clip.Get(), clip.Get(), right.Get(), RGN_OR);
    CSurfaces surfaces({8, 3});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        surface->SetColor(kWhite);
        surface->SaveState();
        // The region goes straight to the context and not through IntersectClip, so the surface
        // has to respect a clip that it did not set itself.
        ExtSelectClipRgn(surface->GetDC(), clip.Get(), RGN_AND);
        surface->DrawLine({0, 0}, {8, 0});
        surface->DrawLineAntialiased({0, 2}, {8, 2});
        for (int x = 0; x < 8; ++x) surface->DrawPoint({x, 2});
        surface->RestoreState();
        EXPECT_EQ(Show(*surface, 8, 3), (Rows{"##....##", "........", "##....##"})) << name;
    }
}

TEST(Surface, LeavesNoSeamAroundARepaintedPart) {
    const auto draw = [](IDrawSurface& surface) {
        // Green is 0 in this background and 255 in the lines, so the green level alone tells how
        // strongly a line covers a pixel.
        surface.SetBackgroundColor({40, 0, 90});
        surface.FillRectangle({0, 0, 30, 20});
        surface.SetColor(kWhite);
        surface.DrawLineAntialiased({0, 8}, {30, 8});
        const C2DFloatPoint points[]{{1, 18.5F}, {14.5F, 1}, {28.5F, 15}, {2, 11.5F}, {3, -9}};
        surface.DrawPolylineAntialiased(points, 5);
    };
    CSurfaces surfaces({30, 20});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        // One bit cannot hold the levels between black and white that smooth lines need.
        if (name == "1 bits") continue;
        std::vector<int> levels;
        draw(*surface);
        for (int i = 0; i < 600; ++i) {
            levels.push_back(GetGValue(GetPixel(surface->GetDC(), i % 30, i / 30)));
        }
        surface->SaveState();
        // Only the pixels from (7, 4) to (17, 12) are painted again. The fill erases the old lines
        // there first, so blending twice cannot add up, and the levels on both sides of the border
        // must be those of the first pass.
        surface->IntersectClip({7, 4, 11, 9});
        draw(*surface);
        surface->RestoreState();
        for (int i = 0; i < 600; ++i) {
            // With 5 bits for a channel, one step is about 8 levels, so a tolerance of 9 lets a
            // 16-bit pixel be one step off.
            EXPECT_NEAR(GetGValue(GetPixel(surface->GetDC(), i % 30, i / 30)), levels[i],
                        name == "16 bits" ? 9 : 2)
                << name << " at " << i % 30 << ", " << i / 30;
        }
    }
}

TEST(Surface, AcceptsAnyCoordinates) {
    CSurfaces surfaces({4, 3});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        surface->SetColor(kWhite);
        surface->SetBackgroundColor(kWhite);
        // A height of 0 paints nothing, even at INT_MIN, where calculating the last row as y +
        // height - 1 would overflow.
        surface->FillRectangle({0, INT_MIN, 4, 0});
        surface->OffsetOrigin({INT_MIN, INT_MIN});
        surface->DrawPointAntialiased({1, 1});
        // INT_MIN + INT_MAX is -1, and the next offset of 1 brings the origin back to 0 without
        // leaving the range of int.
        surface->OffsetOrigin({INT_MAX, INT_MAX});
        surface->OffsetOrigin({1, 1});
        EXPECT_EQ(Show(*surface, 4, 3), Rows(3, "....")) << name;
    }
}

TEST(Surface, RestoresItsColor) {
    const std::function<void(IDrawSurface&, int)> lines[] = {
        [](IDrawSurface& surface, int y) {
            surface.DrawLine({0, y}, {3, y});
        },
        [](IDrawSurface& surface, int y) {
            surface.DrawLineAntialiased({0, float(y)}, {3, float(y)});
        },
        [](IDrawSurface& surface, int y) {
            surface.DrawRectangle({0, y, 3, 1});
        },
    };
    for (const auto& draw : lines) {
        CSurfaces surfaces({3, 5});
        for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
            // Looks at the middle pixel only, so that the ends of the line, which differ between
            // the kinds of surface, play no part.
            const auto isWhite = [&surface = surface](int y) {
                return Show(*surface, 3, y + 1)[y][1] == '#';
            };
            // The colours nest as white, black, white. Row 0 is drawn in the innermost white, row
            // 1 in the black that the first restore brings back, and row 2 in the outer white.
            // Each drawing method must notice a restored colour, not just one that was set.
            surface->SetColor(kWhite);
            surface->SaveState();
            surface->SetColor(kBlack);
            surface->SaveState();
            surface->SetColor(kWhite);
            draw(*surface, 0);
            surface->RestoreState();
            draw(*surface, 1);
            surface->RestoreState();
            draw(*surface, 2);
            // There is nothing left to restore.
            surface->RestoreState();
            surface->RestoreState();
            // The surplus calls must not reset the colour, so this row is white like the one
            // before it.
            draw(*surface, 3);
            surface->SetColor(kBlack);
            draw(*surface, 4);
            EXPECT_TRUE(isWhite(0) && !isWhite(1) && isWhite(2) && isWhite(3) && !isWhite(4))
                << name;
        }
    }
}

TEST(Surface, DrawsTheSameSmoothLinesFromEveryOrigin) {
    const auto draw = [](IDrawSurface& surface, float origin) {
        // What is subtracted from the points is added to the origin, so the lines fall on the same
        // pixels. With 20, for example, 1.25 becomes -18.75 and the origin moves it back to 1.25.
        // Quarters and halves are exact in a float, so the shift causes no rounding.
        const C2DFloatPoint points[]{{1.25F - origin, 2.5F - origin},
                                     {9.75F - origin, 5 - origin},
                                     {4 - origin, 1 - origin}};
        surface.SetColor(kWhite);
        surface.SaveState();
        surface.OffsetOrigin({int(origin), int(origin)});
        surface.DrawPolylineAntialiased(points, 3);
        surface.DrawPointAntialiased({5.5F - origin, 1.5F - origin});
        surface.RestoreState();
    };
    CSurfaces surfaces({12, 8});
    CDDBOffscreen offscreen({12, 8});
    // This picture, drawn with an origin of 0, is the reference for the surfaces below, which draw
    // with an origin of 20.
    const auto expected = offscreen.CreateSurface(nullptr);
    draw(*expected, 0);
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        if (name == "1 bits") continue;
        draw(*surface, 20);
        for (int y = 0; y < 8; ++y) {
            for (int x = 0; x < 12; ++x) {
                const int level = GetRValue(GetPixel(surface->GetDC(), x, y));
                // The levels must match exactly, except on 16-bit bitmaps, which cannot store
                // every level.
                EXPECT_NEAR(level, GetRValue(GetPixel(expected->GetDC(), x, y)),
                            name == "16 bits" ? 20 : 0)
                    << name << " at " << x << ", " << y;
            }
        }
    }
}

TEST(Surface, SmoothLinesHaveTheRightAlpha) {
    // The segments of this line overlap at their joints.
    const std::vector<C2DFloatPoint> points{{1.5F, 4.5F}, {4, 2}, {4.4F, 9.3F}, {4.8F, 2}, {14, 7}};
    const auto draw = [&points](const CCanvas& canvas, const CColor& color) {
        const auto surface = CBitmapAdapter(canvas.GetBitmap()).CreateSurface(nullptr);
        surface->SetColor(color);
        surface->DrawPolylineAntialiased(points.data(), int(points.size()));
        surface->DrawPointAntialiased({10.5F, 2.5F});
    };
    // The lines are drawn on an unfilled canvas that is then blended over blue, and also on blue
    // directly. Both results agree only if the drawing stores a fitting alpha and colours already
    // multiplied by it, as AlphaBlend expects.
    const CCanvas clear(16, 12);
    const CCanvas blended(16, 12);
    const CCanvas direct(16, 12);
    const CCanvas page(16, 12);
    const CColor color(255, 160, 0);
    blended.Fill(RGB(0, 0, 255));
    direct.Fill(RGB(0, 0, 255));
    page.Fill(RGB(255, 255, 255));
    draw(clear, color);
    draw(direct, color);
    draw(page, kBlack);
    AlphaBlend(blended.GetDC(), 0, 0, 16, 12, clear.GetDC(), 0, 0, 16, 12, {255, AC_SRC_ALPHA});
    for (int y = 0; y < 12; ++y) {
        for (int x = 0; x < 16; ++x) {
            const DWORD expected = direct.At(x, y);
            // Compares blue, green, red and alpha in turn, from the lowest byte of the pixel to
            // the highest.
            for (int channel = 0; channel < 32; channel += 8) {
                EXPECT_NEAR(int(blended.At(x, y) >> channel & 255), int(expected >> channel & 255),
                            2)
                    << x << ", " << y;
            }
            // An opaque page must stay opaque, even where a smooth edge covers a pixel only in
            // part.
            EXPECT_EQ(page.At(x, y) >> 24, 255U) << x << ", " << y;
        }
    }
}

TEST(Surface, CopiesRegionsOfAllPictures) {
    CDIBBitmap source({4, 3}, 24);
    const auto painter = source.CreateSurface(nullptr);
    painter->SetColor(kWhite);
    // This gives a white frame around two black pixels, (1, 1) and (2, 1). The 2 by 2 part
    // starting at (2, 1) is black only in its top left corner, and no other part of that size
    // looks like it, so a wrong offset changes the result.
    painter->DrawRectangle({0, 0, 4, 3});
    const auto image = source.CreateImage();
    CDDBOffscreen offscreen({4, 3}, painter.get());
    // The temporary surface goes away at the end of this statement, while the offscreen keeps the
    // copied pixels for the functions below.
    std::unique_ptr<IDrawSurface>(offscreen.CreateSurface(painter.get()))
        ->CopySurface(*painter, {0, 0}, {0, 0}, {4, 3});

    const std::function<void(IDrawSurface&)> copies[] = {
        [&](IDrawSurface& surface) {
            // The first position belongs to the source and the second to the target, so (2, 1) is
            // copied to (1, 0).
            surface.DrawImage(*image, {2, 1}, {1, 0}, {2, 2});
        },
        [&](IDrawSurface& surface) {
            surface.DrawBitmap(source, {2, 1}, {1, 0}, {2, 2});
        },
        [&](IDrawSurface& surface) {
            surface.CopySurface(*painter, {2, 1}, {1, 0}, {2, 2});
        },
        [&](IDrawSurface& surface) {
            surface.DrawImageAlpha(*image, {2, 1}, {1, 0}, {2, 2}, 255);
        },
        [&](IDrawSurface& surface) {
            surface.DrawBitmapAlpha(source, {2, 1}, {1, 0}, {2, 2}, 255);
        },
        [&](IDrawSurface& surface) {
            // DrawOffscreen takes no part of the source, so the clip selects the target pixels
            // instead, and the position (-1, -1) brings source pixel (2, 1) to (1, 0).
            surface.IntersectClip({1, 0, 2, 2});
            surface.DrawOffscreen(offscreen, {-1, -1});
        },
        [&](IDrawSurface& surface) {
            surface.IntersectClip({1, 0, 2, 2});
            surface.DrawOffscreenAlpha(offscreen, {-1, -1}, 255);
        },
    };
    for (const auto& copy : copies) {
        CSurfaces surfaces({4, 3});
        for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
            // Restoring this state removes the clip that two of the functions set, before Show
            // reads the pixels.
            surface->SaveState();
            copy(*surface);
            surface->RestoreState();
            EXPECT_EQ(Show(*surface, 4, 3), (Rows{"..#.", ".##.", "...."}))
                << name << ", copy " << &copy - copies;
        }
    }
}

TEST(Surface, BlendsWithTheAlphaOfThePicture) {
    const CCanvas canvas(3, 1);
    canvas.Fill(RGB(0, 0, 255));
    const auto surface = CBitmapAdapter(canvas.GetBitmap()).CreateSurface(nullptr);

    CDIBBitmap plain({1, 1}, 24);
    CDIBBitmap clear({1, 1}, 32);
    const auto red = plain.CreateSurface(nullptr);
    red->SetColor({255, 0, 0});
    red->DrawPoint({0, 0});
    *static_cast<DWORD*>(clear.GetBits()) = 0x80800000;

    // Opaque red at 128 of 255 gives a red of 128, or 0x80, and leaves 127, or 0x7F, of the blue.
    surface->DrawBitmapAlpha(plain, {0, 0}, {0, 0}, {1, 1}, 128);
    // This pixel already holds red multiplied by its own alpha of 0x80, so drawing it at full
    // strength gives the same result as the call above.
    surface->DrawBitmapAlpha(clear, {0, 0}, {1, 0}, {1, 1}, 255);
    // The two alphas are multiplied: 128 * 128 / 255 is about 64. Red becomes 0x40, and 255 - 64
    // leaves 0xBF of the blue.
    surface->DrawBitmapAlpha(clear, {0, 0}, {2, 0}, {1, 1}, 128);
    EXPECT_EQ(canvas.At(0, 0), 0xFF80007F);
    EXPECT_EQ(canvas.At(1, 0), 0xFF80007F);
    EXPECT_EQ(canvas.At(2, 0), 0xFF4000BF);
}

TEST(Surface, ScalesWithAlpha) {
    CDIBBitmap source({4, 4}, 32);
    // All pixels are alike, so scaling has no different colours to mix and the result can be
    // compared exactly.
    std::fill_n(static_cast<DWORD*>(source.GetBits()), 16, 0x80402010);
    const struct {
        const char* name;
        int size;
        Core::C2DRectangle from, to, changed;
    } cases[] = {
        {"the whole bitmap", 8, {0, 0, 4, 4}, {0, 0, 8, 8}, {0, 0, 8, 8}},
        {"as large as the target, but elsewhere", 8, {1, 1, 2, 2}, {3, 5, 8, 8}, {3, 5, 5, 3}},
        {"a part", 10, {0, 0, 4, 4}, {2, 2, 4, 4}, {2, 2, 4, 4}},
    };
    // In the second case the target starts at (3, 5) and runs past the edge of the 8 by 8 canvas,
    // so 5 columns and 3 rows of it remain.
    for (const auto& [name, size, from, to, changed] : cases) {
        const CCanvas canvas(size, size);
        canvas.Fill(RGB(255, 255, 255));
        const auto surface = CBitmapAdapter(canvas.GetBitmap()).CreateSurface(nullptr);
        // Stretching replaces the target pixels together with their alpha and does not blend. That
        // is why the opaque white canvas ends up with an alpha of 0x80.
        surface->DrawBitmapStretched(source, from, to);
        for (int y = 0; y < size; ++y) {
            for (int x = 0; x < size; ++x) {
                EXPECT_EQ(canvas.At(x, y),
                          C2DPoint(x, y).IsInside(changed) ? 0x80402010 : 0xFFFFFFFF)
                    << name << " at " << x << ", " << y;
            }
        }
    }

    // Half of this source lies outside the picture, so that half of the target becomes transparent.
    const CCanvas canvas(8, 8);
    canvas.Fill(RGB(255, 255, 255));
    const auto surface = CBitmapAdapter(canvas.GetBitmap()).CreateSurface(nullptr);
    // Columns 2 to 5 are requested, but the picture ends at column 3. At twice the size, target
    // columns 0 to 3 get the colour, and columns 4 to 7 become 0.
    surface->DrawBitmapStretched(source, {2, 0, 4, 4}, {0, 0, 8, 8});
    EXPECT_EQ(canvas.At(3, 3), 0x80402010U);
    EXPECT_EQ(canvas.At(4, 3), 0U);

    // A bitmap may be scaled onto itself.
    surface->DrawBitmapStretched(*surface->GetBitmap(), {0, 0, 4, 4}, {1, 1, 6, 6});
    // This is the last pixel of the target, and it lay in the transparent half, so its colour can
    // only come from the copy above.
    EXPECT_EQ(canvas.At(6, 6), 0x80402010U);

    // An image without a picture draws nothing.
    surface->DrawImageStretched(CImage(nullptr), {0, 0, 4, 4}, {0, 0, 8, 8});
    surface->DrawImageAlpha(CImage(nullptr), {0, 0}, {0, 0}, {8, 8}, 255);
    surface->DrawImage(CImage(nullptr), {0, 0}, {0, 0}, {8, 8});
    EXPECT_EQ(canvas.At(3, 3), 0x80402010U);
}

TEST(Surface, ScalesOnEveryKindOfBitmap) {
    CDDBOffscreen source({2, 1});
    const auto painter = source.CreateSurface(nullptr);
    painter->SetColor(kWhite);
    painter->DrawPoint({1, 0});
    CSurfaces surfaces({6, 3});
    for (const auto& [name, isDirect, surface] : surfaces.GetAll()) {
        // The two source pixels are spread over columns 1 to 4. Only the outer two are compared,
        // because scaling may mix black and white in between.
        surface->DrawOffscreenStretched(source, {1, 1, 4, 2});
        const Rows rows = Show(*surface, 6, 3);
        EXPECT_EQ(rows[0], "......") << name;
        EXPECT_EQ(rows[2][1], '.') << name;
        EXPECT_EQ(rows[2][4], '#') << name;
        EXPECT_EQ(rows[2][5], '.') << name;
    }
}

TEST(Surface, PlacesRotatedTextAtTheCorner) {
    const struct {
        float angle;
        // True for quarter turns, where the box around the text just exchanges its width and
        // height.
        bool swapsSides;
    } cases[] = {{0, false},   {30, false},  {90, true},  {120, false},
                 {180, false}, {200, false}, {270, true}, {330, false}};
    for (const auto& [angle, swapsSides] : cases) {
        const CCanvas canvas(200, 200);
        const auto surface = CBitmapAdapter(canvas.GetBitmap()).CreateSurface(nullptr);
        CFontDescription description;
        description.SetFaceName("DejaVu Sans");
        description.SetHeight(-20);
        surface->SetFont(CFont(description));
        const C2DSize level = surface->GetTextSize("Spectrum");
        description.SetEscapement(angle);
        surface->SetFont(CFont(description));
        const C2DSize size = surface->GetTextSize("Spectrum");
        if (swapsSides) {
            EXPECT_EQ(size, C2DSize(level.GetHeight(), level.GetWidth())) << angle;
        }
        // Without word breaks, the given width of 10 has no effect.
        EXPECT_EQ(surface->GetTextRectangle("Spectrum", {}, 10), size) << angle;

        // The opaque background turns with the text and reaches the edges of its box, even where
        // no glyph does, so the painted pixels show the full size.
        surface->SetBackgroundColor(kWhite);
        surface->DrawTextInRectangle("Spectrum", {30, 40, 150, 150}, {});
        // Each start value lies at or beyond the opposite edge, so the first painted pixel
        // replaces all four.
        int left = 200, top = 200, right = 0, bottom = 0;
        for (int y = 0; y < 200; ++y) {
            for (int x = 0; x < 200; ++x) {
                if (canvas.At(x, y) == 0) continue;
                left = std::min(left, x);
                top = std::min(top, y);
                right = std::max(right, x + 1);
                bottom = std::max(bottom, y + 1);
            }
        }
        EXPECT_NEAR(left, 30, 1) << angle;
        EXPECT_NEAR(top, 40, 1) << angle;
        EXPECT_NEAR(right, 30 + size.GetWidth(), 1) << angle;
        EXPECT_NEAR(bottom, 40 + size.GetHeight(), 1) << angle;
    }
}

TEST(Surface, LaysTextOut) {
    const CCanvas canvas(100, 60);
    const auto surface = CBitmapAdapter(canvas.GetBitmap()).CreateSurface(nullptr);
    const C2DSize line = surface->GetTextSize("two words");
    const CTextFormat wrapped{false, true, Core::Align::kTop, Core::Align::kLeft};
    // A width 5 pixels too small forces a break at the space, which gives two lines, each narrower
    // than the whole text.
    const C2DSize lines = surface->GetTextRectangle("two words", wrapped, line.GetWidth() - 5);
    EXPECT_EQ(lines.GetHeight(), 2 * line.GetHeight());
    EXPECT_LT(lines.GetWidth(), line.GetWidth());
    // A single line takes precedence over word breaks, so even a width of 5 does not wrap it.
    EXPECT_EQ(surface->GetTextRectangle("two words", {true, true}, 5), line);

    surface->SetBackgroundColor(kWhite);
    const CTextFormat corner{true, false, Core::Align::kBottom, Core::Align::kRight};
    // A space paints only its background. The rectangle ends at x = 90 and y = 50, so the box in
    // its corner has its last pixel at (89, 49) and does not reach the middle.
    surface->DrawTextInRectangle(" ", {10, 10, 80, 40}, corner);
    EXPECT_EQ(canvas.At(89, 49), 0xFFFFFFFFU);
    EXPECT_EQ(canvas.At(50, 30), 0U);

    // Null counts as empty text: it has no size, and drawing it leaves the canvas unchanged.
    EXPECT_EQ(surface->GetTextSize(nullptr), C2DSize());
    EXPECT_EQ(surface->GetTextRectangle(nullptr, wrapped, 10), C2DSize());
    surface->DrawTextAt(nullptr, {0, 0});
    surface->DrawTextInRectangle(nullptr, {0, 0, 10, 10}, wrapped);
    EXPECT_EQ(canvas.At(0, 0), 0U);
}

TEST(Surface, DeletesNeitherItsBitmapNorADetachedContext) {
    CDIBBitmap bitmap({4, 4}, 32);
    auto surface = CreateSurfaceForBitmap(bitmap);
    surface->SetColor(kWhite);
    surface->DrawPoint({0, 0});
    EXPECT_EQ(surface->GetBitmap()->GetSize(), C2DSize(4, 4));

    // From here on the caller owns the context and the surface has nothing left to draw on. The
    // calls below must have no effect, or red would show up in the pixels read afterwards.
    const HDC dc = surface->DetachDC();
    surface->SetColor({255, 0, 0});
    surface->DrawLine({0, 0}, {3, 3});
    surface->DrawPointAntialiased({1.5F, 1.5F});
    surface->SetBackgroundColor({255, 0, 0});
    surface->FillRectangle({0, 0, 4, 4});
    surface->DrawTextAt("x", {0, 0});
    surface.reset();
    EXPECT_EQ(GetPixel(dc, 0, 0), RGB(255, 255, 255));
    EXPECT_EQ(GetPixel(dc, 1, 1), RGB(0, 0, 0));
    EXPECT_EQ(GetPixel(dc, 3, 3), RGB(0, 0, 0));
    // Reading pixels above has shown that the context outlived its surface, so it has to be
    // deleted here. The bitmap outlives both.
    DeleteDC(dc);
    EXPECT_EQ(bitmap.GetSize(), C2DSize(4, 4));
}

TEST(Surface, NeedsAccessiblePixels) {
    const CDDBOffscreen offscreen({4, 4});
    // The pixels of a device-dependent bitmap cannot be reached through memory, so no surface is
    // created for it and the result is null.
    const CBitmapAdapter hidden(offscreen.GetHandle());
    EXPECT_EQ(CreateSurfaceForBitmap(hidden), nullptr);
    EXPECT_EQ(CreateSurfaceForBitmap(CBitmap(nullptr)), nullptr);
    EXPECT_EQ(CreateSurfaceForDC(nullptr), nullptr);
}

TEST(Surface, CreatesPensOnlyWhenNeeded) {
    const HDC dc = CreateCompatibleDC(nullptr);
    CDrawSurface surface(dc);
    const auto getPen = [dc] { return GetCurrentObject(dc, OBJ_PEN); };
    // A new context starts with a solid black pen. Black, style 0, which is solid, and 17, which
    // names no style, must all keep this very pen.
    const HGDIOBJ first = getPen();
    surface.SetColor(kBlack);
    surface.SetPenStyle(0);
    surface.SetPenStyle(17);
    EXPECT_EQ(getPen(), first);

    surface.SetPenStyle(3);
    // Weak pointers watch the pens without keeping them alive, so expired() tells when a pen is
    // really gone.
    const auto dashed = getPen()->weak_from_this();
    surface.SaveState();
    // The saved state still refers to the dashed pen, which must therefore survive while the white
    // one is in use.
    surface.SetColor(kWhite);
    const auto white = getPen()->weak_from_this();
    LOGPEN pen;
    EXPECT_TRUE(GetObject(getPen(), &pen));
    EXPECT_EQ(pen.lopnStyle, PS_DASHDOT);
    EXPECT_EQ(pen.lopnColor, RGB(255, 255, 255));
    // Restoring selects the dashed pen again and frees the white one. No saved state is left after
    // this, so the next change of colour frees the dashed pen too.
    surface.RestoreState();
    EXPECT_TRUE(white.expired());
    EXPECT_EQ(getPen(), dashed.lock().get());
    surface.SetColor(kWhite);
    EXPECT_TRUE(dashed.expired());
}

}  // namespace Orvel::Graphics
