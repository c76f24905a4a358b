#pragma once

#include "core/Enable.h"
#include "datamodel/controls/ParamViewer.h"

namespace Orvel::DataModel::Controls {

/// How a widget changes a number.
class IParamControl : public virtual IParamViewer,
                      public virtual Core::ICapture,
                      public virtual Core::IEnable {
public:
    /// While the control is disabled, this and the next do nothing.
    virtual void SetPosition(double position) = 0;
    virtual void ResetToDefault() = 0;

    /// A gesture that shows in `GetParamCapture` alone and does not reach the number.
    virtual void BeginMirrorCapture() = 0;
    virtual void EndMirrorCapture() = 0;

    /// Fine mode divides each step into as many as the factor says, if the parameter has them.
    virtual void SetFineMode(bool fine) = 0;
    virtual bool IsFineMode() const = 0;
    virtual void SetFineFactor(int factor) = 0;
    virtual int GetFineFactor() const = 0;

    virtual ICaptureParam& GetControlledParam() const = 0;
    /// How many steps a large one is.
    virtual double GetLargeStepFactor() const = 0;
};

}  // namespace Orvel::DataModel::Controls
