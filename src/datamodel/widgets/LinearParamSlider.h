#pragma once

#include "datamodel/widgets/KnobWidget.h"
#include "datamodel/widgets/LinearMeterGraphics.h"

namespace Orvel::DataModel::GUIWidgets {

/// A click beside the thumb moves the thumb to the pointer. From there, the user can drag it like a
/// knob.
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

/// A slider whose thumb moves as far as the pointer. So its pixel range follows the size of the
/// track.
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
