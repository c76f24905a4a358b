#pragma once

#include "datamodel/widgets/Gesture.h"
#include "datamodel/widgets/MouseCoordinates.h"

namespace Orvel::DataModel::GUIWidgets {

/// The frame around what is selected. All of the pad catches the mouse.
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

/// What is zoomed along an axis: the parameter whose view the pad covers, and the two that say
/// which part of it shows.
struct CZoomAxis {
    CZoomAxis(ICaptureParam& axisParam, ICaptureParam& zoomParam, ICaptureParam& offsetParam)
        : axis(axisParam), zoom(zoomParam), offset(offsetParam) {}

    Controls::CParamControl axis;
    Controls::CParamControl zoom;
    Controls::CParamControl offset;
    CGesture zoomGesture{zoom};
    CGesture offsetGesture{offset};
};

/// Zooms into the rectangle that is drawn with the left button; a click moves the view there. The
/// right button, or Alt and the left one, show everything again.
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
    /// From where the drag began, both ends included.
    void Select(const Core::C2DPoint& end);
    void ZoomTo(const Core::C2DPoint& end);

    CGUIXYZoomSelectorGraphics& graphics_;
    CZoomAxis& x_;
    CZoomAxis& y_;
    Core::C2DPoint start_;
    bool dragging_ = false;
    System::CAliveMark alive_;  // whoever hears of a change may destroy the pad
};

/// An area over a graph with which the user zooms.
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
