#pragma once

#include "datamodel/widgets/ScratchPad.h"
#include "datamodel/widgets/WidgetState.h"
#include "graphics/GraphicsBase.h"
#include "graphics/ImageCatalog.h"

namespace Orvel::DataModel::GUIWidgets {

/// A thumb that stands where two parameters do: x from the left, y from the bottom. Only the thumb
/// catches the mouse.
class CImageJoystickGraphics : public Graphics::C2DGraphicsBase {
public:
    CImageJoystickGraphics(CPushableWidgetState& state, Controls::IParamViewer& x,
                           Controls::IParamViewer& y);

    /// The thumb of each state. Whoever fills it calls `Invalidate`.
    Graphics::CImageCatalog& GetCatalog() { return images_; }
    /// The size of the normal thumb, which counts for all.
    Core::C2DSize GetThumbSize() const { return images_.GetImageSize(PushableWidget::kNormal); }
    // Pixels at each side that the middle of the thumb does not enter.
    void SetHMargin(int margin) { SetMargin(0, margin); }
    int GetHMargin() const { return margins_[0]; }
    void SetVMargin(int margin) { SetMargin(1, margin); }
    int GetVMargin() const { return margins_[1]; }
    Core::IEventProvider& GetMarginsChangedEventProvider() { return marginsChanged_; }

    /// The pixels that the thumb can go along the axis. Margins wider than the widget turn it
    /// round.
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
    Core::C2DPoint thumb_;  // where it was last placed
    Core::CEventProvider marginsChanged_;
    Core::TListener<CImageJoystickGraphics> xMoved_;
    Core::TListener<CImageJoystickGraphics> yMoved_;
    Core::TListener<CImageJoystickGraphics> resized_;
    Core::TListener<CImageJoystickGraphics> stateChanged_;
};

/// A joystick whose thumb follows the pointer pixel for pixel.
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
