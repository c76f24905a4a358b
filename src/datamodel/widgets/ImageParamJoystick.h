#pragma once

#include "datamodel/widgets/ScratchPad.h"
#include "datamodel/widgets/WidgetState.h"
#include "graphics/GraphicsBase.h"
#include "graphics/ImageCatalog.h"

namespace Orvel::DataModel::GUIWidgets {

/// A thumb whose place shows two parameters: x from the left, y from the bottom. Only the thumb
/// reacts to the mouse.
class CImageJoystickGraphics : public Graphics::C2DGraphicsBase {
public:
    CImageJoystickGraphics(CPushableWidgetState& state, Controls::IParamViewer& x,
                           Controls::IParamViewer& y);

    /// The pictures of the thumb, one for each state. Call `Invalidate` after changing them.
    Graphics::CImageCatalog& GetCatalog() { return images_; }
    /// The size of the thumb in its normal state, which is used for all states.
    Core::C2DSize GetThumbSize() const { return images_.GetImageSize(PushableWidget::kNormal); }
    // The width of the margin at each side, in pixels. The middle of the thumb stays outside the
    // margins.
    void SetHMargin(int margin) { SetMargin(0, margin); }
    int GetHMargin() const { return margins_[0]; }
    void SetVMargin(int margin) { SetMargin(1, margin); }
    int GetVMargin() const { return margins_[1]; }
    Core::IEventProvider& GetMarginsChangedEventProvider() { return marginsChanged_; }

    /// The distance in pixels that the thumb can move along the axis. It is negative if the margins
    /// are wider than the widget, and the thumb then moves the other way.
    long long GetWay(int axis) const { return GetSize()[axis] - 2LL * margins_[axis]; }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override { return true; }

private:
    void SetMargin(int axis, int margin);
    Core::C2DPoint GetThumbPosition() const;
    void MoveThumb();

    CPushableWidgetState& state_;
    Controls::IParamViewer& x_;
    Controls::IParamViewer& y_;
    Graphics::CImageCatalog images_{PushableWidget::kStatesCount};
    Core::C2DVector margins_;
    Core::C2DPoint thumb_;  // its last position
    Core::CEventProvider marginsChanged_;
    Core::TListener<CImageJoystickGraphics> xMoved_;
    Core::TListener<CImageJoystickGraphics> yMoved_;
    Core::TListener<CImageJoystickGraphics> resized_;
    Core::TListener<CImageJoystickGraphics> stateChanged_;
};

/// A joystick whose thumb moves as far as the pointer.
class CGUIImageParamJoystick : public CPadWidget {
public:
    CGUIImageParamJoystick(ICaptureParam& x, ICaptureParam& y, ICaptureParam& z);

    CPushableWidgetState& GetPushableState() { return state_; }
    CImageJoystickGraphics* GetGraphics() override { return &graphics_; }

private:
    void UpdateRanges();

    CPushableWidgetState state_{*this};
    CImageJoystickGraphics graphics_{state_, GetAxes().x.control, GetAxes().y.control};
    Core::TListener<CGUIImageParamJoystick> resized_;
    Core::TListener<CGUIImageParamJoystick> marginsChanged_;
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
