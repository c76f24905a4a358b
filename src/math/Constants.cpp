#include "math/Constants.h"

#include "runtime/StaticFactory.h"

using namespace Orvel::Math;

template struct Orvel::Runtime::TCreatable<CConstant, IConstant>;
template struct Orvel::Runtime::TCreatable<CConstantFunction, IFunction>;
template struct Orvel::Runtime::TCreatable<CConstantBinaryFunction, IBinaryFunction>;
