#pragma once

#include "datamodel/widgets/LinearMeterGraphics.h"
#include "datamodel/widgets/ParamKnobControls.h"
#include "gui/LightWidget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Beside the thumb a click brings it under the pointer; from there on it is dragged like a knob.
class CParamSliderMouseTarget : public CParamKnobMouseControl {
public:
    CParamSliderMouseTarget(GUI::IMouseTarget* next, Controls::IParamControl& control,
                            CGesture& gesture, CPushableWidgetState& state, CFineEdit& fineEdit,
                            const CLinearGraphics& graphics)
        : CParamKnobMouseControl(next, control, gesture, state, fineEdit),
          gesture_(gesture),
          graphics_(graphics) {}

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;

private:
    double GetClickedPosition(const Core::C2DPoint& point) const;

    CGesture& gesture_;
    const CLinearGraphics& graphics_;
};

/// A slider whose thumb goes as far as the pointer.
class CSkinLinearParamSlider : public GUI::CLightWidget {
public:
    explicit CSkinLinearParamSlider(ICaptureParam& param);
    ~CSkinLinearParamSlider() override { DisconnectGraphicsEvents(); }

    void SetHorizontal(bool horizontal);
    /// Until the track has another size.
    void SetPixelRange(int pixels);

    Controls::CParamControl& GetControl() { return control_; }
    CSkinParamLinearSliderGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &keyboard_; }

private:
    void OnTrackSizeChanged();

    Controls::CParamControl control_;
    CPushableWidgetState state_{*this};
    CSkinParamLinearSliderGraphics graphics_{control_, GetState()};
    CGesture gesture_{control_};
    CFineEdit fineEdit_{*this, control_};
    CParamSliderMouseTarget mouse_{
        CLightWidget::GetMouseControl(), control_, gesture_, state_, fineEdit_, graphics_};
    CParamKnobKeyboardControl keyboard_{CLightWidget::GetKeyboardControl(), control_, gesture_,
                                        fineEdit_};
    Core::TListener<CSkinLinearParamSlider> trackSizeChanged_;
};

}  // namespace Orvel::DataModel::GUIWidgets
