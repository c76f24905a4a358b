#pragma once

#include "datamodel/capture/MultipleCaptureObjectLink.h"
#include "datamodel/capture/MuxFunctions.h"
#include "datamodel/capture/ParamMapping.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// Makes one number of several, at first the greatest.
class CMultipleCaptureParamLink
    : public TMultipleCaptureObjectLink<IConstCaptureParam, ICaptureParam>,
      public CParamMapping {
public:
    CMultipleCaptureParamLink() : muxFunction_(FindMuxFunction("max")) {}

    void SetMuxFunction(TMuxFunction function) {
        muxFunction_ = function;
        Recompute();
    }
    /// A source only triggers the link when its value, a fraction of its range when normalised,
    /// lies within these bounds. What is written without such a trigger goes to the targets outside
    /// of them. Effective with the next transfer.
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
