#pragma once

#include "graphics/GdiSurface.h"

namespace Orvel::Graphics {

/// Returns the surface's context or, if there is no surface, null. Functions that create compatible
/// objects take null for the screen.
inline HDC GetContext(const IDrawSurface* surface) { return surface ? surface->GetDC() : nullptr; }

/// Draws on a bitmap that is selected into the context for as long as the surface lives.
class CMemorySurface : public CDrawSurface {
public:
    using CDrawSurface::CDrawSurface;
    ~CMemorySurface() override { SelectObject(GetDC(), previousBitmap_); }

    /// The destructor selects this bitmap into the context again.
    void SetPreviousBitmap(HGDIOBJ bitmap) { previousBitmap_ = bitmap; }

private:
    HGDIOBJ previousBitmap_ = nullptr;
};

}  // namespace Orvel::Graphics
