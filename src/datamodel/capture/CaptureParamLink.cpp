/*
 * Passes the source's number to the target in one direction, converted by `Map` from the source's
 * range through the response to the target's range. `TransferValue` writes the result or, in diff
 * mode, moves the target by the difference between two results. A new response or leaving diff
 * mode leads to another transfer through `OnMappingChanged`.
 */
#include "datamodel/capture/CaptureParamLink.h"

#include "core/Change.h"
#include "math/ResponseCurves.h"

namespace Orvel::DataModel::Objects {

void CCaptureParamLink::SetResponse(std::unique_ptr<const Math::IFunction> response) {
    if (response) {
        response_.Set(response.release(), Core::kOwned);
    } else {
        response_.Set(Math::GetDefaultFunction<Math::IFunction>(), Core::kBorrowed);
    }
    OnMappingChanged();
}

void CCaptureParamLink::SetResponseCurve(int index) {
    const Math::IFunction* response;
    const Math::IFunction* inverse;
    Math::GetCurveFunctionPair(index, &response, &inverse);
    response_.Set(response, Core::kBorrowed);
    OnMappingChanged();
}

void CCaptureParamLink::SetDiffMode(bool diffMode) {
    if (Core::Change(diffMode_, diffMode) && !diffMode) OnMappingChanged();
}

void CCaptureParamLink::OnEnabled() {
    // Diff mode counts from here, so changes made while the link was disabled are not added.
    lastSourceValue_ = GetSource()->GetValue();
    steps_.Restart();
}

void CCaptureParamLink::TransferValue() {
    if (!GetSource()) return;
    const double value = GetSource()->GetValue();
    // Recorded even without a target: if the source goes from 2 to 5 meanwhile and later to 6,
    // diff mode adds only the step from 5 to 6.
    const double last = std::exchange(lastSourceValue_, value);
    const bool changed = Core::Differs(value, last);
    if (!GetTarget() || (IsTransferOnModifyOnly() && !changed)) return;
    if (diffMode_) {
        steps_.Move(*GetTarget(), Map(value) - Map(last));
    } else {
        GetTarget()->SetValue(Map(value));
    }
}

double CCaptureParamLink::Map(double value) const {
    const double response = response_->GetValue(FromParam(value, GetSource()->GetInfo()));
    const IConstParamInfo& target = GetTarget()->GetInfo();
    return ToParam(Mirror(response, target), target);
}

}  // namespace Orvel::DataModel::Objects
