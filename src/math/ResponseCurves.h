#pragma once

namespace Orvel::Math {

class IFunction;

/// The curve that bends a position in 0 .. 1 into a value in 0 .. 1, and its inverse. The numbers 0
/// to 5 rise fast at first, beginning with the fastest, and 12 down to 7 mirror them; 6 is linear,
/// as is every other number without a curve of its own. Both functions are shared: nobody deletes
/// them.
void GetCurveFunctionPair(int index, const IFunction** function, const IFunction** inverse);

/// The number of a curve as skins call it; the linear one for null and unknown names.
int ParseResponseCurveName(const char* name);

}  // namespace Orvel::Math
