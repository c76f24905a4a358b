#pragma once

#include "core/Geometry.h"
#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::Graphics {

/// A read-only picture. The colours of 32-bit pixels are premultiplied.
class IImage {
public:
    virtual ~IImage() = default;

    virtual HBITMAP GetHandle() const = 0;
    virtual Core::C2DSize GetSize() const = 0;
    virtual int GetBitsPerPixel() const = 0;
};

/// Images and bitmaps can share one platform bitmap, which lives as long as the last of them.
class ISharedImage : public virtual IImage {
public:
    virtual std::unique_ptr<ISharedImage> Clone() const = 0;
    virtual int GetReferenceCount() const = 0;
};

}  // namespace Orvel::Graphics
