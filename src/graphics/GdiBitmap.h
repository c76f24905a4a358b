#pragma once

#include "graphics/Bitmap.h"
#include "graphics/GdiHandle.h"

namespace Orvel::Graphics {

/// A bitmap of the platform.
class CBitmap : public virtual IBitmap {
public:
    /// Takes ownership of the bitmap, which may be null.
    explicit CBitmap(HBITMAP bitmap) : handle_(bitmap) {}
    /// Shares ownership of the bitmap.
    explicit CBitmap(const CBitmapHandle& handle) : handle_(handle) {}

    /// Replaces the current bitmap by another one, which may be null, and takes ownership of it.
    virtual void SetHandle(HBITMAP bitmap) { handle_ = CBitmapHandle(bitmap); }

    HBITMAP GetHandle() const override { return handle_.Get(); }
    Core::C2DSize GetSize() const override { return GetBitmapSize(GetHandle()); }
    int GetBitsPerPixel() const override { return DescribeBitmap(GetHandle()).bmBitsPixel; }
    void* GetBits() override { return DescribeBitmap(GetHandle()).bmBits; }
    const void* GetBits() const override { return DescribeBitmap(GetHandle()).bmBits; }
    std::unique_ptr<IDrawSurface> CreateSurface(IDrawSurface* compatibleWith) const override;
    /// Does nothing for bitmaps with 1 bit per pixel.
    void Clear() override;
    std::unique_ptr<ISharedImage> CreateImage() const override;
    std::unique_ptr<IRGBPixelAccess> CreatePixelAccess() const override;

protected:
    CBitmapHandle handle_;
};

class CSharedBitmap : public CBitmap, public virtual ISharedBitmap {
public:
    using CBitmap::CBitmap;

    std::unique_ptr<ISharedBitmap> Clone() const override {
        return std::make_unique<CSharedBitmap>(handle_);
    }
    int GetReferenceCount() const override { return handle_.GetCount(); }
};

/// A new bitmap with accessible pixels. Its handle is null if the size is empty.
class CDIBBitmap : public CSharedBitmap {
public:
    CDIBBitmap(const Core::C2DSize& size, int bitsPerPixel);

    /// A null bitmap does not change the depth.
    void SetHandle(HBITMAP bitmap) override;
    int GetBitsPerPixel() const override { return bitsPerPixel_; }

    /// If the size changes, all pixels become 0.
    void SetSize(const Core::C2DSize& size);

private:
    int bitsPerPixel_;
};

}  // namespace Orvel::Graphics
