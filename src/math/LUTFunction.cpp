/*
 * Evaluates and stores functions that read a look-up table, either directly or as a ring. A ring
 * stores the table first and then its offset, under a name that the concrete class chooses. The
 * two rings wrap differently: one counts in samples, and its last sample is followed by the first;
 * the other shifts x itself.
 */
#include "math/LUTFunction.h"

#include "runtime/ClassIds.h"
#include "runtime/StaticFactory.h"
#include "serialization/LookupTableSerializer.h"

namespace Orvel::Math {

template <class C, class TTable>
bool TTableFunction<C, TTable>::Serialize(Serialization::IWriteDataStream& stream) const {
    return stream.WriteObject("table", Serialization::TLookupTableSerializer(table_));
}

template <class C, class TTable>
bool TTableFunction<C, TTable>::DeSerialize(const Serialization::IReadDataStream& stream) {
    Serialization::TLookupTableDeSerializer table(table_);
    return stream.ReadObject("table", table);
}

template <class C, class TTable, class TOffset>
bool TRingFunction<C, TTable, TOffset>::Serialize(Serialization::IWriteDataStream& stream) const {
    const bool written = TTableFunction<C, TTable>::Serialize(stream);
    // The result for the table is tested last, so that the offset is written even if the table
    // failed.
    return Serialization::WriteValue(stream, C::kOffsetName, offset_) && written;
}

template <class C, class TTable, class TOffset>
bool TRingFunction<C, TTable, TOffset>::DeSerialize(const Serialization::IReadDataStream& stream) {
    const bool read = TTableFunction<C, TTable>::DeSerialize(stream);
    // As in Serialize, the offset is read even if the table could not be.
    return Serialization::ReadValue(stream, C::kOffsetName, offset_) && read;
}

template <class TTable>
double TCircularLUTFunction<TTable>::GetValue(double x) const {
    const TTable& table = this->GetTable();
    const int count = table.GetCount();
    // Leaves before the remainder by count, which is undefined for 0.
    if (count == 0) return table.GetValue(x);

    // Brings the offset into [0, count). The second remainder is for negative numbers: with 8
    // samples, -3 becomes 5, and so does 21.
    const int offset = (this->offset_ % count + count) % count;  // files may contain any number
    const auto position = table.GetPosition(x) + offset;
    // The offset is below count, so one subtraction is enough: with 8 samples and offset 5,
    // position 4.5 becomes 9.5 and then 1.5.
    return table.GetValueAt(position >= count ? position - count : position);
}

template <class TTable>
double TDeprecatedCircularLUTFunction<TTable>::GetValue(double x) const {
    const TTable& table = this->GetTable();
    const float shifted = static_cast<float>(x) + this->offset_;
    const float period = table.GetMax() - table.GetMin();
    // In a table over [0, 1] with offset 0.25, x = 0.875 gives 1.125, which wraps to 0.125. A sum
    // equal to the maximum stays there, as both ends are the same point.
    return table.GetValue(shifted > table.GetMax() ? shifted - period : shifted);
}

}  // namespace Orvel::Math

namespace Orvel {

#define ORVEL_TABLE_FUNCTION(ID, ...)                                \
    template <>                                                      \
    const char* const __VA_ARGS__::kClassId = Runtime::ClassIds::ID; \
    template struct Runtime::TCreatable<__VA_ARGS__, Math::IFunction>;

ORVEL_TABLE_FUNCTION(kLUTFunctionFloatNearest, Math::TLUTFunction<Core::TNearestTable<float>>)
ORVEL_TABLE_FUNCTION(kLUTFunctionFloatLinear, Math::TLUTFunction<Core::TLinearTable<float>>)
ORVEL_TABLE_FUNCTION(kLUTFunctionFloatSpline, Math::TLUTFunction<Core::TSplineTable<float>>)
ORVEL_TABLE_FUNCTION(kLUTFunctionDoubleNearest, Math::TLUTFunction<Core::TNearestTable<double>>)
ORVEL_TABLE_FUNCTION(kLUTFunctionDoubleLinear, Math::TLUTFunction<Core::TLinearTable<double>>)
ORVEL_TABLE_FUNCTION(kLUTFunctionDoubleSpline, Math::TLUTFunction<Core::TSplineTable<double>>)
ORVEL_TABLE_FUNCTION(kCircularLUTFunctionFloatSpline,
                     Math::TCircularLUTFunction<Core::TSplineTable<float>>)
ORVEL_TABLE_FUNCTION(kCircularLUTFunctionDoubleSpline,
                     Math::TCircularLUTFunction<Core::TSplineTable<double>>)
ORVEL_TABLE_FUNCTION(kDeprecatedCircularLUTFunctionFloatSpline,
                     Math::TDeprecatedCircularLUTFunction<Core::TSplineTable<float>>)

}  // namespace Orvel
