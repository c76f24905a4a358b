/*
 * Parses a formula and turns its syntax tree into function objects of the interface I. Build makes
 * the tree, BuildNode chooses by token type, and the helpers for operations build the children
 * recursively before they combine them. Names go through virtual functions, so a derived builder
 * can add variables while the recursion stays the same. A null from any child passes up to the
 * root, so one unknown name rejects the whole formula.
 */
#include "SkinEngine/Formula/FormulaBuilder.h"

#include "SkinEngine/Formula/FormulaObjects.h"
#include "SkinEngine/Formula/FormulaTree.h"
#include "core/TextUtilities.h"
#include "math/FunctionsLibrary.h"

#include <new>
#include <numbers>

// This header defines macros for all token types, so it is included last.
#include "SkinEngine/Formula/FormulaParser.h"

namespace Orvel::SkinEngine {

namespace {

using namespace Math::FunctionsLibrary;

// Links a name in formulas to the getter of a library function. The getter's object is only a
// source for Copy: a built formula owns its parts, so each use needs an object of its own.
template <class F>
struct TNamedFunction {
    const char* name;
    F* (*get)();
};

// These names take one argument, those in kBinaryFunctions two. BuildCall chooses by the argument
// count, so "min" with a single argument is an unknown name.
constexpr TNamedFunction<Math::IFunction> kFunctions[] = {
    {"exp", GetExpFunction},     {"log", GetLogFunction},   {"cosh", GetCoshFunction},
    {"sinh", GetSinhFunction},   {"tanh", GetTanhFunction}, {"sqrt", GetSquareRootFunction},
    {"cos", GetCosFunction},     {"sin", GetSinFunction},   {"tan", GetTanFunction},
    {"floor", GetFloorFunction}, {"ceil", GetCeilFunction}, {"round", GetRoundFunction},
    {"abs", GetAbsFunction},
};

constexpr TNamedFunction<Math::IBinaryFunction> kBinaryFunctions[] = {
    {"min", GetMinFunction},
    {"max", GetMaxFunction},
};

/// Returns null only if `function` is null. If there is no memory for the copy, throws an
/// exception, because a null result would mean that the name is unknown.
template <class F>
std::unique_ptr<F> Copy(const F* function) {
    std::unique_ptr<F> copy = function ? function->Clone() : nullptr;
    if (function && !copy) throw std::bad_alloc();
    return copy;
}

template <class F, int N>
std::unique_ptr<F> CopyByName(const TNamedFunction<F> (&functions)[N],
                              const Core::CCharString& name) {
    for (const auto& function : functions) {
        if (name == function.name) return Copy(function.get());
    }
    return nullptr;
}

/// Returns the function of a binary operator, or null for other token types.
const Math::IBinaryFunction* GetOperator(unsigned type) {
    switch (type) {
        case OR:
            return GetOrFunction();
        case AND:
            return GetAndFunction();
        case EQUALS:
            return GetEqualityFunction();
        case NOTEQUALS:
            return GetNotEqualFunction();
        case LTH:
            return GetLowerThanFunction();
        case LTEQ:
            return GetLowerThanEqualFunction();
        case GT:
            return GetGreaterThanFunction();
        case GTEQ:
            return GetGreaterThanEqualFunction();
        case PLUS:
            return GetSumFunction();
        case MINUS:
            return GetDifferenceFunction();
        case MULT:
            return GetProductFunction();
        case DIV:
            return GetDivisionFunction();
        case POW:
            return GetPowerFunction();
        default:
            return nullptr;
    }
}

template <class I>
std::unique_ptr<I> CreateNumber(double value) {
    return std::make_unique<typename TFormulaObjects<I>::CNumber>(value);
}

}  // namespace

template <class I>
std::unique_ptr<I> TLocalFormulaBuilder<I>::Build(const char* text) {
    if (!text) return nullptr;
    try {
        // The nodes refer to the tree, so it has to live until BuildNode returns.
        const CFormulaTree tree(text);
        return tree.GetRoot() ? BuildNode(tree.GetRoot()) : nullptr;
    } catch (...) {
        // Running out of memory also ends here, including the exception from Copy, so callers get
        // the same null as for a wrong formula.
        return nullptr;
    }
}

template <class I>
std::unique_ptr<I> TLocalFormulaBuilder<I>::BuildParameter(const Core::CCharString& name) {
    // The overrides ask this version first, so "pi" stays the number even if a variable has that
    // name.
    return name == "pi" ? CreateNumber<I>(std::numbers::pi) : nullptr;
}

template <class I>
std::unique_ptr<Math::IFunction> TLocalFormulaBuilder<I>::CreateFunction(
    const Core::CCharString& name) {
    return CopyByName(kFunctions, name);
}

template <class I>
std::unique_ptr<Math::IBinaryFunction> TLocalFormulaBuilder<I>::CreateBinaryFunction(
    const Core::CCharString& name) {
    return CopyByName(kBinaryFunctions, name);
}

// For "sin(x)+2" with the variable x, the PLUS node builds its left child by composing the sine
// with the identity function and its right child as the number 2, then joins both with the sum.
template <class I>
std::unique_ptr<I> TLocalFormulaBuilder<I>::BuildNode(const CFormulaNode& node) {
    switch (node.GetType()) {
        case PARAM:
            // Here the name is in the first child. For IDENT it is the node's own text, and the
            // children are the arguments.
            return BuildParameter(node.GetChild(0).GetText());
        case IDENT:
            return BuildCall(node);
        case NEGATE:
            return BuildUnaryOperation(node, Copy(GetNegateFunction()));
        case NOT:
            return BuildUnaryOperation(node, Copy(GetNotFunction()));
        case BOOLEAN:
            // Truth values have no type of their own: "true" becomes 1 and "false" 0.
            return CreateNumber<I>(node.GetText() == "true" ? 1.0 : 0.0);
        case INTEGER:
        case FLOAT: {
            double value = 0.0;
            CoreUtilities::ParseDouble(node.GetText().GetString(), value);
            return CreateNumber<I>(value);
        }
        // Returns null for remainders, strings and dates: the grammar allows them, but they have no
        // function objects.
        default:
            return BuildBinaryOperation(node, Copy(GetOperator(node.GetType())));
    }
}

template <class I>
std::unique_ptr<I> TLocalFormulaBuilder<I>::BuildCall(const CFormulaNode& node) {
    switch (node.GetChildCount()) {
        case 1:
            return BuildUnaryOperation(node, CreateFunction(node.GetText()));
        case 2:
            return BuildBinaryOperation(node, CreateBinaryFunction(node.GetText()));
        default:
            return nullptr;
    }
}

template <class I>
std::unique_ptr<I> TLocalFormulaBuilder<I>::BuildUnaryOperation(
    const CFormulaNode& node, std::unique_ptr<Math::IFunction> function) {
    if (!function) return nullptr;
    std::unique_ptr<I> operand = BuildNode(node.GetChild(0));
    if (!operand) return nullptr;
    return TFormulaObjects<I>::Compose(std::move(function), std::move(operand));
}

template <class I>
std::unique_ptr<I> TLocalFormulaBuilder<I>::BuildBinaryOperation(
    const CFormulaNode& node, std::unique_ptr<Math::IBinaryFunction> function) {
    if (!function) return nullptr;
    std::unique_ptr<I> left = BuildNode(node.GetChild(0));
    // The right side is built only if the left one succeeded, so the test of `right` below covers
    // both.
    std::unique_ptr<I> right = left ? BuildNode(node.GetChild(1)) : nullptr;
    if (!right) return nullptr;
    // The order of the operands matters for operators such as MINUS: "7-2" has to give 5, not -5.
    // With kOwned, the combination takes over the three released pointers.
    return std::unique_ptr<I>(new typename TFormulaObjects<I>::CCombination(
        left.release(), right.release(), function.release(), Core::kOwned));
}

// The member templates are defined in this source file, so other code can link only to these
// instances. Another interface needs a line here and its own TFormulaObjects.
template class TLocalFormulaBuilder<Math::IConstant>;
template class TLocalFormulaBuilder<Math::IFunction>;
template class TLocalFormulaBuilder<Math::IBinaryFunction>;

std::unique_ptr<Math::IFunction> CFunctionFormulaBuilder::BuildParameter(
    const Core::CCharString& name) {
    if (auto known = TLocalFormulaBuilder::BuildParameter(name)) return known;
    // The variable is the identity function, which returns its argument; the operations around it
    // are composed on top.
    return name == variable_ ? Copy(GetIdentityFunction()) : nullptr;
}

std::unique_ptr<Math::IBinaryFunction> CBinaryFunctionFormulaBuilder::BuildParameter(
    const Core::CCharString& name) {
    if (auto known = TLocalFormulaBuilder::BuildParameter(name)) return known;
    // If both variables have the same name, the name means the first one.
    if (name == x_) return Copy(GetXFunction());
    return name == y_ ? Copy(GetYFunction()) : nullptr;
}

std::unique_ptr<Math::IConstant> BuildConstant(const char* text) {
    // This builder adds no variables, so a formula can use numbers and "pi", but any other name
    // used as a value gives null.
    return CConstantFormulaBuilder().Build(text);
}

std::unique_ptr<Math::IFunction> BuildFunction(const char* text, const char* variable) {
    return CFunctionFormulaBuilder(variable).Build(text);
}

}  // namespace Orvel::SkinEngine
