/*
 * Wraps a platform bitmap in a shared handle and creates surfaces, images and pixel access from
 * it. `CDIBBitmap` also stores its colour depth, so that `SetSize` can create the next bitmap with
 * the same depth, even after the handle was set to null.
 */
#include "graphics/GdiBitmap.h"

#include "graphics/BitmapPixelAccess.h"
#include "graphics/BitmapSurface.h"
#include "graphics/DIBPixels.h"
#include "graphics/GdiImage.h"

#include <cstring>

namespace Orvel::Graphics {

std::unique_ptr<IDrawSurface> CBitmap::CreateSurface(IDrawSurface* compatibleWith) const {
    return CreateSurfaceForBitmap(*this, compatibleWith);
}

void CBitmap::Clear() {
    const BITMAP bitmap = DescribeBitmap(GetHandle());
    if (!bitmap.bmBits || bitmap.bmBitsPixel < 8) return;
    std::memset(bitmap.bmBits, 0, std::size_t(bitmap.bmWidthBytes) * bitmap.bmHeight);
}

std::unique_ptr<ISharedImage> CBitmap::CreateImage() const {
    // The image shares the handle and copies no pixels, so later changes to these pixels show in
    // the image too.
    return std::make_unique<CSharedImage>(handle_);
}

std::unique_ptr<IRGBPixelAccess> CBitmap::CreatePixelAccess() const {
    if (!GetBits()) return nullptr;
    auto access = CreateForFormat<IRGBPixelAccess, TDIBPixelAccess>(GetBitsPerPixel(), GetHandle());
    if (!access) access = std::make_unique<CSysBitmapPixelAccess>(*this);
    return access;
}

CDIBBitmap::CDIBBitmap(const Core::C2DSize& size, int bitsPerPixel)
    : CSharedBitmap(CreateDIB(size, bitsPerPixel)), bitsPerPixel_(bitsPerPixel) {}

void CDIBBitmap::SetHandle(HBITMAP bitmap) {
    CSharedBitmap::SetHandle(bitmap);
    // Asks the new bitmap through the base class, because the override in this class would return
    // the old stored depth.
    if (bitmap) bitsPerPixel_ = CSharedBitmap::GetBitsPerPixel();
}

void CDIBBitmap::SetSize(const Core::C2DSize& size) {
    if (size != GetSize()) SetHandle(CreateDIB(size, bitsPerPixel_));
}

}  // namespace Orvel::Graphics
