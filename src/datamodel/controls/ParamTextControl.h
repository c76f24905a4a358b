#pragma once

#include "datamodel/capture/ForwardedCapture.h"
#include "datamodel/controls/ParamTextViewer.h"

namespace Orvel::DataModel::Controls {

/// A number that is typed in. A text that says none changes nothing.
class IParamTextControl : public virtual IParamTextViewer,
                          public virtual TICaptureValue<const char*> {
public:
    virtual ICaptureParam& GetControlledParam() const = 0;
};

/// Its own gesture reaches the parameter, and ends there whatever becomes of the control.
class CParamTextControl : public CBaseParamTextViewer,
                          public virtual IParamTextControl,
                          public virtual Core::TIConnect<ICaptureParam> {
public:
    explicit CParamTextControl(ICaptureParam& param)
        : CBaseParamTextViewer(param), param_(&param) {}
    ~CParamTextControl() override { CParamTextControl::EndCapture(); }

    void Connect(ICaptureParam& param) override;

    /// Writes the number, limited to its range, and shows it as it was taken. Whoever commits a
    /// text that nobody has changed rounds the number to the digits that are shown.
    void SetValue(const char* text) override;
    void BeginCapture() override { paramCapture_.Begin(*param_); }
    void EndCapture() override { paramCapture_.End(); }
    ICaptureParam& GetControlledParam() const override { return *param_; }

private:
    ICaptureParam* param_;
    CForwardedCapture paramCapture_;
};

}  // namespace Orvel::DataModel::Controls
