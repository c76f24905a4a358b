#pragma once

namespace Orvel::DataModel::Objects {

/// Rounds `value` to `digits` significant digits. Halves are rounded away from zero. Values below
/// 0.1 get one digit less: 0.012345 with three digits is 0.012. If `digits` is below 1, rounds to
/// an integer.
double RoundToDigits(double value, int digits);

/// Returns the nearest value that a parameter of this type can have.
double QuantizeParamValue(double value, double min, double max, int type);

/// Reads a text that was typed for a parameter of this type. Text after a number is ignored.
/// Returns false, and does not change `value`, if the text is not a valid value.
bool ParseParamValue(const char* text, double& value, int type);

}  // namespace Orvel::DataModel::Objects
