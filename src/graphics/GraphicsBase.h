#pragma once

#include "core/Change.h"
#include "core/Graphics.h"
#include "graphics/Color.h"

#include <type_traits>

namespace Orvel::Graphics {

/// A base class for what widgets show. It has a size, and notifies listeners of changes.
class C2DGraphicsBase : public virtual I2DGraphics {
public:
    Core::C2DSize GetSize() const override { return size_; }
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged_; }
    /// Negative lengths count as 0. Notifies only the listeners to the size, and requests no
    /// repaint.
    void SetSize(const Core::C2DSize& size) override;
    Core::TIArgEventProvider<const Core::C2DRectangle&>& GetChangedEventProvider() override {
        return changed_;
    }
    /// Requests a repaint of the whole object.
    void Invalidate();

protected:
    /// For setters: stores the value, and requests a repaint if it is new.
    template <class T>
    void Set(T& setting, const std::type_identity_t<T>& value) {
        if (Core::Change(setting, value)) Invalidate();
    }
    void InvalidateRect(const Core::C2DRectangle& part) { changed_.Notify(part); }
    Core::C2DRectangle GetBounds() const { return {{0, 0}, size_}; }
    /// Returns the rectangle to paint: the bounding box of the area, or everything if the area is
    /// null.
    Core::C2DRectangle GetPaintRectangle(const ISimple2DRegion* area) const;

private:
    Core::C2DSize size_;
    Core::CEventProvider sizeChanged_;
    Core::TArgEventProvider<const Core::C2DRectangle&> changed_;
};

/// Draws nothing, but can react to the mouse.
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

/// The outline of a rectangle, which does not react to the mouse.
class C2DRectangleGraphics : public C2DGraphicsBase {
public:
    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return false; }
    bool IsTransparent() const override { return true; }

    void SetColor(const CColor& color) { Set(color_, color); }
    /// For the styles, see `IDrawSurface::SetPenStyle`.
    void SetPenStyle(int style) { Set(penStyle_, style); }

private:
    CColor color_{255, 255, 255};
    int penStyle_ = 0;
};

}  // namespace Orvel::Graphics
