/*
 * Reads all sources, combines them with the mux function and converts the result to the range of
 * each target, while the trigger range decides which changes count.
 */
#include "datamodel/capture/MultipleCaptureParamLink.h"

namespace Orvel::DataModel::Objects {

void CMultipleCaptureParamLink::TransferValue(IConstCaptureParam* trigger) {
    // With a minimum of 0.5 alone, a source that changes to 0.2 writes nothing, and one that
    // changes to 0.7 writes all targets except itself.
    if (trigger && !IsInTriggerRange(*trigger)) return;
    const std::vector<double> values =
        ReadSources([this](const IConstCaptureParam& source) { return Read(source); });
    if (values.empty() || !muxFunction_) return;
    const double value = muxFunction_(values);
    const bool skipsTriggering = !trigger && (triggerMin_ || triggerMax_);
    ForEachTarget([=, this](ICaptureParam& target) {
        if (&target == trigger || (skipsTriggering && IsInTriggerRange(target))) return;
        const IConstParamInfo& info = target.GetInfo();
        target.SetValue(ToParam(Mirror(value, info), info));
    });
}

bool CMultipleCaptureParamLink::IsInTriggerRange(const IConstCaptureParam& param) const {
    const double value = Read(param);
    // NaN is outside any range with a minimum, but inside a range that has only a maximum.
    return !(triggerMin_ && !(value >= *triggerMin_)) && !(triggerMax_ && value > *triggerMax_);
}

}  // namespace Orvel::DataModel::Objects
