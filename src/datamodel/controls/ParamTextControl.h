#pragma once

#include "datamodel/controls/ParamTextViewer.h"

namespace Orvel::DataModel::Controls {

/// A number that is typed in. A text that says none changes nothing.
class IParamTextControl : public virtual IParamTextViewer,
                          public virtual TICaptureValue<const char*> {
public:
    virtual ICaptureParam& GetControlledParam() const = 0;
};

class CParamTextControl : public CBaseParamTextViewer,
                          public virtual IParamTextControl,
                          public virtual Core::TIConnect<ICaptureParam> {
public:
    explicit CParamTextControl(ICaptureParam& param)
        : CBaseParamTextViewer(param), param_(&param) {}

    void Connect(ICaptureParam& param) override {
        param_ = &param;
        Bind(param);
    }

    /// Writes the number, limited to its range, and shows it as it was taken. Whoever commits a
    /// text that nobody has changed rounds the number to the digits that are shown.
    void SetValue(const char* text) override;
    void BeginCapture() override { param_->BeginCapture(); }
    void EndCapture() override { param_->EndCapture(); }
    ICaptureParam& GetControlledParam() const override { return *param_; }

private:
    ICaptureParam* param_;
};

}  // namespace Orvel::DataModel::Controls
