#pragma once

namespace Orvel::DataModel::Objects {

/// `value` with that many significant digits; below 1, to the nearest integer with halves away from
/// zero. Below 0.1 the zero before them counts as one, too: 0.012345 with three is 0.012.
double RoundToDigits(double value, int digits);

/// The nearest value that a parameter of this type can have.
double QuantizeParamValue(double value, double min, double max, int type);

/// Reads a text typed for a parameter of this type; text after the number is ignored. False when it
/// says no value, which then stays.
bool ParseParamValue(const char* text, double& value, int type);

}  // namespace Orvel::DataModel::Objects
