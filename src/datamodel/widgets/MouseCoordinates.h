#pragma once

#include "core/system/AliveMark.h"
#include "datamodel/controls/ParamControl.h"
#include "graphics/GraphicsBase.h"
#include "gui/LightWidget.h"
#include "gui/MouseTarget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Sets two parameters to the position of the pointer while it is inside: x from the left, y from
/// the bottom.
class CMouseCoordinatesMouseControl : public GUI::CMouseTarget {
public:
    CMouseCoordinatesMouseControl(GUI::IMouseTarget* next, const Graphics::IConst2DSize& area,
                                  Controls::IParamControl& x, Controls::IParamControl& y)
        : CMouseTarget(next), area_(area), x_(x), y_(y) {}

    /// When the pointer enters, there is only this event, and no `OnMouseMove`.
    void OnMouseEnter(const GUI::IMouseEvent& event) override;
    void OnMouseMove(const GUI::IMouseEvent& event) override;

private:
    void Follow(const Core::C2DPoint& point);

    const Graphics::IConst2DSize& area_;
    Controls::IParamControl& x_;
    Controls::IParamControl& y_;
    System::CAliveMark alive_;
};

/// An invisible area that sets two parameters to the position of the pointer.
class CGUIParamMouseCoordinates : public GUI::CLightWidget {
public:
    CGUIParamMouseCoordinates(ICaptureParam& x, ICaptureParam& y) : x_(x), y_(y) {}

    Controls::CParamControl& GetXControl() { return x_; }
    Controls::CParamControl& GetYControl() { return y_; }
    Graphics::C2DEmptyGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }

private:
    Controls::CParamControl x_;
    Controls::CParamControl y_;
    Graphics::C2DEmptyGraphics graphics_;
    CMouseCoordinatesMouseControl mouse_{CLightWidget::GetMouseControl(), graphics_, x_, y_};
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
