#include "math/ResponseCurves.h"

#include "core/TextUtilities.h"
#include "math/FunctionsLibrary.h"

#include <iterator>

namespace Orvel::Math {

using namespace FunctionsLibrary;

void GetCurveFunctionPair(int index, const IFunction** function, const IFunction** inverse) {
    // The inverse of the n-th function from the start is the n-th function from the end.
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

int ParseResponseCurveName(const char* name) {
    // The index is the number of the curve. The linear ones have no name.
    static constexpr const char* kNames[] = {"log3", "log2",  "log1", nullptr,  "square_root",
                                             "log",  nullptr, "exp",  "square", nullptr,
                                             "exp1", "exp2",  "exp3"};
    constexpr int kLinear = 6;
    for (int i = 0; name && i < static_cast<int>(std::size(kNames)); ++i) {
        if (CoreUtilities::StringEquals(name, kNames[i])) return i;
    }
    return kLinear;
}

}  // namespace Orvel::Math
