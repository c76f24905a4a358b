#pragma once

#include "datamodel/widgets/ParamKnobControls.h"
#include "datamodel/widgets/ParamKnobGraphics.h"
#include "gui/LightWidget.h"

namespace Orvel::DataModel::GUIWidgets {

/// A knob that shows one frame of its pictures. It takes the focus under the mouse.
class CGUIImageParamKnob : public GUI::CLightWidget {
public:
    explicit CGUIImageParamKnob(ICaptureParam& param) : control_(param) {
        ConnectGraphicsEvents();
        SetAutoFocus(true);
        graphics_.SetImagesCount(2);
    }
    ~CGUIImageParamKnob() override { DisconnectGraphicsEvents(); }

    /// The way for the whole range, in pixels.
    void SetPixelRange(int pixels) {
        mouse_.SetPixelRange(pixels);
        keyboard_.SetPixelRange(pixels);
    }
    void SetHorizontalDrag(bool horizontal) { mouse_.SetHorizontal(horizontal); }

    Controls::CParamControl& GetControl() { return control_; }
    CPushableWidgetState& GetPushableState() { return state_; }
    CParamKnobGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &keyboard_; }

private:
    Controls::CParamControl control_;
    CPushableWidgetState state_{*this};
    CParamKnobGraphics graphics_{control_, state_};
    CGesture gesture_{control_};
    CFineEdit fineEdit_{*this, control_};
    CParamKnobMouseControl mouse_{CLightWidget::GetMouseControl(), control_, gesture_, state_,
                                  fineEdit_};
    CParamKnobKeyboardControl keyboard_{CLightWidget::GetKeyboardControl(), control_, gesture_,
                                        fineEdit_};
};

}  // namespace Orvel::DataModel::GUIWidgets
