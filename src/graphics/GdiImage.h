#pragma once

#include "graphics/GdiHandle.h"
#include "graphics/Image.h"

namespace Orvel::Graphics {

/// A picture in a bitmap of the platform.
class CImage : public virtual IImage {
public:
    /// Takes ownership of the bitmap, which may be null.
    explicit CImage(HBITMAP bitmap) : handle_(bitmap) {}
    /// Shares ownership of the bitmap.
    explicit CImage(const CBitmapHandle& handle) : handle_(handle) {}

    HBITMAP GetHandle() const override { return handle_.Get(); }
    Core::C2DSize GetSize() const override { return GetBitmapSize(GetHandle()); }
    int GetBitsPerPixel() const override { return DescribeBitmap(GetHandle()).bmBitsPixel; }

protected:
    const CBitmapHandle handle_;
};

class CSharedImage : public CImage, public virtual ISharedImage {
public:
    using CImage::CImage;

    std::unique_ptr<ISharedImage> Clone() const override {
        return std::make_unique<CSharedImage>(handle_);
    }
    int GetReferenceCount() const override { return handle_.GetCount(); }
};

}  // namespace Orvel::Graphics
