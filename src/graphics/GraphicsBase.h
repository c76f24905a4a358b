#pragma once

#include "core/Change.h"
#include "core/Graphics.h"
#include "graphics/Color.h"

#include <type_traits>

namespace Orvel::Graphics {

/// What everything that a widget shows has: a size, and the news of its changes.
class C2DGraphicsBase : public virtual I2DGraphics {
public:
    Core::C2DSize GetSize() const override { return size_; }
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged_; }
    /// Below 0 counts as 0. Tells the listeners to the size only.
    void SetSize(const Core::C2DSize& size) override;
    Core::TIArgEventProvider<const Core::C2DRectangle&>& GetChangedEventProvider() override {
        return changed_;
    }
    /// Asks for all of it to be drawn again.
    void Invalidate();

protected:
    /// For setters of what is drawn.
    template <class T>
    void Set(T& setting, const std::type_identity_t<T>& value) {
        if (Core::Change(setting, value)) Invalidate();
    }
    void InvalidateRect(const Core::C2DRectangle& part) { changed_.Notify(part); }
    Core::C2DRectangle GetBounds() const { return {{0, 0}, size_}; }
    /// What has to be painted: the box of the area, or all when there is none.
    Core::C2DRectangle GetPaintRectangle(const ISimple2DRegion* area) const;

private:
    Core::C2DSize size_;
    Core::CEventProvider sizeChanged_;
    Core::TArgEventProvider<const Core::C2DRectangle&> changed_;
};

/// Shows nothing and may still catch the mouse.
class C2DEmptyGraphics : public C2DGraphicsBase {
public:
    explicit C2DEmptyGraphics(bool transparent = true, bool catchesMouse = true)
        : transparent_(transparent), catchesMouse_(catchesMouse) {}

    void Draw(IDrawSurface& /*surface*/, const ISimple2DRegion* /*area*/) override {}
    bool HitTest(const Core::C2DPoint& point) const override {
        return catchesMouse_ && point.IsInside(GetBounds());
    }
    bool IsTransparent() const override { return transparent_; }

private:
    const bool transparent_;
    const bool catchesMouse_;
};

/// The frame of a rectangle, through which the mouse goes.
class C2DRectangleGraphics : public C2DGraphicsBase {
public:
    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return false; }
    bool IsTransparent() const override { return true; }

    void SetColor(const CColor& color) { Set(color_, color); }
    /// The styles of the surface.
    void SetPenStyle(int style) { Set(penStyle_, style); }

private:
    CColor color_{255, 255, 255};
    int penStyle_ = 0;
};

}  // namespace Orvel::Graphics
