#pragma once

#include "core/CharString.h"
#include "math/Function.h"

#include <memory>

namespace Orvel::SkinEngine {

class CFormulaNode;

/// Turns the text of a formula into a function object. I is the interface of the result:
/// `IConstant`, `IFunction` or `IBinaryFunction`.
///
/// The function objects have the same structure as the formula; nothing is evaluated or simplified
/// in advance. Each use of a library function is a separate copy.
template <class I>
class TLocalFormulaBuilder {
public:
    using CResult = I;

    virtual ~TLocalFormulaBuilder() = default;

    /// Returns null if the text is not a formula, or uses a name that the builder does not define.
    std::unique_ptr<I> Build(const char* text);

protected:
    // These functions create the object for a name in the formula: the first one if the name is
    // used as a value, the others if it is called with one or two arguments. They return null if
    // the builder does not define the name.
    virtual std::unique_ptr<I> BuildParameter(const Core::CCharString& name);
    virtual std::unique_ptr<Math::IFunction> CreateFunction(const Core::CCharString& name);
    virtual std::unique_ptr<Math::IBinaryFunction> CreateBinaryFunction(
        const Core::CCharString& name);

private:
    std::unique_ptr<I> BuildNode(const CFormulaNode& node);
    std::unique_ptr<I> BuildCall(const CFormulaNode& node);
    // These functions apply `function` to the results of the node's children. They return null if
    // `function` is null, or if a child cannot be built.
    std::unique_ptr<I> BuildUnaryOperation(const CFormulaNode& node,
                                           std::unique_ptr<Math::IFunction> function);
    std::unique_ptr<I> BuildBinaryOperation(const CFormulaNode& node,
                                            std::unique_ptr<Math::IBinaryFunction> function);
};

/// Builds formulas without variables.
class CConstantFormulaBuilder : public TLocalFormulaBuilder<Math::IConstant> {};

class CFunctionFormulaBuilder : public TLocalFormulaBuilder<Math::IFunction> {
public:
    explicit CFunctionFormulaBuilder(const char* variable) : variable_(variable) {}

protected:
    std::unique_ptr<Math::IFunction> BuildParameter(const Core::CCharString& name) override;

private:
    Core::CCharString variable_;
};

class CBinaryFunctionFormulaBuilder : public TLocalFormulaBuilder<Math::IBinaryFunction> {
public:
    CBinaryFunctionFormulaBuilder(const char* x, const char* y) : x_(x), y_(y) {}

protected:
    std::unique_ptr<Math::IBinaryFunction> BuildParameter(const Core::CCharString& name) override;

private:
    Core::CCharString x_;
    Core::CCharString y_;
};

// Both functions return null if the text is not a valid formula.
std::unique_ptr<Math::IConstant> BuildConstant(const char* text);
std::unique_ptr<Math::IFunction> BuildFunction(const char* text, const char* variable);

}  // namespace Orvel::SkinEngine
