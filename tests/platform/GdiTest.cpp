/*
 * Tests the drawing calls by painting on small canvases and comparing the pixels, either as
 * numbers or as rows of characters. The cases cover bitmap layout, copying between depths,
 * blending, scaling, lines, clipping, saved states and the lifetime of objects. Many expected
 * values come from rounding or edge rules, so a changed pixel usually points to one of those
 * rules. Reading a pixel also obeys the context's viewport and clip, which matters when a test
 * inspects a context that it has modified.
 */
#include "platform/gdi/GdiObjects.h"
#include "platform/gdi/GdiText.h"
#include "tests/Canvas.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

constexpr COLORREF kBlack = RGB(0, 0, 0);
constexpr COLORREF kWhite = RGB(255, 255, 255);
constexpr COLORREF kRed = RGB(255, 0, 0);
constexpr COLORREF kBlue = RGB(0, 0, 255);
// A constant alpha of 255 leaves the alpha of each source pixel as it is.
constexpr BLENDFUNCTION kOver{255, AC_SRC_ALPHA};

/// Selects a new pen. Although the pen is deleted here, the context keeps it alive until another
/// one is selected.
void UsePen(HDC dc, UINT style, COLORREF color) {
    const LOGPEN description{style, color};
    const HPEN pen = CreatePenIndirect(&description);
    SelectObject(dc, pen);
    DeleteObject(pen);
}

/// One character for each pixel: '.' for black, '#' for white and 'o' for others.
std::vector<std::string> Show(const CCanvas& canvas, int width, int height) {
    std::vector<std::string> rows(height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const COLORREF color = GetPixel(canvas.GetDC(), x, y);
            rows[y] += color == kBlack ? '.' : color == kWhite ? '#' : 'o';
        }
    }
    return rows;
}

using Rows = std::vector<std::string>;

}  // namespace

TEST(Gdi, CopiesBetweenAllDepths) {
    // What RGB(255, 136, 1) becomes at each depth. With 16 bits, each channel has five of them:
    // 136 becomes 17 of 31, which reads back as 140, and 1 becomes 0. A green channel of six bits
    // would give 138.
    const struct {
        int depth;
        COLORREF orange;
    } kinds[] = {
        {1, kWhite},
        {8, RGB(132, 132, 132)},
        {16, RGB(255, 140, 0)},
        {24, RGB(255, 136, 1)},
        {32, RGB(255, 136, 1)},
    };
    constexpr COLORREF kColors[] = {kBlack, kWhite, RGB(255, 136, 1), kBlue};
    for (const auto& from : kinds) {
        CCanvas source(40, 3, from.depth);
        for (int x = 0; x < 40; ++x) SetPixel(source.GetDC(), x, 1, kColors[x % 4]);
        EXPECT_EQ(GetPixel(source.GetDC(), 1, 1), kWhite) << from.depth;
        EXPECT_EQ(GetPixel(source.GetDC(), 2, 1), from.orange) << from.depth;

        for (const auto& to : kinds) {
            CCanvas copied(40, 3, to.depth);
            CCanvas expected(40, 3, to.depth);
            // With one bit per pixel, source column 3 and target column 5 both start inside a
            // byte, at different bits. The 21 columns also span several bytes, so shifting and
            // partial bytes at both ends are covered.
            BitBlt(copied.GetDC(), 5, 0, 21, 2, source.GetDC(), 3, 0);
            for (int x = 0; x < 21; ++x) {
                // The expected canvas is built one pixel at a time, so the block copy has to
                // convert colors just as GetPixel and SetPixel do. The loop below also compares
                // the columns beside the copy, which must stay untouched.
                SetPixel(expected.GetDC(), 5 + x, 1, GetPixel(source.GetDC(), 3 + x, 1));
            }
            for (int x = 0; x < 40; ++x) {
                EXPECT_EQ(GetPixel(copied.GetDC(), x, 1), GetPixel(expected.GetDC(), x, 1))
                    << from.depth << " to " << to.depth << " at " << x;
            }
        }
    }
}

