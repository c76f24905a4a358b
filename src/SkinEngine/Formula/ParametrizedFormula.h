#pragma once

#include "math/ParametrizedFunction.h"

#include <memory>

namespace Orvel::SkinEngine {

// These functions build formulas in which unknown names are parameters. A name used as a value is a
// constant parameter; a name called with one or two arguments is a function or binary-function
// parameter. They return null if the text is not a valid formula.

std::unique_ptr<Math::TIParametrizedFunction<Math::IConstant>> BuildParametrizedConstant(
    const char* text);
std::unique_ptr<Math::TIParametrizedFunction<Math::IFunction>> BuildParametrizedFunction(
    const char* text, const char* variable);
std::unique_ptr<Math::TIParametrizedFunction<Math::IBinaryFunction>>
BuildParametrizedBinaryFunction(const char* text, const char* x, const char* y);

}  // namespace Orvel::SkinEngine
