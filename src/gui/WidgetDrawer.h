#pragma once

#include "core/Listener.h"
#include "graphics/GdiBitmap.h"
#include "graphics/Region.h"
#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

/// Paints any native widget, even a control of the system, but not its children.
class CWidgetDrawer : public virtual Graphics::I2DDrawer {
public:
    explicit CWidgetDrawer(IWidget& owner) : owner_(owner) {}

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;

private:
    void OnOpacityChanged();

    IWidget& owner_;
    /// A translucent widget is first painted into this bitmap.
    std::unique_ptr<Graphics::CDIBBitmap> picture_;
    Core::TListener<CWidgetDrawer> opacityChanged_{owner_.GetOpacityChangedEventProvider(), this,
                                                   &CWidgetDrawer::OnOpacityChanged};
};

/// Paints a widget. If it is transparent, first paints what is visible through it: its parent and
/// the siblings below. `region` is in the coordinates of the widget.
void DrawWidgetTree(IWidget& widget, Graphics::IDrawSurface& surface,
                    const Graphics::ISimple2DRegion& region);

}  // namespace Orvel::GUI
