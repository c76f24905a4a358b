#pragma once

#include "datamodel/capture/ForwardedCapture.h"
#include "datamodel/controls/ParamTextViewer.h"

namespace Orvel::DataModel::Controls {

/// A number that the user types. A text that is not a valid value changes nothing.
class IParamTextControl : public virtual IParamTextViewer,
                          public virtual TICaptureValue<const char*> {
public:
    virtual ICaptureParam& GetControlledParam() const = 0;
};

/// Forwards its gesture to the parameter. The gesture always ends on the parameter on which it
/// began, even if the control is destroyed or connected to another parameter.
class CParamTextControl : public CBaseParamTextViewer,
                          public virtual IParamTextControl,
                          public virtual Core::TIConnect<ICaptureParam> {
public:
    explicit CParamTextControl(ICaptureParam& param)
        : CBaseParamTextViewer(param), param_(&param) {}
    ~CParamTextControl() override { CParamTextControl::EndCapture(); }

    void Connect(ICaptureParam& param) override;

    /// Sets the parameter to the number, clamped to its range, then shows the parameter's new
    /// value. Setting the shown text again rounds the parameter to the digits that are shown.
    void SetValue(const char* text) override;
    void BeginCapture() override { paramCapture_.Begin(*param_); }
    void EndCapture() override { paramCapture_.End(); }
    ICaptureParam& GetControlledParam() const override { return *param_; }

private:
    ICaptureParam* param_;
    CForwardedCapture paramCapture_;
};

}  // namespace Orvel::DataModel::Controls
