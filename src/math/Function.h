#pragma once

#include "serialization/Serializable.h"

#include <memory>
#include <span>

namespace Orvel::Math {

/// What can be made of others, and those of others again.
class IComposed : public virtual Serialization::ITypeSerializable {
public:
    /// Takes the calls that one evaluation makes from `left`, and stops when none is left.
    virtual void CountCalls(int& left) const { --left; }
};

/// False for a function that takes too long to evaluate or to copy: each time that a formula uses
/// another one twice, the calls double.
inline bool IsAffordable(const IComposed& function) {
    int left = 10000;
    function.CountCalls(left);
    return left > 0;
}

/// A curve y = f(x).
class IFunction : public virtual IComposed {
public:
    virtual double GetValue(double x) const = 0;
    /// Reads many x, which tables do faster than one by one.
    virtual void GetValues(std::span<const double> x, double* values) const {
        for (const double at : x) *values++ = GetValue(at);
    }
    /// A new object of the same class; null when there is no memory for it.
    virtual std::unique_ptr<IFunction> Clone() const = 0;
};

/// A surface z = f(x, y).
class IBinaryFunction : public virtual IComposed {
public:
    virtual double GetValue(double x, double y) const = 0;
    virtual std::unique_ptr<IBinaryFunction> Clone() const = 0;
};

/// A value without a variable.
class IConstant : public virtual IComposed {
public:
    virtual double GetValue() const = 0;
    virtual std::unique_ptr<IConstant> Clone() const = 0;
};

}  // namespace Orvel::Math
