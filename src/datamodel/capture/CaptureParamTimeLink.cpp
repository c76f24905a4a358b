#include "datamodel/capture/CaptureParamTimeLink.h"

#include "core/Change.h"
#include "datamodel/objects/ParamInfo.h"

#include <algorithm>
#include <cmath>

namespace Orvel::DataModel::Objects {

bool CCaptureParamTimeLink::StartTransition() {
    if (!GetSource() || !GetTarget()) return false;
    start_ = GetTarget()->GetValue();
    end_ = FindEnd();
    return end_ != start_;
}

double CCaptureParamTimeLink::FindEnd() const {
    const IConstParamInfo& range = GetTarget()->GetInfo();
    return std::max(std::min(GetSource()->GetValue(), range.GetMax()), range.GetMin());
}

bool CCaptureParamTimeLink::StepTransition(double progress) {
    if (!GetTarget()) return true;
    const double value = GetTarget()->GetValue();
    if (!Core::Differs(value, end_)) return false;
    GetTarget()->SetValue(std::lerp(start_, end_, progress));  // meets the end exactly
    return true;
}

}  // namespace Orvel::DataModel::Objects
