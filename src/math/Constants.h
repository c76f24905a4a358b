#pragma once

#include "math/FunctionObject.h"
#include "runtime/ClassIds.h"
#include "serialization/DataStream.h"

namespace Orvel::Math {

/// The common base of functions whose value is constant.
template <class C, class I>
class TConstantValue : public TFunctionObject<C, I> {
public:
    explicit TConstantValue(double value = 0.0) : value_(value) {}

    void SetValue(double value) { value_ = value; }

    bool Serialize(Serialization::IWriteDataStream& stream) const override {
        return stream.WriteDouble("value", value_);
    }
    bool DeSerialize(const Serialization::IReadDataStream& stream) override {
        return stream.ReadDouble("value", value_);
    }

protected:
    double value_;
};

class CConstant : public TConstantValue<CConstant, IConstant> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kConstant;

    using TConstantValue::TConstantValue;
    double GetValue() const override { return value_; }
};

class CConstantFunction : public TConstantValue<CConstantFunction, IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kConstantFunction;

    using TConstantValue::TConstantValue;
    double GetValue(double /*x*/) const override { return value_; }
};

class CConstantBinaryFunction : public TConstantValue<CConstantBinaryFunction, IBinaryFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kConstantBinaryFunction;

    using TConstantValue::TConstantValue;
    double GetValue(double /*x*/, double /*y*/) const override { return value_; }
};

}  // namespace Orvel::Math
