#pragma once

#include "graphics/DrawSurface.h"

#include <memory>

namespace Orvel::Graphics {

struct CSurfaceDetacher {
    void operator()(IAdaptedDrawSurface* surface) const {
        surface->DetachDC();
        delete surface;
    }
};

/// Draws on a context that stays its owner's.
using CBorrowedSurface = std::unique_ptr<IAdaptedDrawSurface, CSurfaceDetacher>;

/// The surface that suits the context best; null for none.
CBorrowedSurface CreateDrawSurfaceForDC(HDC dc);

}  // namespace Orvel::Graphics
