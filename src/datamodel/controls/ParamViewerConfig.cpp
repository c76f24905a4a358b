/*
 * Converts between values and view positions. `ValueToViewPosition` and `ViewPositionToValue`
 * apply the same settings in opposite order. The stored count never exceeds the number of values
 * of a stepped parameter: `ApplyPositionsCount` enforces this silently, and `SetPositionsCount`
 * adds the event. Most setters fire just on a difference, while new response functions and a new
 * or changed descriptor fire in any case.
 */
#include "datamodel/controls/ParamViewerConfig.h"

#include "core/Change.h"
#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/ParamValues.h"
#include "math/FunctionsLibrary.h"
#include "math/ResponseCurves.h"

#include <cmath>

namespace Orvel::DataModel::Controls {

using Core::Change;
using Objects::IConstParamInfo;

namespace {

constexpr int kUnlimited = -1;

/// Returns `kUnlimited` if the count does not fit into an int.
int ToPositionsCount(double count) {
    const int limited = Core::ToInt(count);
    return limited < 0 ? kUnlimited : limited;
}

/// Returns the nearest of `count` evenly spaced positions in [0, 1]. Outside that range, rounds to
/// steps of the same size.
double SnapToPosition(double position, int count) {
    const int steps = count - 1;
    // With count 5 and position 0.6, 4 * 0.6 + 0.5 = 2.9 becomes step 2, so the result is 0.5.
    // Count 1 has no steps and gives 0 without a division by zero.
    const double step = std::trunc(steps * position + 0.5);
    return steps > 0 ? step / steps : step;
}

}  // namespace

// `responseInverse_` copies `response_`, which must stay declared before it; the identity is its
// own inverse.
CParamViewerConfig::CParamViewerConfig(const IConstParamInfo& info)
    : response_(Math::FunctionsLibrary::GetIdentityFunction()), responseInverse_(response_) {
    SetParamInfo(info);
}

void CParamViewerConfig::SetParamInfo(const IConstParamInfo& info) {
    info_ = &info;
    infoChanged_.emplace(info.GetInfoChangedEventProvider(), this,
                         &CParamViewerConfig::OnParamInfoChanged);
    WhileAlive([&] { OnParamInfoChanged(); }, [&] { paramInfoChanged_.Notify(); });
}

void CParamViewerConfig::NotifyChanged(Core::CEventProvider& settingChanged) {
    // A listener of the first event may destroy this object, and then `changed_` must not be
    // touched.
    WhileAlive([&] { settingChanged.Notify(); }, [&] { changed_.Notify(); });
}

void CParamViewerConfig::OnParamInfoChanged() {
    const int natural = GetNaturalPositionsCount();
    // For whole numbers from 0 to 10 with 11 positions, a new maximum of 4 leaves 5 values, so the
    // count drops to 5. If the maximum returns to 10, the count stays 5.
    const bool isTooMany = natural != kUnlimited && positionsCount_ > natural;
    ApplyPositionsCount(positionsCount_ == kUnlimited || isTooMany ? natural : positionsCount_);
    changed_.Notify();
}

void CParamViewerConfig::SetResponseFunctions(const Math::IFunction* function,
                                              const Math::IFunction* inverse) {
    response_ = function;
    responseInverse_ = inverse;
    changed_.Notify();
}

void CParamViewerConfig::SetResponseCurve(int index) {
    const Math::IFunction* function;
    const Math::IFunction* inverse;
    Math::GetCurveFunctionPair(index, &function, &inverse);
    SetResponseFunctions(function, inverse);
}

void CParamViewerConfig::SetLogScale(bool logarithmic) {
    if (Change(logarithmic_, logarithmic)) changed_.Notify();
}

void CParamViewerConfig::SetUseParameterCurve(bool use) {
    if (Change(useParameterCurve_, use)) changed_.Notify();
}

void CParamViewerConfig::SetReversed(bool reversed) {
    if (Change(reversed_, reversed)) NotifyChanged(reversedChanged_);
}

void CParamViewerConfig::SetZoom(double zoom) {
    // NaN and values below 1 become 1, so `zoom_` is never zero where it divides.
    if (Change(zoom_, zoom > 1.0 ? zoom : 1.0)) NotifyChanged(zoomChanged_);
}

void CParamViewerConfig::SetOffset(double offset) {
    if (Change(offset_, offset)) NotifyChanged(offsetChanged_);
}

void CParamViewerConfig::SetZoomPositions(bool zoom) {
    if (Change(zoomPositions_, zoom)) changed_.Notify();
}

int CParamViewerConfig::GetNaturalPositionsCount() const {
    switch (info_->GetType()) {
        case Objects::kBoolean:
        case Objects::kTwoState:
            return 2;
        case Objects::kInteger:
            // Computed as double, so a wide range cannot overflow an int before the check.
            return ToPositionsCount(info_->GetMax() - info_->GetMin() + 1.0);
        default:
            return kUnlimited;
    }
}

void CParamViewerConfig::ApplyPositionsCount(int count) {
    const int natural = GetNaturalPositionsCount();
    if (natural != kUnlimited && (count < 0 || count > natural)) count = natural;
    positionsCount_ = count < 0 ? kUnlimited : std::max(count, 1);
}

void CParamViewerConfig::SetPositionsCount(int count) {
    const int old = positionsCount_;
    ApplyPositionsCount(count);
    // Compares the applied count, not `count`: asking for 50 positions when all 11 values already
    // have one fires nothing.
    if (positionsCount_ != old) changed_.Notify();
}

int CParamViewerConfig::GetPositionsCount() const {
    if (zoomPositions_ || positionsCount_ == kUnlimited) return positionsCount_;
    // 11 visible positions are 10 steps; at zoom 2 the whole range has 20 steps, so 21 positions.
    return ToPositionsCount((positionsCount_ - 1.0) * zoom_ + 1.0);
}

double CParamViewerConfig::GetVisiblePositionsCount() const {
    const int count = GetPositionsCount();
    // May be fractional: 11 positions at zoom 4 give 10 / 4 + 1 = 3.5.
    return count == kUnlimited ? kUnlimited : (count - 1.0) / zoom_ + 1.0;
}

double CParamViewerConfig::GetDefaultPosition(bool clip) const {
    return ValueToViewPosition(info_->GetDefault(), clip);
}
double CParamViewerConfig::GetStartPosition(bool clip) const {
    return ValueToViewPosition(reversed_ ? info_->GetMax() : info_->GetMin(), clip);
}
double CParamViewerConfig::GetEndPosition(bool clip) const {
    return ValueToViewPosition(reversed_ ? info_->GetMin() : info_->GetMax(), clip);
}

double CParamViewerConfig::ValueToScale(double value) const {
    const double min = info_->GetMin();
    const double max = info_->GetMax();
    if (logarithmic_) {
        // From 20 to 20000, the value 200 gives log(10) / log(1000) = 1/3. A minimum of 0 or an
        // empty range would divide by zero, so it gives 0.
        return min == 0.0 || max == min ? 0.0 : std::log(value / min) / std::log(max / min);
    }
    if (useParameterCurve_ && info_->GetPositionMapper()) {
        return info_->GetPositionMapper()->ValueToPosition(value);
    }
    return max == min ? 0.0 : (value - min) / (max - min);
}

double CParamViewerConfig::ScaleToValue(double position) const {
    const double min = info_->GetMin();
    const double max = info_->GetMax();
    if (logarithmic_) return min == 0.0 ? 0.0 : min * std::pow(max / min, position);
    if (useParameterCurve_ && info_->GetPositionMapper()) {
        return info_->GetPositionMapper()->PositionToValue(position);
    }
    return (max - min) * position + min;
}

double CParamViewerConfig::ValueToViewPosition(double value, bool clip) const {
    double position = responseInverse_->GetValue(ValueToScale(value));
    if (reversed_) position = 1.0 - position;
    const int count = GetPositionsCount();
    // Steps come before the zoom because the count covers the whole range.
    if (count != kUnlimited) position = SnapToPosition(position, count);
    // With zoom 4 and offset 0.5 the shift is 1.5, so 0.375 maps to 0 and 0.625 to 1.
    position = position * zoom_ - GetZoomShift();
    return clip ? ClipPosition(position) : position;
}

// Undoes the zoom, then the steps, the reversal, the response and the scale. The input is not
// clipped here, so a caller that needs a position within the view clips it first, as
// `CParamControl::SetPosition` does.
double CParamViewerConfig::ViewPositionToValue(double position) const {
    position = (position + GetZoomShift()) / zoom_;
    const int count = GetPositionsCount();
    if (count == 1) position = 0.0;
    if (count > 1) position = SnapToPosition(position, count);
    const double value = ScaleToValue(response_->GetValue(reversed_ ? 1.0 - position : position));
    return Objects::QuantizeParamValue(value, info_->GetMin(), info_->GetMax(), info_->GetType());
}

}  // namespace Orvel::DataModel::Controls
