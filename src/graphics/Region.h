#pragma once

#include "core/Geometry.h"

namespace Orvel::Graphics {

/// The area that has to be painted: a set of rectangles.
class ISimple2DRegion {
public:
    virtual ~ISimple2DRegion() = default;

    virtual Core::C2DRectangle GetBoundingBox() const = 0;
    virtual bool IsEmpty() const = 0;
    virtual ISimple2DRegion* Clone() const = 0;
    virtual void Intersect(const Core::C2DRectangle& rectangle) = 0;
    virtual void Offset(const Core::C2DPoint& delta) = 0;
    /// The box of what lies inside the rectangle; the region stays as it is.
    virtual Core::C2DRectangle GetIntersectionBoundingBox(
        const Core::C2DRectangle& rectangle) const = 0;
};

}  // namespace Orvel::Graphics
