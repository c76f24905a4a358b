#include "graphics/Region.h"

#include "graphics/Rectangle.h"

namespace Orvel::Graphics {

namespace {

HRGN CreateRegion(const Core::C2DRectangle& rectangle) {
    const RECT rect = ToRect(rectangle);
    return CreateRectRgn(rect.left, rect.top, rect.right, rect.bottom);
}

}  // namespace

CSimple2DRegion::CSimple2DRegion(const Core::C2DRectangle& rectangle)
    : CSimple2DRegion(CreateRegion(rectangle), Core::kOwned) {}

CSimple2DRegion::~CSimple2DRegion() {
    if (ownership_ == Core::kOwned) DeleteObject(region_);
}

Core::C2DRectangle CSimple2DRegion::GetBoundingBox() const {
    RECT box{};
    GetRgnBox(region_, &box);
    return FromRect(box);
}

bool CSimple2DRegion::IsEmpty() const { return IsRegionEmpty(region_); }

std::unique_ptr<ISimple2DRegion> CSimple2DRegion::Clone() const {
    auto clone = std::make_unique<CSimple2DRegion>(Core::C2DRectangle());
    CombineRgn(clone->region_, region_, nullptr, RGN_COPY);
    return clone;
}

void CSimple2DRegion::Intersect(const Core::C2DRectangle& rectangle) {
    const CSimple2DRegion limit(rectangle);
    CombineRgn(region_, limit.region_, region_, RGN_AND);
}

void CSimple2DRegion::Offset(const Core::C2DPoint& delta) {
    OffsetRgn(region_, delta.GetX(), delta.GetY());
}

Core::C2DRectangle CSimple2DRegion::GetIntersectionBoundingBox(
    const Core::C2DRectangle& rectangle) const {
    const CSimple2DRegion shared(rectangle);
    CombineRgn(shared.region_, shared.region_, region_, RGN_AND);
    return shared.GetBoundingBox();
}

std::unique_ptr<ISimple2DRegion> CutRegion(const ISimple2DRegion& region,
                                           const Core::C2DRectangle& rectangle) {
    auto part = region.Clone();
    part->Intersect(rectangle);
    part->Offset(Core::C2DPoint() - rectangle.GetPosition());
    return part;
}

bool IsRegionEmpty(HRGN region) {
    RECT box;
    return !GetRgnBox(region, &box) || box.left == box.right || box.top == box.bottom;
}

}  // namespace Orvel::Graphics
