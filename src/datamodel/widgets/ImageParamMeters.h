#pragma once

#include "datamodel/widgets/LinearMeterGraphics.h"
#include "datamodel/widgets/ParamKnobGraphics.h"
#include "gui/LightWidget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Shows a parameter, and ignores the mouse.
template <class TGraphics>
class TImageParamMeter : public GUI::CLightWidget {
public:
    explicit TImageParamMeter(IConstCaptureParam& param) : viewer_(param) {
        SetMouseSensitive(false);
    }

    Controls::CParamViewer& GetViewer() { return viewer_; }
    TGraphics* GetGraphics() override { return &graphics_; }

private:
    auto& GetImageState() {
        if constexpr (std::is_base_of_v<CLinearGraphics, TGraphics>) {
            return GetState();
        } else {
            return state_;
        }
    }

    Controls::CParamViewer viewer_;
    CInactiveWidgetState state_{*this};
    TGraphics graphics_{viewer_, GetImageState()};
    CGraphicsLink graphicsLink_{*this};
};

using CGUIImageParamMeterGraphics = TParamFramesGraphics<InactiveWidget>;
/// Shows one frame of a picture, like a knob.
using CGUIImageParamMeter = TImageParamMeter<CGUIImageParamMeterGraphics>;
/// A bar with a thumb.
using CGUIImageParamLinearMeter = TImageParamMeter<CGUIImageParamLinearMeterGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
