#include "datamodel/capture/CaptureParamTimeLink.h"

#include "core/Change.h"
#include "datamodel/objects/ParamInfo.h"

#include <algorithm>
#include <cmath>

namespace Orvel::DataModel::Objects {

bool CCaptureParamTimeLink::StartTransition() {
    if (!GetSource() || !GetTarget()) return false;
    const double value = GetTarget()->GetValue();
    // An integer target rounds small steps away. Continue from the unrounded value: otherwise, the
    // target would never move while its source keeps changing.
    const bool isRounded =
        IsWhole() && (value == std::trunc(written_) || value == std::round(written_));
    last_ = value;
    start_ = isRounded ? written_ : value;
    end_ = FindEnd();
    return end_ != value;
}

bool CCaptureParamTimeLink::IsWhole() const { return GetTarget()->GetInfo().GetType() == kInteger; }

double CCaptureParamTimeLink::FindEnd() const {
    const IConstParamInfo& range = GetTarget()->GetInfo();
    return std::max(std::min(GetSource()->GetValue(), range.GetMax()), range.GetMin());
}

bool CCaptureParamTimeLink::StepTransition(double progress) {
    if (!GetTarget()) return true;
    const double value = GetTarget()->GetValue();
    if (!Core::Differs(value, end_)) return false;
    // Do not overwrite what other code has set since the last step. Integers are an exception: the
    // layout changes some of them by itself, such as the width of a widget.
    if (!IsWhole() && Core::Differs(value, last_)) return false;
    written_ = std::lerp(start_, end_, progress);  // exactly `end_` if `progress` is 1
    WhileAlive([&] { GetTarget()->SetValue(written_); },
               [&] {
                   if (GetTarget()) last_ = GetTarget()->GetValue();
               });
    return true;
}

}  // namespace Orvel::DataModel::Objects
