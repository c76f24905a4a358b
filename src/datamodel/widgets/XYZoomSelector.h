#pragma once

#include "datamodel/widgets/Gesture.h"
#include "datamodel/widgets/MouseCoordinates.h"

namespace Orvel::DataModel::GUIWidgets {

/// Draws the frame around the selection. The whole pad reacts to the mouse.
class CGUIXYZoomSelectorGraphics : public Graphics::C2DGraphicsBase {
public:
    void SetColor(const Graphics::CColor& color) {
        if (Core::Change(color_, color)) InvalidateRect(selection_);
    }
    void SetSelection(const Core::C2DRectangle& selection);
    const Core::C2DRectangle& GetSelection() const { return selection_; }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return true; }
    bool IsTransparent() const override { return true; }

private:
    Graphics::CColor color_{255, 255, 255};
    Core::C2DRectangle selection_;
};

/// One axis of a zoomed graph: the parameter that the pad shows, and the two parameters that define
/// its visible part.
struct CZoomAxis {
    CZoomAxis(ICaptureParam& axisParam, ICaptureParam& zoomParam, ICaptureParam& offsetParam)
        : axis(axisParam), zoom(zoomParam), offset(offsetParam) {}

    Controls::CParamControl axis;
    Controls::CParamControl zoom;
    Controls::CParamControl offset;
    CGesture zoomGesture{zoom};
    CGesture offsetGesture{offset};
};

/// Zooms into the rectangle that the user draws with the left button. A click only centres the view
/// there. The right button, or Alt and the left one, show everything again.
class CGUIXYZoomSelectorMouseControl : public CMouseCoordinatesMouseControl {
public:
    CGUIXYZoomSelectorMouseControl(GUI::IMouseTarget* next, CGUIXYZoomSelectorGraphics& graphics,
                                   CZoomAxis& x, CZoomAxis& y)
        : CMouseCoordinatesMouseControl(next, graphics, x.axis, y.axis),
          graphics_(graphics),
          x_(x),
          y_(y) {}

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;
    void OnLeftButtonUp(const GUI::IMouseEvent& event) override;
    void OnRightButtonDown(const GUI::IMouseEvent& event) override;
    void OnRightButtonUp(const GUI::IMouseEvent& event) override;
    void OnMouseDrag(const GUI::IMouseEvent& event) override;

private:
    template <class TAction>
    void ForEachGesture(TAction action) {
        alive_.WhileAlive([&] { action(x_.zoomGesture); }, [&] { action(y_.zoomGesture); },
                          [&] { action(x_.offsetGesture); }, [&] { action(y_.offsetGesture); });
    }
    void Hold(CGesture::EHolder holder) {
        ForEachGesture([=](CGesture& gesture) { gesture.Hold(holder); });
    }
    void Release(CGesture::EHolder holder) {
        ForEachGesture([=](CGesture& gesture) { gesture.Release(holder); });
    }
    void Reset();
    /// Selects the area from the start of the drag to `end`, including both points.
    void Select(const Core::C2DPoint& end);
    void ZoomTo(const Core::C2DPoint& end);

    CGUIXYZoomSelectorGraphics& graphics_;
    CZoomAxis& x_;
    CZoomAxis& y_;
    Core::C2DPoint start_;
    bool dragging_ = false;
    System::CAliveMark alive_;  // a listener may destroy the pad
};

/// An area over a graph in which the user selects the part to zoom into.
class CGUIXYZoomSelector : public GUI::CLightWidget {
public:
    CGUIXYZoomSelector(ICaptureParam& x, ICaptureParam& y, ICaptureParam& xZoom,
                       ICaptureParam& yZoom, ICaptureParam& xOffset, ICaptureParam& yOffset)
        : x_(x, xZoom, xOffset), y_(y, yZoom, yOffset) {}

    CZoomAxis& GetXAxis() { return x_; }
    CZoomAxis& GetYAxis() { return y_; }
    CGUIXYZoomSelectorGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }

private:
    CZoomAxis x_;
    CZoomAxis y_;
    CGUIXYZoomSelectorGraphics graphics_;
    CGUIXYZoomSelectorMouseControl mouse_{CLightWidget::GetMouseControl(), graphics_, x_, y_};
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
