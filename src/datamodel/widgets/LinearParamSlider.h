#pragma once

#include "datamodel/widgets/KnobWidget.h"
#include "datamodel/widgets/LinearMeterGraphics.h"

namespace Orvel::DataModel::GUIWidgets {

/// Beside the thumb a click brings it under the pointer; from there on it is dragged like a knob.
class CParamSliderMouseTarget : public GUI::CMouseTarget {
public:
    CParamSliderMouseTarget(GUI::IMouseTarget* knob, CTurnedParam& param,
                            const CLinearGraphics& graphics)
        : CMouseTarget(knob), param_(param), graphics_(graphics) {}

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;

private:
    double GetClickedPosition(const Core::C2DPoint& point) const;

    CTurnedParam& param_;
    const CLinearGraphics& graphics_;
    System::CAliveMark alive_;
};

/// A slider whose thumb goes as far as the pointer. A new size of the track gives it another pixel
/// range.
class CSkinLinearParamSlider : public CKnobWidget {
public:
    explicit CSkinLinearParamSlider(ICaptureParam& param);

    void SetHorizontal(bool horizontal) override;

    CSkinParamLinearSliderGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }

private:
    void OnTrackSizeChanged();

    CSkinParamLinearSliderGraphics graphics_{GetControl(), GetState()};
    CParamSliderMouseTarget mouse_{CKnobWidget::GetMouseControl(), GetTurnedParam(), graphics_};
    Core::TListener<CSkinLinearParamSlider> trackSizeChanged_;
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
