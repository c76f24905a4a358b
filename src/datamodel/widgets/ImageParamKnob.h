#pragma once

#include "datamodel/widgets/KnobWidget.h"
#include "datamodel/widgets/ParamKnobGraphics.h"

namespace Orvel::DataModel::GUIWidgets {

/// A knob that shows its position as one frame of a picture.
class CGUIImageParamKnob : public CKnobWidget {
public:
    explicit CGUIImageParamKnob(ICaptureParam& param) : CKnobWidget(param) {
        graphics_.SetImagesCount(2);
    }

    CParamKnobGraphics* GetGraphics() override { return &graphics_; }

private:
    CParamKnobGraphics graphics_{GetControl(), GetPushableState()};
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
