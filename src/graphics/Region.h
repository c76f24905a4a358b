#pragma once

#include "core/Geometry.h"
#include "core/Ownership.h"
#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::Graphics {

/// The area that has to be painted: a set of rectangles.
class ISimple2DRegion {
public:
    virtual ~ISimple2DRegion() = default;

    virtual Core::C2DRectangle GetBoundingBox() const = 0;
    virtual bool IsEmpty() const = 0;
    virtual std::unique_ptr<ISimple2DRegion> Clone() const = 0;
    virtual void Intersect(const Core::C2DRectangle& rectangle) = 0;
    virtual void Offset(const Core::C2DPoint& delta) = 0;
    /// Returns the bounding box of the part inside the rectangle, without changing the region.
    virtual Core::C2DRectangle GetIntersectionBoundingBox(
        const Core::C2DRectangle& rectangle) const = 0;
};

/// A region of the platform.
class CSimple2DRegion : public virtual ISimple2DRegion {
public:
    explicit CSimple2DRegion(const Core::C2DRectangle& rectangle);
    CSimple2DRegion(HRGN region, Core::EOwnership ownership)
        : region_(region), ownership_(ownership) {}
    ~CSimple2DRegion() override;
    CSimple2DRegion(const CSimple2DRegion&) = delete;
    CSimple2DRegion& operator=(const CSimple2DRegion&) = delete;

    Core::C2DRectangle GetBoundingBox() const override;
    bool IsEmpty() const override;
    std::unique_ptr<ISimple2DRegion> Clone() const override;
    void Intersect(const Core::C2DRectangle& rectangle) override;
    void Offset(const Core::C2DPoint& delta) override;
    Core::C2DRectangle GetIntersectionBoundingBox(
        const Core::C2DRectangle& rectangle) const override;

private:
    const HRGN region_;
    const Core::EOwnership ownership_;
};

/// Returns the part of the region inside the rectangle, relative to the rectangle's top-left
/// corner.
std::unique_ptr<ISimple2DRegion> CutRegion(const ISimple2DRegion& region,
                                           const Core::C2DRectangle& rectangle);

/// Also true for a null region.
bool IsRegionEmpty(HRGN region);

}  // namespace Orvel::Graphics
