/*
 * Maps values to control positions and back, on a linear or a logarithmic scale. Both directions
 * quantize the value by its type, so an integer parameter moves in steps. The factor for the
 * division by the range is computed in advance.
 */
#include "datamodel/objects/ParamPositionMapper.h"

#include "datamodel/objects/ParamValues.h"

#include <cmath>

namespace Orvel::DataModel::Objects {

namespace {

/// Returns false for 0 and NaN.
bool IsNonZero(double value) { return value < 0.0 || value > 0.0; }

/// Returns the factor that converts a distance from the minimum to a position, or 1 if the range is
/// empty.
double GetScale(double range) { return IsNonZero(range) ? 1.0 / range : 1.0; }

}  // namespace

CLinearPositionMapper::CLinearPositionMapper(int type, double min, double max) : type_(type) {
    SetRange(min, max);
}

void CLinearPositionMapper::SetRange(double min, double max) {
    min_ = min;
    max_ = max;
    inverseRange_ = GetScale(max - min);
}

double CLinearPositionMapper::ValueToPosition(double value) const {
    return (QuantizeParamValue(value, min_, max_, type_) - min_) * inverseRange_;
}

double CLinearPositionMapper::PositionToValue(double position) const {
    // For an integer from 0 to 10, position 0.26 gives 2.6, which becomes 3.
    return QuantizeParamValue((max_ - min_) * position + min_, min_, max_, type_);
}

CLogPositionMapper::CLogPositionMapper(int type, double min, double max)
    : type_(type), min_(min), max_(max), scale_(GetScale(std::log(max / min))) {}

double CLogPositionMapper::ValueToPosition(double value) const {
    // A logarithm relative to a minimum of 0 is not usable, so only the two ends are told apart.
    if (!IsNonZero(min_)) return value == max_ ? 1.0 : 0.0;
    // From 20 to 20000, the value 200 gives log(10) / log(1000), about 0.333.
    return std::log(QuantizeParamValue(value, min_, max_, type_) / min_) * scale_;
}

double CLogPositionMapper::PositionToValue(double position) const {
    return QuantizeParamValue(std::pow(min_, 1.0 - position) * std::pow(max_, position), min_, max_,
                              type_);
}

}  // namespace Orvel::DataModel::Objects
