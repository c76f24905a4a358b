/*
 * Supplies the shared functions that stand in for a missing part: identity, average and a constant
 * zero, which callers borrow and must not delete.
 */
#include "math/FunctionPart.h"

#include "math/Constants.h"
#include "math/FunctionsLibrary.h"

namespace Orvel::Math {

template <>
const IFunction* GetDefaultFunction() {
    return FunctionsLibrary::GetIdentityFunction();
}

template <>
const IBinaryFunction* GetDefaultFunction() {
    return FunctionsLibrary::GetAverageFunction();
}

template <>
const IConstant* GetDefaultFunction() {
    static const CConstant zero;
    return &zero;
}

}  // namespace Orvel::Math
