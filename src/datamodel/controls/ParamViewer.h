#pragma once

#include "core/Capture.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/controls/ParamViewerConfig.h"

namespace Orvel::DataModel::Controls {

/// What a widget shows of a number. Its own capture is the gesture made through this widget.
class IParamViewer : public virtual Core::IConstCapture, public virtual IParamViewerConfig {
public:
    virtual IConstCaptureParam& GetParam() const = 0;
    /// Always within 0 .. 1.
    virtual double GetPosition() const = 0;
    /// The gesture on the number, whoever makes it.
    virtual Core::IConstCapture& GetParamCapture() = 0;
    virtual Core::IEventProvider& GetPositionChangedEventProvider() = 0;
};

}  // namespace Orvel::DataModel::Controls
