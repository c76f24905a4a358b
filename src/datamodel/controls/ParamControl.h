#pragma once

#include "core/Enable.h"
#include "datamodel/controls/ControlCapture.h"
#include "datamodel/controls/ParamViewer.h"

namespace Orvel::DataModel::Controls {

/// Connects a widget with the number that the user changes through it.
class IParamControl : public virtual IParamViewer,
                      public virtual Core::ICapture,
                      public virtual Core::IEnable {
public:
    /// `SetPosition` and `ResetToDefault` do nothing while the control is disabled.
    virtual void SetPosition(double position) = 0;
    virtual void ResetToDefault() = 0;

    /// Fine mode divides each step by the fine factor, if the parameter has values in between.
    virtual void SetFineMode(bool fine) = 0;
    virtual bool IsFineMode() const = 0;
    virtual void SetFineFactor(int factor) = 0;
    virtual int GetFineFactor() const = 0;

    virtual ICaptureParam& GetControlledParam() const = 0;
    /// The number of normal steps in a large step.
    virtual double GetLargeStepFactor() const = 0;
};

class CParamControl : public CBaseParamViewer,
                      public CControlCapture,
                      public Core::CEnable,
                      public virtual IParamControl,
                      public virtual Core::TIConnect<ICaptureParam> {
public:
    explicit CParamControl(ICaptureParam& param)
        : CBaseParamViewer(param), CControlCapture(param), param_(&param) {}
    ~CParamControl() override { CParamControl::EndCapture(); }

    void Connect(ICaptureParam& param) override;

    void SetPosition(double position) override;
    void ResetToDefault() override;

    void SetFineMode(bool fine) override;
    bool IsFineMode() const override { return fine_; }
    void SetFineFactor(int factor) override;
    int GetFineFactor() const override { return fineFactor_; }

    ICaptureParam& GetControlledParam() const override { return *param_; }
    double GetLargeStepFactor() const override { return 5.0; }

private:
    ICaptureParam* param_;
    int fineFactor_ = 10;
    bool fine_ = false;
};

}  // namespace Orvel::DataModel::Controls
