#pragma once

#include "core/EventProvider.h"
#include "core/Geometry.h"

namespace Orvel::Graphics {

class IDrawSurface;
class ISimple2DRegion;

class IConst2DSize {
public:
    virtual ~IConst2DSize() = default;

    virtual Core::C2DSize GetSize() const = 0;
    virtual Core::IEventProvider& GetSizeChangedEventProvider() = 0;
};

class I2DSize : public virtual IConst2DSize {
public:
    virtual void SetSize(const Core::C2DSize& size) = 0;
};

/// Something that paints itself. Points and areas are in its own coordinates, from its top-left
/// corner.
class I2DDrawer {
public:
    virtual ~I2DDrawer() = default;

    /// A null area paints everything.
    virtual void Draw(IDrawSurface& surface, const ISimple2DRegion* area) = 0;
    virtual bool HitTest(const Core::C2DPoint& point) const = 0;
};

/// A picture with a size, which tells what must be painted again.
class I2DGraphics : public virtual I2DDrawer, public virtual I2DSize {
public:
    virtual Core::TIArgEventProvider<const Core::C2DRectangle&>& GetChangedEventProvider() = 0;
    /// Whether what lies behind shows through.
    virtual bool IsTransparent() const = 0;
};

}  // namespace Orvel::Graphics
