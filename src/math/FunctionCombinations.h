#pragma once

#include "math/FunctionObject.h"
#include "math/FunctionPart.h"
#include "runtime/ClassIds.h"

#include <vector>

namespace Orvel::Math {

// Functions that are composed of a fixed number of others, none of which may be null. Borrowed
// parts must outlive the composed function. Copies always own clones of the parts.

/// Computes combineFunction(func1, func2), for constants, curves and surfaces.
template <class C, class I>
class TNFunctionsCombination : public TFunctionObject<C, I> {
public:
    TNFunctionsCombination() = default;
    TNFunctionsCombination(const I* func1, const I* func2, const IBinaryFunction* combineFunction,
                           Core::EOwnership ownership)
        : func1_(func1, ownership),
          func2_(func2, ownership),
          combineFunction_(combineFunction, ownership) {}

    void CountCalls(int& left) const override {
        CountCallsOf(left, func1_, func2_, combineFunction_);
    }
    bool Serialize(Serialization::IWriteDataStream& stream) const override {
        bool written = func1_.Write(stream, "func1");
        written &= func2_.Write(stream, "func2");
        written &= combineFunction_.Write(stream, "combineFunction");
        return written;
    }
    bool DeSerialize(const Serialization::IReadDataStream& stream) override {
        bool read = func1_.Read(stream, "func1");
        read &= func2_.Read(stream, "func2");
        read &= combineFunction_.Read(stream, "combineFunction");
        return read;
    }

protected:
    template <class... A>
    double Combine(A... arguments) const {
        const double value1 = func1_->GetValue(arguments...);
        const double value2 = func2_->GetValue(arguments...);
        return combineFunction_->GetValue(value1, value2);
    }

    TFunctionPart<I> func1_;
    TFunctionPart<I> func2_;
    TFunctionPart<IBinaryFunction> combineFunction_;
};

class CFunctionsCombination : public TNFunctionsCombination<CFunctionsCombination, IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kFunctionsCombination;

    using TNFunctionsCombination::TNFunctionsCombination;
    double GetValue(double x) const override { return Combine(x); }
    void GetValues(std::span<const double> x, double* values) const override {
        std::vector<double> others(x.size());
        func1_->GetValues(x, values);
        func2_->GetValues(x, others.data());
        for (const double other : others) {
            *values = combineFunction_->GetValue(*values, other);
            ++values;
        }
    }

    /// Borrows the new parts.
    void SetFunctions(const IFunction* func1, const IFunction* func2,
                      const IBinaryFunction* combineFunction) {
        func1_.Set(func1, Core::kBorrowed);
        func2_.Set(func2, Core::kBorrowed);
        combineFunction_.Set(combineFunction, Core::kBorrowed);
    }
};

class CBinaryFunctionsCombination
    : public TNFunctionsCombination<CBinaryFunctionsCombination, IBinaryFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kBinaryFunctionsCombination;

    using TNFunctionsCombination::TNFunctionsCombination;
    double GetValue(double x, double y) const override { return Combine(x, y); }
};

class CConstantsCombination : public TNFunctionsCombination<CConstantsCombination, IConstant> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kConstantsCombination;

    using TNFunctionsCombination::TNFunctionsCombination;
    double GetValue() const override { return Combine(); }
};

/// Computes function(argument), where the argument is a constant or a surface. Files store the
/// argument under the name `C::kArgumentName`.
template <class C, class I>
class TFunctionComposition : public TFunctionObject<C, I> {
public:
    TFunctionComposition() = default;
    TFunctionComposition(const IFunction* function, const I* argument, Core::EOwnership ownership)
        : function_(function, ownership), argument_(argument, ownership) {}

    void CountCalls(int& left) const override { CountCallsOf(left, function_, argument_); }
    bool Serialize(Serialization::IWriteDataStream& stream) const override {
        const bool written = function_.Write(stream, "function");
        return argument_.Write(stream, C::kArgumentName) && written;
    }
    bool DeSerialize(const Serialization::IReadDataStream& stream) override {
        const bool read = function_.Read(stream, "function");
        return argument_.Read(stream, C::kArgumentName) && read;
    }

protected:
    TFunctionPart<IFunction> function_;
    TFunctionPart<I> argument_;
};

class CConstantComposition : public TFunctionComposition<CConstantComposition, IConstant> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kConstantComposition;
    static constexpr const char* kArgumentName = "constFunction";

    CConstantComposition() = default;
    CConstantComposition(std::unique_ptr<const IFunction> function,
                         std::unique_ptr<const IConstant> constFunction)
        : TFunctionComposition(function.release(), constFunction.release(), Core::kOwned) {}

    double GetValue() const override { return function_->GetValue(argument_->GetValue()); }
};

class CBinaryFunctionComposition
    : public TFunctionComposition<CBinaryFunctionComposition, IBinaryFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kBinaryFunctionComposition;
    static constexpr const char* kArgumentName = "binaryFunction";

    using TFunctionComposition::TFunctionComposition;
    double GetValue(double x, double y) const override {
        return function_->GetValue(argument_->GetValue(x, y));
    }
};

/// A placeholder for a function that is set later.
template <class C, class I>
class TFunctionProxy : public TFunctionObject<C, I> {
public:
    explicit TFunctionProxy(const I* function = GetDefaultFunction<I>(),
                            Core::EOwnership ownership = Core::kBorrowed)
        : value_(function, ownership) {}

    void SetFunction(const I* function, Core::EOwnership ownership) {
        value_.Set(function, ownership);
    }

    void CountCalls(int& left) const override { CountCallsOf(left, value_); }
    bool Serialize(Serialization::IWriteDataStream& stream) const override {
        return value_.Write(stream, "value");
    }
    bool DeSerialize(const Serialization::IReadDataStream& stream) override {
        return value_.Read(stream, "value");
    }

protected:
    TFunctionPart<I> value_;
};

class CFunctionProxy : public TFunctionProxy<CFunctionProxy, IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kFunctionProxy;

    using TFunctionProxy::TFunctionProxy;
    double GetValue(double x) const override { return value_->GetValue(x); }
};

class CBinaryFunctionProxy : public TFunctionProxy<CBinaryFunctionProxy, IBinaryFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kBinaryFunctionProxy;

    using TFunctionProxy::TFunctionProxy;
    double GetValue(double x, double y) const override { return value_->GetValue(x, y); }
};

}  // namespace Orvel::Math
