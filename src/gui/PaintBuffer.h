#pragma once

#include "graphics/GdiBitmap.h"
#include "graphics/GdiOffscreen.h"
#include "graphics/Region.h"
#include "gui/interfaces/Widget.h"

#include <functional>

namespace Orvel::GUI {

using CRegionHandle = Graphics::TGdiHandle<Platform::CGdiRegion>;

/// Stores the painted picture of a widget. Only invalidated areas are drawn again. Areas that were
/// covered by other windows are copied from the stored picture.
class CPaintBuffer {
public:
    /// Draws this region of the widget.
    using CDraw = std::function<void(Graphics::IDrawSurface&, const Graphics::ISimple2DRegion&)>;

    void SetMode(IWidget::EBufferingMode mode);
    void Invalidate(const Core::C2DRectangle& rectangle);
    /// Deletes the picture, so that everything is drawn again.
    void Drop();

    /// Updates a region of the widget on the screen. `size` is the size of the whole widget.
    void Paint(Graphics::IDrawSurface& screen, HRGN region, const Core::C2DSize& size,
               const CDraw& draw);

private:
    std::unique_ptr<Graphics::IDrawSurface> CreateSurface(Graphics::IDrawSurface& screen,
                                                          const Core::C2DSize& size);

    IWidget::EBufferingMode mode_ = IWidget::kDirect;
    // At most one of these two pictures exists, depending on the mode.
    std::unique_ptr<Graphics::CDDBOffscreen> offscreen_;
    std::unique_ptr<Graphics::CDIBBitmap> bitmap_;
    CRegionHandle invalid_{CreateRectRgn(0, 0, 0, 0)};
};

}  // namespace Orvel::GUI