TEST(Gdi, BitmapsHaveBoundsAndPaddedRows) {
    // Rows are padded to a multiple of four bytes: 33 pixels of one bit need 5 bytes and take 8,
    // and 5 pixels of 24 bits need 15 and take 16. A row size of 0 marks a bitmap that must be
    // refused. The product 65536 * 65536 would wrap to 0 in 32 bits, so the size has to be checked
    // without such an overflow.
    const struct {
        LONG width, height;
        WORD depth;
        LONG rowBytes;
    } cases[] = {
        {33, 2, 1, 8}, {5, 2, 8, 8},   {5, 2, 16, 12}, {5, 2, 24, 16},     {5, 2, 32, 20},
        {0, 5, 32, 0}, {5, -1, 32, 0}, {5, 5, 4, 0},   {8193, 8192, 1, 0}, {65536, 65536, 32, 0},
    };
    for (const auto& [width, height, depth, rowBytes] : cases) {
        const BITMAPINFO info{width, height, depth, {}};
        const HBITMAP bitmap = CreateDIBSection(&info);
        BITMAP description{};
        // For a refused bitmap, this call fails and leaves the zeros of `description` in place,
        // which the next two checks rely on.
        EXPECT_EQ(GetObject(bitmap, &description), rowBytes > 0);
        EXPECT_EQ(description.bmWidthBytes, rowBytes);
        EXPECT_EQ(description.bmBits != nullptr, rowBytes > 0);
        DeleteObject(bitmap);
    }

    const HBITMAP hidden = CreateCompatibleBitmap(nullptr, 3, 2);
    BITMAP description;
    EXPECT_TRUE(GetObject(hidden, &description));
    EXPECT_EQ(description.bmBits, nullptr);
    DeleteObject(hidden);
}

TEST(Gdi, BlendsLayersByTheirAlpha) {
    CCanvas layer(4, 1);
    layer.Fill(kRed);
    EXPECT_EQ(layer.At(0, 0), 0xFFFF0000);
    // Colors are stored already multiplied by their alpha: here alpha 0x40, red 0x20 and blue
    // 0x10.
    layer.At(1, 0) = 0x40200010;
    layer.At(2, 0) = 0;
    // Drawing a line on a bright background can leave a pixel like this, which is brighter than its
    // alpha.
    layer.At(3, 0) = 0x10F0F0F0;

    CCanvas copy(4, 1);
    BitBlt(copy.GetDC(), 0, 0, 4, 1, layer.GetDC(), 0, 0);
    EXPECT_EQ(copy.At(1, 0), 0x40200010U);

    CCanvas blue(4, 1);
    blue.Fill(kBlue);
    AlphaBlend(blue.GetDC(), 0, 0, 4, 1, layer.GetDC(), 0, 0, 4, 1, kOver);
    EXPECT_EQ(blue.At(0, 0), 0xFFFF0000);
    // The background is weighted by 255 - 64 = 191, so blue becomes 16 + 191 = 207, or 0xCF, and
    // red stays 0x20.
    EXPECT_EQ(blue.At(1, 0), 0xFF2000CF);
    EXPECT_EQ(blue.At(2, 0), 0xFF0000FF);
    // Blue would be 240 + 239 = 479, so it stops at 255. Without this limit the sum would spill
    // into the neighboring channel.
    EXPECT_EQ(blue.At(3, 0), 0xFFF0F0FF);

    for (const int depth : {24, 32}) {
        CCanvas target(4, 1, depth);
        target.Fill(kBlue);
        AlphaBlend(target.GetDC(), 0, 0, 1, 1, layer.GetDC(), 0, 0, 1, 1, {128, AC_SRC_ALPHA});
        // The constant alpha of 128 scales the opaque red to 128 and leaves 127 of the blue.
        EXPECT_EQ(GetPixel(target.GetDC(), 0, 0), RGB(128, 0, 127));
        // If the alpha of its pixels is not used, the source is opaque.
        AlphaBlend(target.GetDC(), 1, 0, 1, 1, layer.GetDC(), 2, 0, 1, 1, {255, 0});
        EXPECT_EQ(GetPixel(target.GetDC(), 1, 0), kBlack);
    }

    CCanvas clear(1, 1);
    AlphaBlend(clear.GetDC(), 0, 0, 1, 1, layer.GetDC(), 1, 0, 1, 1, {128, AC_SRC_ALPHA});
    // On an empty target, only the scaled source remains: 0x40, 0x20 and 0x10 times 128 / 255 give
    // 0x20, 0x10 and 0x08.
    EXPECT_EQ(clear.At(0, 0), 0x20100008U);
}

