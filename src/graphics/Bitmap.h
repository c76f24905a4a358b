#pragma once

#include "core/Geometry.h"
#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::Graphics {

class IDrawSurface;
class IRGBPixelAccess;
class ISharedImage;

/// A picture that can be drawn on. Its surfaces and pixel accessors must be destroyed before it.
class IBitmap {
public:
    virtual ~IBitmap() = default;

    virtual HBITMAP GetHandle() const = 0;
    virtual Core::C2DSize GetSize() const = 0;
    virtual int GetBitsPerPixel() const = 0;
    /// Returns null if the pixels cannot be accessed.
    virtual void* GetBits() = 0;
    virtual const void* GetBits() const = 0;
    /// Creates a surface that is compatible with the given one or, if that is null, with the
    /// screen. Returns null on failure.
    virtual std::unique_ptr<IDrawSurface> CreateSurface(IDrawSurface* compatibleWith) const = 0;
    /// Sets all pixels to 0.
    virtual void Clear() = 0;
    virtual std::unique_ptr<ISharedImage> CreateImage() const = 0;
    /// Returns null if the pixels cannot be accessed.
    virtual std::unique_ptr<IRGBPixelAccess> CreatePixelAccess() const = 0;
};

class ISharedBitmap : public virtual IBitmap {
public:
    virtual std::unique_ptr<ISharedBitmap> Clone() const = 0;
    virtual int GetReferenceCount() const = 0;
};

}  // namespace Orvel::Graphics
