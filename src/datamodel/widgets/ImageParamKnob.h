#pragma once

#include "datamodel/widgets/KnobWidget.h"
#include "datamodel/widgets/ParamKnobGraphics.h"

namespace Orvel::DataModel::GUIWidgets {

/// A knob that shows one frame of its pictures.
class CGUIImageParamKnob : public CKnobWidget {
public:
    explicit CGUIImageParamKnob(ICaptureParam& param) : CKnobWidget(param) {
        ConnectGraphicsEvents();
        graphics_.SetImagesCount(2);
    }
    ~CGUIImageParamKnob() override { DisconnectGraphicsEvents(); }

    CParamKnobGraphics* GetGraphics() override { return &graphics_; }

private:
    CParamKnobGraphics graphics_{GetControl(), GetPushableState()};
};

}  // namespace Orvel::DataModel::GUIWidgets
