#pragma once

#include "graphics/GdiBitmap.h"
#include "graphics/MemorySurface.h"

#include <vector>

namespace Orvel::Graphics {

/// Wraps a bitmap without owning it.
class CBitmapAdapter : public CBitmap {
public:
    explicit CBitmapAdapter(HBITMAP bitmap) : CBitmap(bitmap) {}
    ~CBitmapAdapter() override { Detach(); }

    void SetHandle(HBITMAP bitmap) override {
        Detach();
        CBitmap::SetHandle(bitmap);
    }

    /// Gives up the bitmap without deleting it.
    HBITMAP Detach() { return handle_.Detach(); }
};

/// Draws on a bitmap that the caller has selected into the context, and provides access to that
/// bitmap.
class CBitmapSurface : public CMemorySurface {
public:
    CBitmapSurface(HBITMAP bitmap, HDC dc) : CMemorySurface(dc), bitmap_(bitmap) {}

    const IBitmap* GetBitmap() const override { return &bitmap_; }
    IBitmap* GetBitmap() override { return &bitmap_; }

protected:
    /// Returns the rectangles of the clip region, in pixels of the bitmap.
    std::vector<RECT> GetClipParts() const;

    /// If this surface's bitmap has 32 bits per pixel and `source` extends beyond `bitmap`, the
    /// rest of the destination becomes transparent.
    void Stretch(HBITMAP bitmap, const Core::C2DRectangle& source,
                 const Core::C2DRectangle& destination) override;

private:
    CBitmapAdapter bitmap_;
};

/// Creates the best kind of surface for the bitmap in the context. The surface then owns the
/// context. Returns null if the bitmap's pixels cannot be accessed; the caller then keeps the
/// context.
std::unique_ptr<CBitmapSurface> CreateSurfaceForDC(HDC dc);

/// Creates a surface with its own context, which is compatible with the given surface or, if that
/// is null, with the screen. Returns null if the bitmap's pixels cannot be accessed.
std::unique_ptr<CBitmapSurface> CreateSurfaceForBitmap(
    const IBitmap& bitmap, const IDrawSurface* compatibleWith = nullptr);

}  // namespace Orvel::Graphics
