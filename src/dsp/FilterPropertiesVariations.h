#pragma once

#include "dsp/FilterProperties.h"

#include <array>

namespace Orvel::Audio::DSP {

/// Describes how the inputs of a filter change during one block.
class IConstFilterPropertiesVariations {
public:
    virtual ~IConstFilterPropertiesVariations() = default;

    /// The values at the start of the block, and those at its end.
    virtual const IConstFilterProperties* GetCurrentProperties() const = 0;
    virtual const IConstFilterProperties* GetTargetProperties() const = 0;
    /// Returns the changes of one `EPropertyKind`, or an empty list if there are none. Each element
    /// has one number for each input. For parameters, the first element has the coefficients c1,
    /// and an optional second one the coefficients c2: after t samples, a value is start + c1 t +
    /// c2 t^2. Other kinds have one element, with the fraction of the change that happens at each
    /// sample.
    virtual const Containers::IConstVector<IConstParamsValues>& GetVariations(int kind) const = 0;
};

/// Variations to pass to a filter. To change values, set and flag them in the target properties,
/// call `ComputeVariations`, process a block, then call `ApplyChanges`.
class CFilterPropertiesVariations : public virtual IConstFilterPropertiesVariations {
public:
    CFilterPropertiesVariations() = default;
    CFilterPropertiesVariations(const CFilterPropertiesVariations&) = delete;
    CFilterPropertiesVariations& operator=(const CFilterPropertiesVariations&) = delete;

    /// Sets all values to the filter's defaults, and allocates the memory that blocks will need.
    void Prepare(const IFilter& filter);

    /// Makes the values change linearly from the current to the target ones.
    void ComputeVariations(int samplesCount);
    /// Sets the number of coefficients of each parameter, in [0, 2]. Added coefficients are 0.
    void SetParamsOrder(int order);
    /// Coefficient 0 is c1, coefficient 1 is c2.
    void SetParamCoefficient(int coefficient, int param, double value) {
        variations_[kParams].GetStorage()[coefficient].SetValueAt(param, value);
    }

    /// Makes the target values the current ones. Allocates nothing if only parameters have changed.
    void ApplyChanges();

    const CFilterProperties* GetCurrentProperties() const override { return current_; }
    const CFilterProperties* GetTargetProperties() const override { return target_; }
    CFilterProperties* GetCurrentProperties() { return current_; }
    CFilterProperties* GetTargetProperties() { return target_; }
    const Containers::IConstVector<IConstParamsValues>& GetVariations(int kind) const override {
        return variations_[kind];
    }

private:
    using CVariations =
        CoreUtilities::TDynamicCollection<CDynamicParamsValues, IConstParamsValues,
                                          Containers::IConstVector<IConstParamsValues>>;

    void ComputeVariation(int kind, double changePerSample);
    double GetParamDistance(int param) const;

    CFilterProperties properties_[2];
    CFilterProperties* current_ = &properties_[0];
    CFilterProperties* target_ = &properties_[1];
    std::array<CVariations, kPropertyKinds> variations_;
};

}  // namespace Orvel::Audio::DSP
