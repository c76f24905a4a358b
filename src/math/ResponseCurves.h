#pragma once

namespace Orvel::Math {

class IFunction;

/// Gets the curve that maps a position in [0, 1] to a value in [0, 1], and its inverse. The curves
/// 0, 1, 2, 4 and 5 rise fast at first; 12, 11, 10, 8 and 7 are their inverses. All other numbers
/// are linear. Both functions are shared and must not be deleted.
void GetCurveFunctionPair(int index, const IFunction** function, const IFunction** inverse);

/// Returns the number of the curve that has this name in skins, or 6 (linear) if the name is null
/// or unknown.
int ParseResponseCurveName(const char* name);

}  // namespace Orvel::Math
