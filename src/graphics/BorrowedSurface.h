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

/// Draws on a device context without owning it.
using CBorrowedSurface = std::unique_ptr<IAdaptedDrawSurface, CSurfaceDetacher>;

/// Creates the best kind of surface for the context. Returns null if the context is null.
CBorrowedSurface CreateDrawSurfaceForDC(HDC dc);

}  // namespace Orvel::Graphics
