#pragma once

#include "serialization/Serializable.h"

#include <memory>
#include <span>

namespace Orvel::Math {

/// A function that can be composed of other functions, which may be composed themselves.
class IComposed : public virtual Serialization::ITypeSerializable {
public:
    /// Subtracts the number of calls in one evaluation from `left`. Stops counting when `left`
    /// reaches 0.
    virtual void CountCalls(int& left) const { --left; }
};

/// Returns false if the function would take too long to evaluate or to copy. The number of calls
/// can grow exponentially: it doubles each time that a formula uses another one twice.
inline bool IsAffordable(const IComposed& function) {
    int left = 10000;
    function.CountCalls(left);
    return left > 0;
}

/// A curve y = f(x).
class IFunction : public virtual IComposed {
public:
    virtual double GetValue(double x) const = 0;
    /// Computes the values at many x. For look-up tables, this is faster than many calls of
    /// `GetValue`.
    virtual void GetValues(std::span<const double> x, double* values) const {
        for (const double at : x) *values++ = GetValue(at);
    }
    /// Returns a copy, or null if there is no memory for it.
    virtual std::unique_ptr<IFunction> Clone() const = 0;
};

/// A surface z = f(x, y).
class IBinaryFunction : public virtual IComposed {
public:
    virtual double GetValue(double x, double y) const = 0;
    virtual std::unique_ptr<IBinaryFunction> Clone() const = 0;
};

/// A value that depends on no variable.
class IConstant : public virtual IComposed {
public:
    virtual double GetValue() const = 0;
    virtual std::unique_ptr<IConstant> Clone() const = 0;
};

}  // namespace Orvel::Math
