#pragma once

#include "core/Iterator.h"
#include "math/Function.h"

#include <memory>

namespace Orvel::Math {

/// A constant, curve or surface with free names that are bound by and by. I is its interface:
/// `IConstant`, `IFunction` or `IBinaryFunction`.
///
/// Binding changes what an evaluation reads, and nothing here locks: the caller keeps them apart.
template <class I>
class TIParametrizedFunction {
public:
    using CNamesIterator = Containers::IConstValueIterator<const char*>;

    virtual ~TIParametrizedFunction() = default;

    /// The same object for the whole life of this one; bindings change its values in place.
    virtual const I* GetFunction() const = 0;

    // Bind every use of a name. False when the name has no use of that kind. Until it is bound, a
    // value is 0, a function gives its argument and a binary function the mean of its two.
    virtual bool SetConstantParameter(const char* name, double value) = 0;
    /// Keeps a copy of the function.
    virtual bool SetFunctionParameter(const char* name, const IFunction& function) = 0;
    virtual bool SetBinaryFunctionParameter(const char* name, const IBinaryFunction& function) = 0;

    // The names of each kind, once each and in no special order.
    virtual std::unique_ptr<CNamesIterator> CreateConstantParametersIterator() const = 0;
    virtual std::unique_ptr<CNamesIterator> CreateFunctionParametersIterator() const = 0;
    virtual std::unique_ptr<CNamesIterator> CreateBinaryFunctionParametersIterator() const = 0;
};

}  // namespace Orvel::Math
