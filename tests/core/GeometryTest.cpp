/*
 * Checks the arithmetic of integer points, sizes and rectangles: sums that stop at the limits of
 * int, containment, and making, intersecting and subtracting rectangles. A rectangle is written as
 * left, top, width and height. The larger tests keep their cases in tables and run them through
 * one loop.
 */
#include "core/Geometry.h"

#include <climits>
#include <concepts>

#include <gtest/gtest.h>

namespace Orvel::Core {

TEST(Geometry, AddsWithinTheRangeOfInt) {
    C2DPoint point(3, -4);
    point += C2DVector(10, 20);
    EXPECT_EQ(point, C2DPoint(13, 16));
    point.Negate();
    EXPECT_EQ(point, C2DPoint(-13, -16));

    // Sums stop at the limits: INT_MAX + 1 stays INT_MAX and INT_MIN - 1 stays INT_MIN.
    C2DSize size(INT_MAX, INT_MIN);
    size += C2DSize(1, -1);
    EXPECT_EQ(size, C2DSize(INT_MAX, INT_MIN));
    size.Negate();
    // -INT_MIN does not fit into an int, so it becomes INT_MAX.
    EXPECT_EQ(size, C2DSize(-INT_MAX, INT_MAX));
}

TEST(Geometry, SupportsOperators) {
    const C2DPoint point(10, 20);
    EXPECT_EQ(point - C2DPoint(1, 2) + C2DSize(3, 4), C2DPoint(12, 22));
    EXPECT_EQ(C2DPoint(INT_MIN, 0) - point, C2DPoint(INT_MIN, -20));
    EXPECT_TRUE(C2DSize(0, 5).IsEmpty() && C2DSize(5, -1).IsEmpty());
    EXPECT_FALSE(C2DSize(1, 1).IsEmpty());
    // A size can be added to a point, but comparing the two must not compile.
    static_assert(!std::equality_comparable_with<C2DPoint, C2DSize>);
}

TEST(Geometry, FindsPointsInARectangle) {
    const C2DRectangle rectangle(2, 3, 4, 5);
    EXPECT_TRUE(C2DPoint(2, 3).IsInside(rectangle));
    // The last column inside is 2 + 4 - 1 = 5 and the last row is 3 + 5 - 1 = 7.
    EXPECT_TRUE(C2DPoint(5, 7).IsInside(rectangle));
    for (const C2DPoint outside :
         {C2DPoint(1, 3), C2DPoint(2, 2), C2DPoint(6, 7), C2DPoint(5, 8)}) {
        EXPECT_FALSE(outside.IsInside(rectangle));
    }
    EXPECT_FALSE(C2DPoint(2, 3).IsInside({2, 3, 0, 5}));
    // The right edge, 10 + INT_MAX, exceeds int, yet the point must still count as inside.
    EXPECT_TRUE(C2DPoint(1000, 10).IsInside({10, 10, INT_MAX, 1}));
}

TEST(Geometry, MakesRectangles) {
    // Both corner points belong to the rectangle, so equal corners give 1 by 1.
    EXPECT_EQ(C2DRectangle(C2DPoint(2, 3), C2DPoint(2, 3)), C2DRectangle(2, 3, 1, 1));
    EXPECT_EQ(C2DRectangle(C2DPoint(2, 3), C2DSize(4, 5)), C2DRectangle(2, 3, 4, 5));

    C2DRectangle rectangle(10, 10, -4, -6);
    rectangle.Normalize();
    EXPECT_EQ(rectangle, C2DRectangle(6, 4, 4, 6));
}

TEST(Geometry, IntersectsRectangles) {
    // Without an overlap only the failing dimension becomes 0: in the second case the left edge is
    // 20 and the right edge 10, so the width is 0 while the height stays 4. In the last case the
    // right edge is INT_MAX - 5, hence the width INT_MAX - 10.
    const struct {
        C2DRectangle a, b, shared;
    } cases[] = {
        {{0, 0, 10, 10}, {5, -5, 10, 10}, {5, 0, 5, 5}},
        {{0, 0, 10, 10}, {20, 2, 3, 4}, {20, 2, 0, 4}},
        {{0, 0, 10, 10}, {2, 3, -1, 4}, {2, 3, 0, 4}},
        {{5, 5, INT_MAX, INT_MAX}, {-5, -5, INT_MAX, 20}, {5, 5, INT_MAX - 10, 10}},
    };
    for (const auto& [a, b, shared] : cases) {
        EXPECT_EQ(Intersection(a, b), shared);
        EXPECT_EQ(Intersection(b, a), shared);
    }
}

TEST(Geometry, SubtractsIfTheRestIsARectangle) {
    const C2DRectangle whole(10, 10, 20, 30);
    // Something is cut off only if the other rectangle spans the whole width or height and reaches
    // over an edge; otherwise the rest would be two pieces or an L. If everything is covered, the
    // top moves to 50 and the height becomes 40 - 50 = -10, not 0.
    const struct {
        const char* covered;
        C2DRectangle other, rest;
    } cases[] = {
        {"top", {5, 0, 30, 15}, {10, 15, 20, 25}},
        {"bottom", {10, 35, 20, 5}, {10, 10, 20, 25}},
        {"left", {0, 10, 12, 30}, {12, 10, 18, 30}},
        {"right", {25, 5, 50, 50}, {10, 10, 15, 30}},
        {"all", {0, 0, 50, 50}, {10, 50, 20, -10}},
        {"rows in the middle", {0, 15, 50, 5}, whole},
        {"columns in the middle", {15, 0, 5, 50}, whole},
        {"a corner", {0, 0, 15, 15}, whole},
        {"nothing above", {0, 0, 50, 10}, whole},
        {"nothing below", {0, 40, 50, 10}, whole},
    };
    for (const auto& [covered, other, rest] : cases) {
        C2DRectangle rectangle = whole;
        rectangle.Subtract(other);
        EXPECT_EQ(rectangle, rest) << covered;
    }
}

}  // namespace Orvel::Core
