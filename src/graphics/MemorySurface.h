#pragma once

#include "graphics/GdiSurface.h"

namespace Orvel::Graphics {

/// What to make new contexts like: the surface's own, or the screen's, which null stands for.
inline HDC GetContext(const IDrawSurface* surface) { return surface ? surface->GetDC() : nullptr; }

/// Draws on a bitmap that is selected into the context for as long as the surface lives.
class CMemorySurface : public CDrawSurface {
public:
    using CDrawSurface::CDrawSurface;
    ~CMemorySurface() override { SelectObject(GetDC(), previousBitmap_); }

    /// It is selected again at the end.
    void SetPreviousBitmap(HGDIOBJ bitmap) { previousBitmap_ = bitmap; }

private:
    HGDIOBJ previousBitmap_ = nullptr;
};

}  // namespace Orvel::Graphics
