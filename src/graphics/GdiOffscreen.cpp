#include "graphics/GdiOffscreen.h"

namespace Orvel::Graphics {

IDrawSurface* COffscreen::CreateSurface(IDrawSurface* compatibleWith) const {
    if (!GetHandle()) return nullptr;
    return new COffscreenSurface(GetHandle(), GetContext(compatibleWith));
}

CDDBOffscreen::CDDBOffscreen(const Core::C2DSize& size, IDrawSurface* compatibleWith) {
    SetHandle(
        CreateCompatibleBitmap(GetContext(compatibleWith), size.GetWidth(), size.GetHeight()));
}

}  // namespace Orvel::Graphics
