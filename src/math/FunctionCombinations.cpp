#include "math/FunctionCombinations.h"

#include "runtime/StaticFactory.h"

using namespace Orvel::Math;

template struct Orvel::Runtime::TCreatable<CFunctionsCombination, IFunction>;
template struct Orvel::Runtime::TCreatable<CBinaryFunctionsCombination, IBinaryFunction>;
template struct Orvel::Runtime::TCreatable<CConstantsCombination, IConstant>;
template struct Orvel::Runtime::TCreatable<CConstantComposition, IConstant>;
template struct Orvel::Runtime::TCreatable<CBinaryFunctionComposition, IBinaryFunction>;
template struct Orvel::Runtime::TCreatable<CFunctionProxy, IFunction>;
template struct Orvel::Runtime::TCreatable<CBinaryFunctionProxy, IBinaryFunction>;
