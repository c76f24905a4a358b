/*
 * Checks how regions combine and how a region limits drawing. Show turns the rectangles of a
 * region into rows of characters, so that a test can compare shapes with pictures. The second test
 * also compares its picture with the pixels that a fill changes.
 */
#include "platform/gdi/GdiObjects.h"
#include "tests/Canvas.h"

#include <string>
#include <vector>

namespace {

using Rows = std::vector<std::string>;

/// How many rectangles of the region cover each pixel; '.' for none.
Rows Show(HRGN region) {
    Rows rows(5, "........");
    for (const RECT& rectangle : GetRegionData(region)) {
        for (int y = rectangle.top; y < rectangle.bottom; ++y) {
            for (int x = rectangle.left; x < rectangle.right; ++x) {
                char& count = rows[y][x];
                // A second rectangle on the same pixel turns '1' into '2', which no expected
                // picture contains.
                count = count == '.' ? '1' : static_cast<char>(count + 1);
            }
        }
    }
    return rows;
}

}  // namespace

TEST(Region, CombinesWithoutOverlap) {
    const HRGN wide = CreateRectRgn(0, 1, 8, 4);
    const HRGN high = CreateRectRgn(3, 0, 5, 5);
    const HRGN result = CreateRectRgn(0, 0, 0, 0);

    EXPECT_TRUE(CombineRgn(result, wide, high, RGN_OR));
    EXPECT_EQ(Show(result), (Rows{"...11...", "11111111", "11111111", "11111111", "...11..."}));
    EXPECT_TRUE(CombineRgn(result, result, high, RGN_DIFF));
    EXPECT_EQ(Show(result), (Rows{"........", "111..111", "111..111", "111..111", "........"}));
    const HRGN low = CreateRectRgn(2, 2, 7, 3);
    EXPECT_TRUE(CombineRgn(result, result, low, RGN_DIFF));
    EXPECT_EQ(Show(result), (Rows{"........", "111..111", "11.....1", "111..111", "........"}));
    EXPECT_TRUE(CombineRgn(result, result, wide, RGN_OR));
    // What is left lies inside `wide`, so the union is `wide` itself and must become one rectangle
    // again.
    EXPECT_EQ(GetRegionData(result).size(), 1);
    EXPECT_FALSE(CombineRgn(result, wide, nullptr, RGN_DIFF));
    for (const HRGN region : {wide, high, low, result}) DeleteObject(region);
}

TEST(Region, LimitsDrawingInPixelsOfTheBitmap) {
    const CCanvas canvas(8, 5);
    const HRGN region = CreateRectRgn(1, 1, 3, 3);
    const HRGN other = CreateRectRgn(4, 0, 6, 9);
    CombineRgn(region, region, other, RGN_OR);
    // The region counts in bitmap pixels, so this shift must not move it: its first column stays 1
    // and does not become 3.
    OffsetViewportOrgEx(canvas.GetDC(), 2, 2);

    EXPECT_TRUE(ExtSelectClipRgn(canvas.GetDC(), region, RGN_AND));
    canvas.Fill(RGB(255, 255, 255));
    // The handle now receives the clip region, cut to the bitmap: `other` reached down to row 8,
    // but the picture ends at row 4.
    EXPECT_TRUE(GetClipRgn(canvas.GetDC(), region));
    const Rows expected{"....11..", ".11.11..", ".11.11..", "....11..", "....11.."};
    EXPECT_EQ(Show(region), expected);
    for (int y = 0; y < 5; ++y) {
        for (int x = 0; x < 8; ++x) EXPECT_EQ(canvas.At(x, y) != 0, expected[y][x] == '1');
    }
    for (const HRGN used : {region, other}) DeleteObject(used);
}
