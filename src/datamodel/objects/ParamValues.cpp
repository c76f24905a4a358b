/*
 * Holds the number rules that converters and position mappers share: rounding, snapping to the
 * values of a type, and parsing. ParseParamValue picks a parser by type, and each parser writes
 * its result only on success. Parsed values are not checked against a range.
 */
#include "datamodel/objects/ParamValues.h"

#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "datamodel/objects/ParamInfo.h"

#include <cmath>
#include <cstdlib>

namespace Orvel::DataModel::Objects {

namespace {

// Squares repeatedly, so even a huge exponent takes few steps. For 5, the factors 10 and 10000 are
// multiplied.
double PowerOfTen(long long exponent) {
    double power = 1.0;
    double square = 10.0;
    for (long long rest = std::abs(exponent); rest > 0; rest /= 2) {
        if (rest % 2 == 1) power *= square;
        square *= square;
    }
    return exponent < 0 ? 1.0 / power : power;
}

bool ParseInteger(const char* text, double& value) {
    int integer = 0;
    if (CoreUtilities::ParseInt(text, integer) == 0) return false;
    value = integer;
    return true;
}

bool ParseFlag(const char* text, double& value) {
    // Numbers are tried before words and kept as they are, so "2" gives 2.
    if (ParseInteger(text, value)) return true;
    const auto is = [text](const char* word) { return CoreUtilities::StringEquals(text, word); };
    const bool isOn = is("true") || is("yes");
    if (!isOn && !is("false") && !is("no")) return false;
    value = isOn;
    return true;
}

bool ParseReal(const char* text, double& value) {
    double real = 0.0;
    if (CoreUtilities::ParseDouble(text, real) == 0) return false;
    value = real;
    return true;
}

}  // namespace

double RoundToDigits(double value, int digits) {
    if (!std::isfinite(value) || value == 0.0) return value;
    if (value < 0.0) return -RoundToDigits(-value, digits);

    // A `long long`, since skins can set any number of digits.
    const long long exponent = digits > 0 ? Core::ToInt(std::log10(value) + 1.0) : digits;
    const double scale = PowerOfTen(digits - exponent);
    const double scaled = value * scale + 0.5;
    // From 2^63 on, a double has no decimals.
    return scaled < 0x1p63 ? std::floor(scaled) / scale : value;
}

double QuantizeParamValue(double value, double min, double max, int type) {
    switch (type) {
        case kBoolean:
        case kTwoState:
            // The exact middle goes to the minimum, and so does NaN, since the comparison is
            // false.
            return value - min > (max - min) * 0.5 ? max : min;
        case kInteger:
            // The range is not applied here: 12 stays 12 even if the maximum is 10.
            return RoundToDigits(value, 0) + 0.0;  // -0 becomes 0
        default:
            return value;
    }
}

bool ParseParamValue(const char* text, double& value, int type) {
    if (!text) return false;
    switch (type) {
        case kBoolean:
        case kTwoState:
            return ParseFlag(text, value);
        case kInteger:
            return ParseInteger(text, value);
        default:
            return ParseReal(text, value);
    }
}

}  // namespace Orvel::DataModel::Objects
