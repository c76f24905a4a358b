#pragma once

#include "datamodel/capture/CaptureObjectLink.h"
#include "datamodel/capture/ParamMapping.h"
#include "math/FunctionPart.h"

#include <memory>

namespace Orvel::DataModel::Objects {

/// A number that follows another one through a response function. A change of a setting also
/// writes the target while the link is disabled or paused.
class CCaptureParamLink : public TCaptureObjectLink<IConstCaptureParam, ICaptureParam>,
                          public CParamMapping {
public:
    using TCaptureObjectLink::TCaptureObjectLink;

    /// Null stands for the identity.
    void SetResponse(std::unique_ptr<const Math::IFunction> response);
    /// One of the curves of `Math::GetCurveFunctionPair`.
    void SetResponseCurve(int index);
    /// Adds the source's movements to the target, which may start anywhere.
    void SetDiffMode(bool diffMode);
    bool IsDiffMode() const { return diffMode_; }

protected:
    void TransferValue() override;
    void OnEnabled() override;
    void OnMappingChanged() override { TransferUnlessModifyOnly(); }

private:
    double Map(double value) const;

    Math::TFunctionPart<Math::IFunction> response_;
    bool diffMode_ = false;
    double lastSourceValue_ = 0.0;
};

}  // namespace Orvel::DataModel::Objects