TEST(Gdi, ScalesSmoothly) {
    CCanvas source(4, 4);
    // All source pixels are equal, so any difference in the result comes from the scaling itself,
    // such as edges mixed with something outside the source.
    for (int i = 0; i < 16; ++i) source.At(i % 4, i / 4) = 0x80402010;
    CCanvas target(10, 10);
    target.Fill(kWhite);
    SetStretchBltMode(target.GetDC(), HALFTONE);
    StretchBlt(target.GetDC(), 1, 1, 8, 8, source.GetDC(), 0, 0, 4, 4);
    for (int i = 0; i < 100; ++i) {
        // The remainders are 0 for columns and rows 0 and 9, so the inside is 1 to 8, where the
        // image was drawn.
        const bool isInside = i % 10 % 9 != 0 && i / 10 % 9 != 0;
        EXPECT_EQ(target.At(i % 10, i / 10), isInside ? 0x80402010 : 0xFFFFFFFF) << i;
    }

    CCanvas steps(6, 1);
    for (int x = 3; x < 6; ++x) steps.At(x, 0) = 0xFF909090;
    // Shrinking averages the pixels that are covered: with width 3, the middle pixel covers one
    // black and one grey pixel, which gives 0x48. Enlarging interpolates between pixel centers:
    // with width 12, pixel 5 has its center at 2.75 in the source, a quarter of the way from the
    // center of pixel 2 to that of pixel 3, which gives 0x90 / 4 = 0x24.
    const struct {
        int width;
        std::vector<DWORD> greys;
    } cases[] = {
        {2, {0, 0x90}},
        {3, {0, 0x48, 0x90}},
        {4, {0, 0, 0x90, 0x90}},
        {12, {0, 0, 0, 0, 0, 0x24, 0x6C, 0x90, 0x90, 0x90, 0x90, 0x90}},
    };
    for (const auto& [width, greys] : cases) {
        CCanvas scaled(width, 1);
        SetStretchBltMode(scaled.GetDC(), HALFTONE);
        StretchBlt(scaled.GetDC(), 0, 0, width, 1, steps.GetDC(), 0, 0, 6, 1);
        for (int x = 0; x < width; ++x) EXPECT_EQ(scaled.At(x, 0) & 0xFF, greys[x]) << width;
    }

    // The target is clipped where the source ends, and may have any size.
    CCanvas cut(6, 1);
    // Only columns 4 and 5 of the three requested ones exist. At double size they fill four
    // pixels, and the last two keep their black.
    StretchBlt(cut.GetDC(), 0, 0, 6, 1, steps.GetDC(), 4, 0, 3, 1);
    EXPECT_EQ(Show(cut, 6, 1), Rows{"oooo.."});
    constexpr int kHuge = 0x7FFFFFFF;
    StretchBlt(cut.GetDC(), -9, 0, kHuge, kHuge, steps.GetDC(), 5, 0, 1, 1);
    EXPECT_EQ(Show(cut, 6, 1), Rows{"oooooo"});
    // The position 1 plus this width does not fit into an int, so the area must be clipped without
    // computing its right edge that way. Columns 1 and 2 of the source are black, and column 0 of
    // the target is not touched.
    BitBlt(cut.GetDC(), 1, 0, kHuge, kHuge, steps.GetDC(), 1, 0);
    EXPECT_EQ(Show(cut, 6, 1), Rows{"o..ooo"});
}

TEST(Gdi, CopiesWithinOneBitmap) {
    CCanvas canvas(6, 2);
    SetPixel(canvas.GetDC(), 0, 0, kWhite);
    SetPixel(canvas.GetDC(), 2, 0, kWhite);
    BitBlt(canvas.GetDC(), 1, 1, 5, 1, canvas.GetDC(), 0, 0);
    // Source and target overlap by all but one pixel. A plain copy from left to right would read
    // pixels it had just written and spread the first white one over the whole row.
    BitBlt(canvas.GetDC(), 1, 0, 5, 1, canvas.GetDC(), 0, 0);
    EXPECT_EQ(Show(canvas, 6, 2), (Rows{"##.#..", ".#.#.."}));
}

