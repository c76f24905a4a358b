#pragma once

#include "serialization/Serializable.h"

#include <memory>
#include <span>

namespace Orvel::Math {

/// A curve y = f(x).
class IFunction : public virtual Serialization::ITypeSerializable {
public:
    virtual double GetValue(double x) const = 0;
    /// Those at many x, which tables read faster than one by one.
    virtual void GetValues(std::span<const double> x, double* values) const {
        for (const double at : x) *values++ = GetValue(at);
    }
    /// A new object of the same class; null when there is no memory for it.
    virtual std::unique_ptr<IFunction> Clone() const = 0;
};

/// A surface z = f(x, y).
class IBinaryFunction : public virtual Serialization::ITypeSerializable {
public:
    virtual double GetValue(double x, double y) const = 0;
    virtual std::unique_ptr<IBinaryFunction> Clone() const = 0;
};

/// A value without a variable.
class IConstant : public virtual Serialization::ITypeSerializable {
public:
    virtual double GetValue() const = 0;
    virtual std::unique_ptr<IConstant> Clone() const = 0;
};

}  // namespace Orvel::Math
