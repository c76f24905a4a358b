/*
 * Writes view positions to the parameter and derives the step count of fine mode from the normal
 * one.
 */
#include "datamodel/controls/ParamControl.h"

#include "core/Change.h"
#include "core/Numbers.h"
#include "datamodel/objects/ParamInfo.h"

#include <algorithm>

namespace Orvel::DataModel::Controls {

void CParamControl::Connect(ICaptureParam& param) {
    param_ = &param;
    ConnectCapture(param, [&] { Bind(*param_); });
}

void CParamControl::SetPosition(double position) {
    if (IsEnabled()) param_->SetValue(ViewPositionToValue(ClipPosition(position)));
}

void CParamControl::ResetToDefault() {
    if (IsEnabled()) param_->SetValue(param_->GetInfo().GetDefault());
}

void CParamControl::SetFineMode(bool fine) {
    if (!Core::Change(fine_, fine)) return;
    const int count = GetStoredPositionsCount();
    if (count == -1) return;
    if (!fine) {
        ApplyPositionsCount((count - 1) / fineFactor_ + 1);
        return;
    }
    // 101 positions with factor 10 give 100 * 10 + 1 = 1001, and leaving fine mode gives 1000 / 10
    // + 1 = 101 again.
    const int fineCount = Core::LimitToInt((count - 1LL) * fineFactor_ + 1);
    ApplyPositionsCount(fineCount);
    // Without values in between, the parameter has no fine mode.
    fine_ = GetStoredPositionsCount() == fineCount;
    // The trial above fired no event. The old count is restored so that `SetPositionsCount` sees
    // any difference and fires one.
    ApplyPositionsCount(count);
    if (fine_) SetPositionsCount(fineCount);
}

void CParamControl::SetFineFactor(int factor) {
    factor = std::max(factor, 1);
    if (factor == fineFactor_) return;
    const bool fine = fine_;
    // The count must be divided by the old factor before the new one is stored.
    SetFineMode(false);
    fineFactor_ = factor;
    SetFineMode(fine);
}

}  // namespace Orvel::DataModel::Controls