TEST(Gdi, LinesOmitTheirEndPoint) {
    CCanvas canvas(8, 6);
    const HDC dc = canvas.GetDC();
    UsePen(dc, PS_SOLID, kWhite);
    MoveToEx(dc, 0, 0);
    // This paints columns 0 to 2. The next line starts at (3, 0) and paints that corner, but not
    // its own end at (3, 2).
    LineTo(dc, 3, 0);
    LineTo(dc, 3, 2);
    // The right and bottom edges are exclusive, so the outline covers columns 5 to 7 and rows 0 to
    // 2. The pixel inside stays black.
    Rectangle(dc, 5, 0, 8, 3);
    Rectangle(dc, 0, 2, 1, 3);
    // An empty width draws nothing, while the rectangles before and after it are one pixel wide or
    // high and are drawn once.
    Rectangle(dc, 1, 4, 1, 9);
    Rectangle(dc, 0, 5, 4, 6);
    // The line falls half a pixel per column. Halves round downwards on the screen, so columns 4
    // to 7 lie in rows 3, 4, 4 and 5.
    const POINT slope[]{{4, 3}, {8, 5}};
    Polyline(dc, slope, 2);
    EXPECT_EQ(Show(canvas, 8, 6), (Rows{
                                      "####.###",
                                      "...#.#.#",
                                      "#....###",
                                      "....#...",
                                      ".....##.",
                                      "####...#",
                                  }));
}

TEST(Gdi, LinesMayStartFarAway) {
    constexpr int kFar = 0x7FFFFFFF;
    CCanvas canvas(5, 5);
    const HDC dc = canvas.GetDC();
    UsePen(dc, PS_DASH, kWhite);
    // Gaps in a dashed line take the background color. With both colors white, each pixel of the
    // line shows, wherever the pattern happens to start.
    SetBkColor(dc, kWhite);
    MoveToEx(dc, -kFar, -kFar);
    // The ends are 4294967294 apart, more than an int can hold, so both the slope and the clipping
    // need wider numbers.
    LineTo(dc, kFar, kFar);
    MoveToEx(dc, 3, kFar);
    LineTo(dc, 3, -kFar);
    EXPECT_EQ(Show(canvas, 5, 5), (Rows{"#..#.", ".#.#.", "..##.", "...#.", "...##"}));
}

TEST(Gdi, DashesContinueAlongAPolyline) {
    const struct {
        UINT style;
        const char* line;
    } cases[] = {
        {PS_SOLID, "##################"},      {PS_DASH, "######...######..."},
        {PS_DOT, "##..##..##..##..##"},        {PS_DASHDOT, "######...##...####"},
        {PS_DASHDOTDOT, "######...##...##.."},
    };
    for (const auto& [style, line] : cases) {
        CCanvas canvas(18, 2);
        const HDC dc = canvas.GetDC();
        UsePen(dc, style, kWhite);
        SetBkMode(dc, TRANSPARENT);
        std::vector<POINT> points;
        // The first row is drawn in steps of one pixel and the second in steps of five. Both must
        // match the same pattern, which fails if the dashes start again at each point.
        for (int x = 0; x <= 18; ++x) points.push_back({x, 0});
        Polyline(dc, points.data(), 19);
        MoveToEx(dc, 0, 1);
        for (int x = 5; x <= 20; x += 5) LineTo(dc, x, 1);
        EXPECT_EQ(Show(canvas, 18, 2), (Rows{line, line}));
    }

    CCanvas canvas(4, 1);
    UsePen(canvas.GetDC(), PS_DOT, kWhite);
    // The background mode is not changed here, so the gaps are filled with red, which is shown as
    // 'o'.
    SetBkColor(canvas.GetDC(), kRed);
    MoveToEx(canvas.GetDC(), 0, 0);
    LineTo(canvas.GetDC(), 4, 0);
    EXPECT_EQ(Show(canvas, 4, 1), Rows{"##oo"});
}

