#pragma once

#include "datamodel/capture/MultipleCaptureObjectLink.h"
#include "datamodel/capture/MuxFunctions.h"
#include "datamodel/capture/ParamMapping.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// Combines several numbers into one, by default their maximum.
class CMultipleCaptureParamLink
    : public TMultipleCaptureObjectLink<IConstCaptureParam, ICaptureParam>,
      public CParamMapping {
public:
    CMultipleCaptureParamLink() : muxFunction_(FindMuxFunction("max")) {}

    void SetMuxFunction(TMuxFunction function) {
        muxFunction_ = function;
        Recompute();
    }
    /// Only a source whose value is in this range triggers the link. If the link writes for another
    /// reason, such as a changed setting, it skips the targets whose value is in the range. If the
    /// link is normalised, the range is given in fractions of each parameter's own range. Takes
    /// effect at the next transfer.
    void SetTriggerRange(std::optional<double> min, std::optional<double> max) {
        triggerMin_ = min;
        triggerMax_ = max;
    }

protected:
    void TransferValue(IConstCaptureParam* trigger) override;
    void OnMappingChanged() override { Recompute(); }

private:
    double Read(const IConstCaptureParam& param) const {
        return FromParam(param.GetValue(), param.GetInfo());
    }
    bool IsInTriggerRange(const IConstCaptureParam& param) const;

    TMuxFunction muxFunction_;
    std::optional<double> triggerMin_;
    std::optional<double> triggerMax_;
};

}  // namespace Orvel::DataModel::Objects
