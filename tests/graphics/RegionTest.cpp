/*
 * Checks that a region keeps its separate parts, answers box queries without changing itself, and
 * turns extreme rectangles into ones whose edges fit an int.
 */
#include "graphics/Region.h"
#include "platform/gdi/GdiObjects.h"

#include <climits>
#include <memory>

#include <gtest/gtest.h>

namespace Orvel::Graphics {

using Core::C2DRectangle;

TEST(Region, IsASetOfRectangles) {
    const auto parts = std::make_shared<Platform::CRegionObject>();
    // These are edges, while C2DRectangle takes a position and a size: the second part ends at 30
    // and is 10 wide.
    parts->rectangles = {{0, 0, 10, 10}, {20, 20, 30, 30}};
    CSimple2DRegion region(parts.get(), Core::kBorrowed);
    EXPECT_EQ(region.GetBoundingBox(), C2DRectangle(0, 0, 30, 30));

    // The second pass shows that a query leaves the region as it was.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(region.GetIntersectionBoundingBox({5, 5, 20, 20}), C2DRectangle(5, 5, 20, 20));
        EXPECT_EQ(region.GetIntersectionBoundingBox({5, 5, 10, 20}), C2DRectangle(5, 5, 5, 5));
        EXPECT_EQ(region.GetIntersectionBoundingBox({12, 0, 5, 30}), C2DRectangle());
    }

    const auto clone = region.Clone();
    clone->Offset({100, -1});
    EXPECT_EQ(clone->GetBoundingBox(), C2DRectangle(100, -1, 30, 30));
    EXPECT_EQ(region.GetBoundingBox(), C2DRectangle(0, 0, 30, 30));

    region.Intersect({8, 8, 100, 4});
    EXPECT_EQ(region.GetBoundingBox(), C2DRectangle(8, 8, 2, 2));
    // Right and bottom edges are exclusive, so a rectangle ending at 8 shares nothing with a part
    // starting at 8.
    region.Intersect({0, 0, 8, 8});
    EXPECT_TRUE(region.IsEmpty());
    EXPECT_FALSE(clone->IsEmpty());
}

TEST(Region, AcceptsAnyRectangle) {
    // 10 + INT_MAX would overflow, so that width shrinks by 10. INT_MIN + INT_MAX is -1 and needs
    // no change.
    const struct {
        C2DRectangle rectangle;
        C2DRectangle box;
    } cases[] = {
        {{3, 4, 0, 5}, {}},
        {{3, 4, 5, -1}, {}},
        {{10, 20, INT_MAX, 5}, {10, 20, INT_MAX - 10, 5}},
        {{INT_MIN, 0, INT_MAX, 5}, {INT_MIN, 0, INT_MAX, 5}},
    };
    for (const auto& [rectangle, box] : cases) {
        const CSimple2DRegion region(rectangle);
        EXPECT_EQ(region.GetBoundingBox(), box);
        EXPECT_EQ(region.IsEmpty(), box == C2DRectangle());
    }
    EXPECT_TRUE(IsRegionEmpty(nullptr));
}

}  // namespace Orvel::Graphics
