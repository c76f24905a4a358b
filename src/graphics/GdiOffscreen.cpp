/*
 * Creates bitmaps that match a surface's context, and memory surfaces that draw into such a
 * bitmap; without a bitmap, `CreateSurface` returns null.
 */
#include "graphics/GdiOffscreen.h"

namespace Orvel::Graphics {

std::unique_ptr<IDrawSurface> COffscreen::CreateSurface(IDrawSurface* compatibleWith) const {
    if (!GetHandle()) return nullptr;
    return std::make_unique<COffscreenSurface>(GetHandle(), GetContext(compatibleWith));
}

CDDBOffscreen::CDDBOffscreen(const Core::C2DSize& size, IDrawSurface* compatibleWith) {
    SetHandle(
        CreateCompatibleBitmap(GetContext(compatibleWith), size.GetWidth(), size.GetHeight()));
}

}  // namespace Orvel::Graphics
