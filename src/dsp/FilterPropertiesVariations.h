#pragma once

#include "dsp/FilterProperties.h"

#include <array>

namespace Orvel::Audio::DSP {

/// How the inputs of a filter change in the course of one block.
class IConstFilterPropertiesVariations {
public:
    virtual ~IConstFilterPropertiesVariations() = default;

    /// The values at the start of the block, and those at its end.
    virtual const IConstFilterProperties* GetCurrentProperties() const = 0;
    virtual const IConstFilterProperties* GetTargetProperties() const = 0;
    /// Takes an `EPropertyKind`. Empty when nothing of that kind changes; else with a value for
    /// each input. For parameters there are up to two elements, the coefficients c1 and c2 of the
    /// value start + c1 t + c2 t^2 after t samples. For the other kinds there is one, with the part
    /// of the change that falls on each sample.
    virtual const Containers::IConstVector<IConstParamsValues>& GetVariations(int kind) const = 0;
};

/// The host writes changed values into the target properties and flags them there, lets the filter
/// process a block with the variations, and commits them.
class CFilterPropertiesVariations : public virtual IConstFilterPropertiesVariations {
public:
    CFilterPropertiesVariations() = default;
    CFilterPropertiesVariations(const CFilterPropertiesVariations&) = delete;
    CFilterPropertiesVariations& operator=(const CFilterPropertiesVariations&) = delete;

    /// Sets all values to the filter's defaults and takes the room that blocks will need.
    void Prepare(const IFilter& filter);

    /// Describes straight lines from the current to the target values.
    void ComputeVariations(int samplesCount);
    /// Sets the number of coefficients of the parameters, 0 to 2. Those that are added are 0.
    void SetParamsOrder(int order);
    /// Coefficient 0 is c1, coefficient 1 is c2.
    void SetParamCoefficient(int coefficient, int param, double value) {
        variations_[kParams].GetStorage()[coefficient].SetValueAt(param, value);
    }

    /// Makes the target values the current ones. For parameters this allocates nothing.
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
