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

/// Something that can paint itself. Points and areas are relative to its top-left corner.
class I2DDrawer {
public:
    virtual ~I2DDrawer() = default;

    /// Paints everything if `area` is null.
    virtual void Draw(IDrawSurface& surface, const ISimple2DRegion* area) = 0;
    virtual bool HitTest(const Core::C2DPoint& point) const = 0;
};

/// A picture with a size. Its event reports the area that must be repainted.
class I2DGraphics : public virtual I2DDrawer, public virtual I2DSize {
public:
    virtual Core::TIArgEventProvider<const Core::C2DRectangle&>& GetChangedEventProvider() = 0;
    /// Whether the background shows through.
    virtual bool IsTransparent() const = 0;
};

}  // namespace Orvel::Graphics
