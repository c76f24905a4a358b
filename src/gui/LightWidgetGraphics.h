#pragma once

#include "core/Graphics.h"
#include "graphics/GdiBitmap.h"

#include <memory>

namespace Orvel::GUI {

class ILightWidget;

/// A light widget with all its children as one picture.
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
    /// Hidden children count.
    bool HitTest(const Core::C2DPoint& point) const override;

    /// The rectangle of the widget or of what lies in it has changed.
    void Invalidate(const Core::C2DRectangle& rectangle);

    void SetBuffered(bool buffered);
    bool IsBuffered() const { return buffered_; }

private:
    void DrawContent(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion& area);
    /// False when no picture can be as large as the widget.
    bool UpdatePicture(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion& visible);

    ILightWidget& owner_;
    Core::TArgEventProvider<const Core::C2DRectangle&> changed_;
    bool buffered_ = false;
    /// What a translucent or buffered widget is drawn on first.
    std::unique_ptr<Graphics::CDIBBitmap> picture_;
    bool stale_ = true;
};

}  // namespace Orvel::GUI
