#pragma once

#include "datamodel/widgets/ParamKnobControls.h"
#include "gui/LightWidget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Base class of widgets whose parameter is turned like a knob, with the mouse and the keyboard.
/// The widget gets the focus when the pointer enters it.
class CKnobWidget : public GUI::CLightWidget {
public:
    /// Sets how long a drag through the whole range is, in pixels.
    void SetPixelRange(int pixels) { param_.pixelRange = pixels; }
    /// If true, the knob follows horizontal drags instead of vertical ones.
    virtual void SetHorizontal(bool horizontal) { mouse_.SetHorizontal(horizontal); }

    Controls::CParamControl& GetControl() { return param_.control; }
    CPushableWidgetState& GetPushableState() { return state_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &keyboard_; }

protected:
    explicit CKnobWidget(ICaptureParam& param) : param_(param, 60.0) { SetAutoFocus(true); }

    CTurnedParam& GetTurnedParam() { return param_; }

private:
    CTurnedParam param_;
    CPushableWidgetState state_{*this};
    CFineEdit fineEdit_{*this, param_.control};
    CParamKnobMouseControl mouse_{CLightWidget::GetMouseControl(), param_, state_, fineEdit_};
    CParamKnobKeyboardControl keyboard_{CLightWidget::GetKeyboardControl(), param_, fineEdit_};
};

}  // namespace Orvel::DataModel::GUIWidgets
