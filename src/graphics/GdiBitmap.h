#pragma once

#include "graphics/Bitmap.h"
#include "graphics/GdiHandle.h"

namespace Orvel::Graphics {

/// A bitmap of the platform.
class CBitmap : public virtual IBitmap {
public:
    /// Takes the bitmap, which may be null.
    explicit CBitmap(HBITMAP bitmap) : handle_(bitmap) {}
    /// Shares the bitmap.
    explicit CBitmap(const CBitmapHandle& handle) : handle_(handle) {}

    /// Lets the bitmap go and takes this one, which may be null.
    virtual void SetHandle(HBITMAP bitmap) { handle_ = CBitmapHandle(bitmap); }

    HBITMAP GetHandle() const override { return handle_.Get(); }
    Core::C2DSize GetSize() const override { return GetBitmapSize(GetHandle()); }
    int GetBitsPerPixel() const override { return DescribeBitmap(GetHandle()).bmBitsPixel; }
    void* GetBits() override { return DescribeBitmap(GetHandle()).bmBits; }
    const void* GetBits() const override { return DescribeBitmap(GetHandle()).bmBits; }
    std::unique_ptr<IDrawSurface> CreateSurface(IDrawSurface* compatibleWith) const override;
    /// Bitmaps of 1 bit stay as they are.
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

/// A bitmap with pixels of its own, or none when it is empty.
class CDIBBitmap : public CSharedBitmap {
public:
    CDIBBitmap(const Core::C2DSize& size, int bitsPerPixel);

    /// An empty bitmap keeps the depth of the one before.
    void SetHandle(HBITMAP bitmap) override;
    int GetBitsPerPixel() const override { return bitsPerPixel_; }

    /// Another size makes all pixels 0.
    void SetSize(const Core::C2DSize& size);

private:
    int bitsPerPixel_;
};

}  // namespace Orvel::Graphics
