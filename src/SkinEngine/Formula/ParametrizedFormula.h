#pragma once

#include "math/ParametrizedFunction.h"

#include <memory>

namespace Orvel::SkinEngine {

// Build formulas whose unknown names are parameters. A name used as a value is a constant
// parameter; one called with one or two arguments a function or binary-function parameter. None
// when the text is no such formula.

std::unique_ptr<Math::TIParametrizedFunction<Math::IConstant>> BuildParametrizedConstant(
    const char* text);
std::unique_ptr<Math::TIParametrizedFunction<Math::IFunction>> BuildParametrizedFunction(
    const char* text, const char* variable);
std::unique_ptr<Math::TIParametrizedFunction<Math::IBinaryFunction>>
BuildParametrizedBinaryFunction(const char* text, const char* x, const char* y);

}  // namespace Orvel::SkinEngine
