#pragma once

#include "core/DynamicVector.h"
#include "core/ValueVector.h"
#include "core/Vector.h"
#include "core/VectorMux.h"

#include <vector>

namespace Orvel::Audio::DSP {

/// The values of a filter's input parameters. Indices must be in range.
class CDynamicParamsValues : public virtual Containers::IValueVector<double> {
public:
    /// Keeps the allocated memory if the count gets smaller.
    void SetCount(int count) { values_.SetSize(count, false); }

    int GetCount() const override { return values_.GetSize(); }
    double GetValueAt(int index) const override { return values_[index]; }
    void SetValueAt(int index, double value) override { values_[index] = value; }

private:
    Core::TDynamicVector<double, Core::CStepGrowthStrategy, Core::TMemoryCopier> values_;
};

using CDynamicStringsValues = Containers::TValueVector<const char*, Core::CCharString>;

/// A fixed number of parameter values. Indices may be out of range: such values read as 0, and
/// setting them does nothing.
class CParamsValues : public virtual Containers::IValueVector<double> {
public:
    CParamsValues() = default;
    explicit CParamsValues(const Containers::IConstValueVector<double>& source);

    int GetCount() const override { return static_cast<int>(values_.size()); }
    double GetValueAt(int index) const override { return Has(index) ? values_[index] : 0.0; }
    void SetValueAt(int index, double value) override {
        if (Has(index)) values_[index] = value;
    }

private:
    bool Has(int index) const { return index >= 0 && index < GetCount(); }

    std::vector<double> values_;
};

/// Two vectors of parameter values, joined to one.
using CConstParamsValuesMux = Containers::TConstValueVectorMux<double>;

}  // namespace Orvel::Audio::DSP
