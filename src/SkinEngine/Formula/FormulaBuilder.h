#pragma once

#include "core/CharString.h"
#include "math/Function.h"

#include <memory>

namespace Orvel::SkinEngine {

class CFormulaNode;

/// Turns the text of a formula into a function object. I is the interface of the result:
/// `IConstant`, `IFunction` or `IBinaryFunction`.
///
/// The objects are joined as the formula is written; nothing is evaluated or simplified. Every use
/// of a library function is a copy of its own.
template <class I>
class TLocalFormulaBuilder {
public:
    using CResult = I;

    virtual ~TLocalFormulaBuilder() = default;

    /// None when the text is no formula or uses what the builder doesn't know.
    std::unique_ptr<I> Build(const char* text);

protected:
    // What a name stands for: as a value, called with one argument and called with two. None when
    // the builder doesn't know it.
    virtual std::unique_ptr<I> BuildParameter(const Core::CCharString& name);
    virtual std::unique_ptr<Math::IFunction> CreateFunction(const Core::CCharString& name);
    virtual std::unique_ptr<Math::IBinaryFunction> CreateBinaryFunction(
        const Core::CCharString& name);

private:
    std::unique_ptr<I> BuildNode(const CFormulaNode& node);
    std::unique_ptr<I> BuildCall(const CFormulaNode& node);
    // These apply a function to what the node's children give; none without a function.
    std::unique_ptr<I> BuildUnaryOperation(const CFormulaNode& node,
                                           std::unique_ptr<Math::IFunction> function);
    std::unique_ptr<I> BuildBinaryOperation(const CFormulaNode& node,
                                            std::unique_ptr<Math::IBinaryFunction> function);
};

/// Knows no variable.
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

// Both return none when the text is no such formula.
std::unique_ptr<Math::IConstant> BuildConstant(const char* text);
std::unique_ptr<Math::IFunction> BuildFunction(const char* text, const char* variable);

}  // namespace Orvel::SkinEngine
