#pragma once

#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/capture/ParamMapping.h"
#include "datamodel/capture/ParamSteps.h"
#include "math/FunctionPart.h"

#include <memory>

namespace Orvel::DataModel::Objects {

/// Updates a number when another one changes, through a response function. A change of a setting
/// writes the target even while the link is disabled.
class CCaptureParamLink : public TCaptureObjectLink<IConstCaptureParam, ICaptureParam>,
                          public CParamMapping {
public:
    using TCaptureObjectLink::TCaptureObjectLink;

    /// Null means the identity function.
    void SetResponse(std::unique_ptr<const Math::IFunction> response);
    /// Selects a curve of `Math::GetCurveFunctionPair`.
    void SetResponseCurve(int index);
    /// If true, each change of the source is added to the target's own value.
    void SetDiffMode(bool diffMode);
    bool IsDiffMode() const { return diffMode_; }

protected:
    void TransferValue() override;
    void OnEnabled() override;
    void OnTargetChanged() override { steps_.Restart(); }
    void OnMappingChanged() override { TransferUnlessModifyOnly(); }

private:
    double Map(double value) const;

    Math::TFunctionPart<Math::IFunction> response_;
    bool diffMode_ = false;
    double lastSourceValue_ = 0.0;
    CParamSteps steps_;  // in diff mode
};

}  // namespace Orvel::DataModel::Objects
