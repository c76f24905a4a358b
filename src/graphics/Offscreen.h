#pragma once

#include "core/Geometry.h"
#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::Graphics {

class IDrawSurface;

/// A buffer in the screen's format. It is painted on, then copied to the window.
class IOffscreen {
public:
    virtual ~IOffscreen() = default;

    virtual HBITMAP GetHandle() const = 0;
    virtual Core::C2DSize GetSize() const = 0;
    /// The surface must be destroyed before the offscreen. Returns null if there is no bitmap.
    virtual std::unique_ptr<IDrawSurface> CreateSurface(IDrawSurface* compatibleWith) const = 0;
};

}  // namespace Orvel::Graphics
