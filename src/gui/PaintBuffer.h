#pragma once

#include "graphics/GdiBitmap.h"
#include "graphics/GdiOffscreen.h"
#include "graphics/Region.h"
#include "gui/interfaces/Widget.h"

#include <functional>

namespace Orvel::GUI {

using CRegionHandle = Graphics::TGdiHandle<Platform::CGdiRegion>;

/// The picture through which a widget paints. Only what was invalidated is drawn again; what other
/// windows had covered is copied from the picture.
class CPaintBuffer {
public:
    /// Paints that region of the widget.
    using CDraw = std::function<void(Graphics::IDrawSurface&, const Graphics::ISimple2DRegion&)>;

    void SetMode(IWidget::EBufferingMode mode);
    void Invalidate(const Core::C2DRectangle& rectangle);
    /// Forgets the picture, so that all is drawn again.
    void Drop();

    /// Brings that region of the widget, which is of this size, to the screen.
    void Paint(Graphics::IDrawSurface& screen, HRGN region, const Core::C2DSize& size,
               const CDraw& draw);

private:
    std::unique_ptr<Graphics::IDrawSurface> CreateSurface(Graphics::IDrawSurface& screen,
                                                          const Core::C2DSize& size);

    IWidget::EBufferingMode mode_ = IWidget::kDirect;
    // At most one of them, depending on the mode.
    std::unique_ptr<Graphics::CDDBOffscreen> offscreen_;
    std::unique_ptr<Graphics::CDIBBitmap> bitmap_;
    CRegionHandle invalid_{CreateRectRgn(0, 0, 0, 0)};
};

}  // namespace Orvel::GUI
