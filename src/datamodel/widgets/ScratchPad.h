#pragma once

#include "core/Numbers.h"
#include "datamodel/widgets/ScratchPadControls.h"
#include "graphics/GraphicsBase.h"
#include "gui/LightWidget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Base class of widgets that change three parameters with the mouse and the keyboard. The widget
/// gets the focus when the pointer enters it.
class CPadWidget : public GUI::CLightWidget {
public:
    // These set how long a drag through the whole range is, in pixels.
    void SetXPixelRange(int pixels) { axes_.x.pixelRange = pixels; }
    void SetYPixelRange(int pixels) { axes_.y.pixelRange = pixels; }
    void SetZPixelRange(int pixels) { axes_.z.pixelRange = pixels; }
    int GetXPixelRange() const { return Core::LimitToInt(axes_.x.pixelRange); }
    int GetYPixelRange() const { return Core::LimitToInt(axes_.y.pixelRange); }
    int GetZPixelRange() const { return Core::LimitToInt(axes_.z.pixelRange); }

    /// After this call, neither a double click nor a key opens the dialog for z.
    void DisableFineEdit() { fineEdit_.Disable(); }

    CPadAxes& GetAxes() { return axes_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &keyboard_; }

protected:
    CPadWidget(ICaptureParam& x, ICaptureParam& y, ICaptureParam& z) : axes_(x, y, z) {
        SetAutoFocus(true);
    }

private:
    CPadAxes axes_;
    CFineEdit fineEdit_{*this, axes_.z.control};
    CScratchPadMouseControl mouse_{CLightWidget::GetMouseControl(), axes_, fineEdit_};
    CScratchPadKeyboardControl keyboard_{CLightWidget::GetKeyboardControl(), axes_, fineEdit_};
};

/// An invisible pad.
class CParamScratchPad : public CPadWidget {
public:
    CParamScratchPad(ICaptureParam& x, ICaptureParam& y, ICaptureParam& z) : CPadWidget(x, y, z) {}

    Graphics::C2DEmptyGraphics* GetGraphics() override { return &graphics_; }

private:
    Graphics::C2DEmptyGraphics graphics_;
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
