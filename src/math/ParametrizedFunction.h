#pragma once

#include "core/Iterator.h"
#include "math/Function.h"

#include <memory>

namespace Orvel::Math {

/// A constant, curve or surface with named parameters, which are set later. I is its interface:
/// `IConstant`, `IFunction` or `IBinaryFunction`.
///
/// It has no lock: the caller must make sure that no parameter is set during an evaluation.
template <class I>
class TIParametrizedFunction {
public:
    using CNamesIterator = Containers::IConstValueIterator<const char*>;

    virtual ~TIParametrizedFunction() = default;

    /// Always returns the same object. Setting a parameter changes that object's values.
    virtual const I* GetFunction() const = 0;

    // These functions set a parameter wherever it is used. They return false if there is no
    // parameter of this name and type. Until a parameter is set, a constant is 0, a function
    // returns its argument, and a binary function returns the mean of its two arguments.
    virtual bool SetConstantParameter(const char* name, double value) = 0;
    /// Stores a copy of the function.
    virtual bool SetFunctionParameter(const char* name, const IFunction& function) = 0;
    virtual bool SetBinaryFunctionParameter(const char* name, const IBinaryFunction& function) = 0;

    // The names of the parameters of each type, without duplicates and in no particular order.
    virtual std::unique_ptr<CNamesIterator> CreateConstantParametersIterator() const = 0;
    virtual std::unique_ptr<CNamesIterator> CreateFunctionParametersIterator() const = 0;
    virtual std::unique_ptr<CNamesIterator> CreateBinaryFunctionParametersIterator() const = 0;
};

}  // namespace Orvel::Math
