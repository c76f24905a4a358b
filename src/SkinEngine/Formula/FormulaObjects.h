#pragma once

#include "math/Constants.h"
#include "math/FunctionCombinations.h"
#include "math/FunctionsAggregate.h"

#include <memory>

namespace Orvel::SkinEngine {

/// The building blocks of a formula, for each interface of its result: a number, a function of two
/// operands, and a function of one operand.
///
/// Objects that take raw pointers are created with `new`, which allocates memory before the
/// operands are released. With `make_unique`, the operands would leak if there is no memory.
template <class I>
struct TFormulaObjects;

template <>
struct TFormulaObjects<Math::IConstant> {
    using CNumber = Math::CConstant;
    using CCombination = Math::CConstantsCombination;

    static std::unique_ptr<Math::IConstant> Compose(std::unique_ptr<Math::IFunction> function,
                                                    std::unique_ptr<Math::IConstant> operand) {
        return std::make_unique<Math::CConstantComposition>(std::move(function),
                                                            std::move(operand));
    }
};

template <>
struct TFormulaObjects<Math::IFunction> {
    using CNumber = Math::CConstantFunction;
    using CCombination = Math::CFunctionsCombination;

    static std::unique_ptr<Math::IFunction> Compose(std::unique_ptr<Math::IFunction> function,
                                                    std::unique_ptr<Math::IFunction> operand) {
        auto composition = std::make_unique<Math::CFunctionsComposition>(2, Core::kOwned);
        composition->SetFunction(0, operand.release());
        composition->SetFunction(1, function.release());
        return composition;
    }
};

template <>
struct TFormulaObjects<Math::IBinaryFunction> {
    using CNumber = Math::CConstantBinaryFunction;
    using CCombination = Math::CBinaryFunctionsCombination;

    static std::unique_ptr<Math::IBinaryFunction> Compose(
        std::unique_ptr<Math::IFunction> function, std::unique_ptr<Math::IBinaryFunction> operand) {
        return std::unique_ptr<Math::IBinaryFunction>(new Math::CBinaryFunctionComposition(
            function.release(), operand.release(), Core::kOwned));
    }
};

}  // namespace Orvel::SkinEngine
