#pragma once

#include "core/Graphics.h"
#include "graphics/GdiBitmap.h"

#include <memory>

namespace Orvel::GUI {

class ILightWidget;

/// Draws a light widget with all its children.
class CLightWidgetGraphics : public virtual Graphics::I2DGraphics {
public:
    explicit CLightWidgetGraphics(ILightWidget& owner) : owner_(owner) {}

    Core::C2DSize GetSize() const override;
    Core::IEventProvider& GetSizeChangedEventProvider() override;
    void SetSize(const Core::C2DSize& size) override;
    Core::TIArgEventProvider<const Core::C2DRectangle&>& GetChangedEventProvider() override {
        return changed_;
    }
    bool IsTransparent() const override;
    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    /// Also true for points on hidden children.
    bool HitTest(const Core::C2DPoint& point) const override;

    /// Must be called when this part of the widget or of its children has changed.
    void Invalidate(const Core::C2DRectangle& rectangle);

    void SetBuffered(bool buffered);
    bool IsBuffered() const { return buffered_; }

private:
    void DrawContent(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion& area);
    /// Returns false if the widget is larger than any bitmap can be.
    bool UpdatePicture(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion& visible);

    ILightWidget& owner_;
    Core::TArgEventProvider<const Core::C2DRectangle&> changed_;
    bool buffered_ = false;
    /// A translucent or buffered widget is first drawn into this bitmap.
    std::unique_ptr<Graphics::CDIBBitmap> picture_;
    bool stale_ = true;
};

}  // namespace Orvel::GUI
