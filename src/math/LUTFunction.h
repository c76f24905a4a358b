#pragma once

#include "core/LookupTable.h"
#include "math/FunctionObject.h"

namespace Orvel::Math {

/// The common base of functions that read a look-up table. Their owner must fill the table.
template <class C, class TTable>
class TTableFunction : public TFunctionObject<C, IFunction> {
public:
    TTable& GetTable() { return table_; }
    const TTable& GetTable() const { return table_; }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    TTable table_;
};

/// Reads its table at x. Beyond the ends, the value is constant.
template <class TTable>
class TLUTFunction : public TTableFunction<TLUTFunction<TTable>, TTable> {
public:
    static const char* const kClassId;

    double GetValue(double x) const override { return this->GetTable().GetValue(x); }
    void GetValues(std::span<const double> x, double* values) const override {
        this->GetTable().GetValues(x, values);
    }
};

/// The common base of functions that read their table as a ring. The ring begins at `offset_`,
/// which files store under the name `C::kOffsetName`.
template <class C, class TTable, class TOffset>
class TRingFunction : public TTableFunction<C, TTable> {
public:
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

protected:
    TOffset offset_ = 0;
};

/// A ring that begins at sample `offset_` of the table.
template <class TTable>
class TCircularLUTFunction : public TRingFunction<TCircularLUTFunction<TTable>, TTable, int>,
                             public virtual Containers::ICount {
public:
    static const char* const kClassId;
    static constexpr const char* kOffsetName = "offset";

    int GetCount() const override { return this->GetTable().GetCount(); }
    void SetCount(int count) override { this->GetTable().SetCount(count); }

    double GetValue(double x) const override;
};

/// The kind of ring that old files contain. Its first and last sample are the same point of the
/// ring, and `offset_` is a distance in x.
template <class TTable>
class TDeprecatedCircularLUTFunction
    : public TRingFunction<TDeprecatedCircularLUTFunction<TTable>, TTable, float> {
public:
    static const char* const kClassId;
    static constexpr const char* kOffsetName = "offsetValue";

    double GetValue(double x) const override;
};

}  // namespace Orvel::Math
