/*
 * Prefers a surface with access to the bitmap and otherwise falls back to a plain one.
 */
#include "graphics/BorrowedSurface.h"

#include "graphics/BitmapSurface.h"

namespace Orvel::Graphics {

CBorrowedSurface CreateDrawSurfaceForDC(HDC dc) {
    if (!dc) return nullptr;
    if (auto surface = CreateSurfaceForDC(dc)) return CBorrowedSurface(surface.release());
    return CBorrowedSurface(new CDrawSurface(dc));
}

}  // namespace Orvel::Graphics
