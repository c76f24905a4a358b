/*
 * Chooses a surface for the bitmap selected into a context. CreateSurfaceForBitmap makes a
 * context, selects the bitmap and passes the context to CreateSurfaceForDC, which reads the bitmap
 * back from it, so the selection must come first.
 */
#include "graphics/BitmapSurface.h"

#include "graphics/DIBSurface.h"
#include "graphics/Rectangle.h"

namespace Orvel::Graphics {

using Core::C2DPoint;
using Core::C2DRectangle;

std::vector<RECT> CBitmapSurface::GetClipParts() const {
    const TGdiHandle<Platform::CGdiRegion> clip(CreateRectRgn(0, 0, 0, 0));
    // GetClipRgn copies into an existing region, so an empty one is created for it.
    GetClipRgn(GetDC(), clip.Get());
    return GetRegionData(clip.Get());
}

void CBitmapSurface::Stretch(HBITMAP bitmap, const C2DRectangle& source,
                             const C2DRectangle& destination) {
    if (bitmap && bitmap_.GetBitsPerPixel() == 32) {
        const C2DRectangle picture(C2DPoint(), GetBitmapSize(bitmap));
        // The intersection is smaller exactly when part of the source lies outside the picture.
        // The transparent pixel covers the whole destination, so it must be drawn before the
        // picture.
        if (Intersection(source, picture) != source) {
            const CDIBBitmap transparent({1, 1}, 32);
            CMemorySurface::Stretch(transparent.GetHandle(), {0, 0, 1, 1}, destination);
        }
    }
    CMemorySurface::Stretch(bitmap, source, destination);
}

std::unique_ptr<CBitmapSurface> CreateSurfaceForDC(HDC dc) {
    const auto bitmap = static_cast<HBITMAP>(GetCurrentObject(dc, OBJ_BITMAP));
    const BITMAP description = DescribeBitmap(bitmap);
    if (!description.bmBits) return nullptr;
    auto surface =
        CreateForFormat<CBitmapSurface, TDIBSurface>(description.bmBitsPixel, bitmap, dc);
    // Depths without a direct format, such as 1 bit, still get a surface, but without direct
    // plotting.
    if (!surface) surface = std::make_unique<CBitmapSurface>(bitmap, dc);
    return surface;
}

std::unique_ptr<CBitmapSurface> CreateSurfaceForBitmap(const IBitmap& bitmap,
                                                       const IDrawSurface* compatibleWith) {
    const HDC dc = CreateCompatibleDC(GetContext(compatibleWith));
    const HGDIOBJ previous = SelectObject(dc, bitmap.GetHandle());
    std::unique_ptr<CBitmapSurface> surface = CreateSurfaceForDC(dc);
    if (surface) {
        surface->SetPreviousBitmap(previous);
    } else {
        // On failure the context still belongs to this function.
        SelectObject(dc, previous);
        DeleteDC(dc);
    }
    return surface;
}

}  // namespace Orvel::Graphics
