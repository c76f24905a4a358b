#pragma once

#include "core/DynamicVector.h"
#include "core/Ownership.h"
#include "core/Vector.h"
#include "math/Function.h"
#include "runtime/ClassIds.h"

namespace Orvel::Math {

/// A function that is composed of a list of others, any of which may be null. Borrowed functions
/// must outlive the composed one. Copies always own clones of the functions.
template <class I>
class TNFunctionsAggregate : public virtual I, public virtual Containers::ICount {
public:
    /// Creates a list of `count` null entries.
    explicit TNFunctionsAggregate(int count = 0, Core::EOwnership ownership = Core::kBorrowed)
        : functions_(count), ownership_(ownership) {}
    TNFunctionsAggregate(const TNFunctionsAggregate& other);
    ~TNFunctionsAggregate() override;
    TNFunctionsAggregate& operator=(const TNFunctionsAggregate& other);

    /// The caller owns the copy.
    virtual TNFunctionsAggregate* CloneAggregate() const = 0;
    std::unique_ptr<I> Clone() const override { return std::unique_ptr<I>(CloneAggregate()); }

    int GetCount() const override { return functions_.GetSize(); }
    void SetCount(int count) override;
    /// Does nothing if `index` is out of range.
    void SetFunction(int index, const I* function);
    void Clear() { SetCount(0); }

    void CountCalls(int& left) const override;
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Reads the functions, which this object then owns. If any of them cannot be read, the list is
    /// empty.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

protected:
    Core::TDynamicVector<const I*, Core::CStepGrowthStrategy, Core::TMemoryCopier> functions_;

private:
    Core::EOwnership ownership_;
};

/// Applies the functions one after the other, beginning with the first.
class CFunctionsComposition : public TNFunctionsAggregate<IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kFunctionsComposition;

    using TNFunctionsAggregate::TNFunctionsAggregate;
    CFunctionsComposition* CloneAggregate() const override {
        return new CFunctionsComposition(*this);
    }
    const char* GetClassId() const override { return kClassId; }
    double GetValue(double x) const override;
};

/// Combines the values of the functions with F, from left to right. F is `Sum`, `Difference`,
/// `Division` or `Product` of the library.
template <double (*F)(double, double)>
class TFunctionsOperation : public TNFunctionsAggregate<IFunction> {
public:
    static const char* const kClassId;

    explicit TFunctionsOperation(Core::EOwnership ownership = Core::kBorrowed)
        : TNFunctionsAggregate(0, ownership) {}
    TFunctionsOperation* CloneAggregate() const override { return new TFunctionsOperation(*this); }
    const char* GetClassId() const override { return kClassId; }
    double GetValue(double x) const override {
        double result = 0.0;
        for (int i = 0; i < GetCount(); ++i) {
            if (!functions_[i]) continue;
            const double value = functions_[i]->GetValue(x);
            result = i == 0 ? value : F(result, value);
        }
        return result;
    }
};

}  // namespace Orvel::Math