TEST(Gdi, StatesNest) {
    CCanvas canvas(6, 4);
    const HDC dc = canvas.GetDC();
    UsePen(dc, PS_SOLID, kWhite);
    OffsetViewportOrgEx(dc, 2, 1);
    // Relative to the origin at (2, 1), this leaves columns 2 to 4 and rows 1 to 2 of the canvas.
    IntersectClipRect(dc, 0, 0, 3, 2);
    ASSERT_EQ(SaveDC(dc), 1);

    OffsetViewportOrgEx(dc, 1, 0);
    IntersectClipRect(dc, 0, 0, 9, 1);
    RECT box;
    GetClipBox(dc, &box);
    // The origin is now (3, 1), so the earlier clip spans -1 to 2 across and 0 to 2 down. Its
    // overlap with the new rectangle is 0 to 2 and 0 to 1.
    EXPECT_EQ((std::vector{box.left, box.top, box.right, box.bottom}), (std::vector{0, 0, 2, 1}));
    EXPECT_EQ(SaveDC(dc), 2);
    IntersectClipRect(dc, 7, 7, 9, 9);
    GetClipBox(dc, &box);
    // Areas that do not overlap leave an empty clip, which is reported as zeros.
    EXPECT_EQ((std::vector{box.left, box.top, box.right, box.bottom}), (std::vector{0, 0, 0, 0}));
    // The saved state keeps the white pen alive.
    UsePen(dc, PS_SOLID, kRed);

    // Going back to state 1 also drops state 2, so nothing is left to restore afterwards.
    EXPECT_TRUE(RestoreDC(dc, 1));
    EXPECT_FALSE(RestoreDC(dc, 1));
    EXPECT_FALSE(RestoreDC(dc, 0));
    POINT origin;
    GetViewportOrgEx(dc, &origin);
    EXPECT_EQ(origin.x, 2);
    MoveToEx(dc, -5, 1);
    LineTo(dc, 9, 1);
    // This pixel is on the canvas, but outside the clip, so it cannot be read.
    EXPECT_EQ(GetPixel(dc, -1, 1), CLR_INVALID);
    EXPECT_EQ(GetPixel(dc, 0, 1), kWhite);
    // The pen's handle was already deleted, so the context alone keeps it alive. Selecting it over
    // itself must not destroy it in between.
    SelectObject(dc, GetCurrentObject(dc, OBJ_PEN));

    CCanvas whole(6, 4);
    // The source position undoes the viewport origin, so the copy begins at the top left pixel of
    // the canvas.
    BitBlt(whole.GetDC(), 0, 0, 6, 4, dc, -2, -1);
    EXPECT_EQ(Show(whole, 6, 4), (Rows{"......", "......", "..###.", "......"}));
}

TEST(Gdi, TheClipIsARegion) {
    CCanvas canvas(8, 2);
    const HDC dc = canvas.GetDC();
    // Two separate rectangles cannot result from intersecting single ones, so the region is set
    // directly.
    dc->state.clip = {{1, 0, 3, 2}, {5, 0, 7, 1}};
    canvas.Fill(kWhite);
    // With the clip still in place, the pixels outside it could not be read and would be shown as
    // 'o'.
    dc->state.clip.reset();
    EXPECT_EQ(Show(canvas, 8, 2), (Rows{".##..##.", ".##....."}));
}

TEST(Gdi, ObjectsLiveWhileTheyAreSelected) {
    const HDC dc = CreateCompatibleDC(nullptr);
    BITMAP description;
    // A new context already has a bitmap selected, but does not reveal its pixels.
    EXPECT_TRUE(GetObject(GetCurrentObject(dc, OBJ_BITMAP), &description));
    EXPECT_EQ(description.bmBits, nullptr);
    EXPECT_EQ(SetPixel(dc, 0, 0, kRed), TRUE);

    const HBITMAP bitmap = CreateCompatibleBitmap(dc, 2, 2);
    const HGDIOBJ previous = SelectObject(dc, bitmap);
    ASSERT_NE(previous, nullptr);
    // The selection keeps the bitmap alive, so drawing on it still works. It ends with the
    // SelectObject below, whose result is only compared and not used any further.
    DeleteObject(bitmap);
    SetPixel(dc, 1, 1, kRed);
    EXPECT_EQ(GetPixel(dc, 1, 1), kRed);
    EXPECT_EQ(SelectObject(dc, previous), bitmap);

    const HGDIOBJ nullBrush = GetStockObject(NULL_BRUSH);
    DeleteObject(nullBrush);
    // Deleting a stock object has no effect. This brush is also the one that a new context starts
    // with, so it is returned as the previous one.
    EXPECT_EQ(SelectObject(dc, nullBrush), nullBrush);
    EXPECT_EQ(SelectObject(dc, nullptr), nullptr);
    EXPECT_EQ(WindowFromDC(dc), nullptr);
    DeleteDC(dc);

    LOGPEN pen;
    EXPECT_FALSE(GetObject(nullptr, &description));
    // A brush cannot be described as a pen, so the type of the object has to be checked.
    EXPECT_FALSE(GetObject(nullBrush, &pen));
}
