#pragma once

#include "graphics/GdiBitmap.h"
#include "graphics/MemorySurface.h"

#include <vector>

namespace Orvel::Graphics {

/// Shows somebody else's bitmap.
class CBitmapAdapter : public CBitmap {
public:
    explicit CBitmapAdapter(HBITMAP bitmap) : CBitmap(bitmap) {}
    ~CBitmapAdapter() override { Detach(); }

    void SetHandle(HBITMAP bitmap) override {
        Detach();
        CBitmap::SetHandle(bitmap);
    }

    /// Forgets the bitmap, so that nobody deletes it.
    HBITMAP Detach() { return handle_.Detach(); }
};

/// Draws on a bitmap that the caller has selected into the context, and shows it.
class CBitmapSurface : public CMemorySurface {
public:
    CBitmapSurface(HBITMAP bitmap, HDC dc) : CMemorySurface(dc), bitmap_(bitmap) {}

    const IBitmap* GetBitmap() const override { return &bitmap_; }
    IBitmap* GetBitmap() override { return &bitmap_; }

protected:
    /// The rectangles of the clip, in pixels of the bitmap.
    std::vector<RECT> GetClipParts() const;

    /// On 32 bits, a destination as large as the bitmap stands for the whole bitmap wherever it
    /// lies, and what the source does not reach turns transparent.
    void Stretch(HBITMAP bitmap, const Core::C2DRectangle& source,
                 const Core::C2DRectangle& destination) override;

private:
    CBitmapAdapter bitmap_;
};

/// The surface that suits the bitmap in the context best, and owns the context. Null when the
/// bitmap has no pixels to reach; then the context stays the caller's.
std::unique_ptr<CBitmapSurface> CreateSurfaceForDC(HDC dc);

/// On a context like the given surface's, or the screen's.
std::unique_ptr<CBitmapSurface> CreateSurfaceForBitmap(
    const IBitmap& bitmap, const IDrawSurface* compatibleWith = nullptr);

}  // namespace Orvel::Graphics
