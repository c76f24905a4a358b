#include "math/ResponseCurves.h"

#include "math/FunctionsLibrary.h"

namespace Orvel::Math {

using namespace FunctionsLibrary;

void GetCurveFunctionPair(int index, const IFunction** function, const IFunction** inverse) {
    // From both ends, each function meets its inverse.
    static constexpr IFunction* (*kCurves[])() = {
        GetNormLog3Function,   GetNormLog2Function, GetNormLog1Function, GetIdentityFunction,
        GetSquareRootFunction, GetNormLogFunction,  GetIdentityFunction, GetNormExpFunction,
        GetSquareFunction,     GetIdentityFunction, GetNormExp1Function, GetNormExp2Function,
        GetNormExp3Function,
    };
    constexpr int kLinear = 6;
    constexpr int kLast = 12;

    if (index < 0 || index > kLast) index = kLinear;
    *function = kCurves[index]();
    *inverse = kCurves[kLast - index]();
}

}  // namespace Orvel::Math
