/*
 * Turns the difference between two sets of filter properties into changes per sample for one
 * block. `ComputeVariations` reads the flags of the target set and fills one list for each
 * property kind; `ApplyChanges` then makes the target set current and empties flags and lists.
 */
#include "dsp/FilterPropertiesVariations.h"

namespace Orvel::Audio::DSP {

void CFilterPropertiesVariations::Prepare(const IFilter& filter) {
    for (CFilterProperties& properties : properties_) properties.ResetToDefaults(filter);
    target_->ClearDirty();
    for (int kind = 0; kind < kPropertyKinds; ++kind) {
        CVariations& variations = variations_[kind];
        // A block needs at most two elements, for c1 and c2. Sizing them now, then emptying the
        // list, leaves memory for later calls to reuse.
        variations.SetSize(2, false);
        for (CDynamicParamsValues& values : variations.GetStorage()) {
            values.SetCount(target_->GetDirty(kind).GetCount());
        }
        variations.SetSize(0, false);
    }
}

void CFilterPropertiesVariations::ComputeVariations(int samplesCount) {
    const double changePerSample = samplesCount != 0 ? 1.0 / samplesCount : 0.0;
    for (int kind = 0; kind < kPropertyKinds; ++kind) ComputeVariation(kind, changePerSample);
}

void CFilterPropertiesVariations::ComputeVariation(int kind, double changePerSample) {
    const IConstDirtyFlags& dirty = target_->GetDirty(kind);
    CVariations& variations = variations_[kind];
    variations.SetSize(1, false);
    CDynamicParamsValues& values = variations.GetStorage()[0];
    values.SetCount(dirty.GetCount());

    bool changed = false;
    for (int i = 0; i < dirty.GetCount(); ++i) {
        double value = 0.0;
        if (dirty.GetAt(i).IsDirty()) {
            changed = true;
            // With 4 samples, a parameter that goes from 2 to 10 gets 0.25 * 8 = 2 per sample; a
            // changed string gets just the fraction 0.25.
            value = changePerSample;
            if (kind == kParams) value *= GetParamDistance(i);
        }
        // Unflagged entries need their 0, since the reused element may hold numbers of an earlier
        // block.
        values.SetValueAt(i, value);
    }
    if (!changed) variations.SetSize(0, false);
}

double CFilterPropertiesVariations::GetParamDistance(int param) const {
    return GetTargetProperties()->GetParamsValues().GetValueAt(param) -
           GetCurrentProperties()->GetParamsValues().GetValueAt(param);
}

void CFilterPropertiesVariations::SetParamsOrder(int order) {
    CVariations& variations = variations_[kParams];
    const int paramsCount = target_->GetParamsValues().GetCount();
    const int oldOrder = variations.GetCount();
    variations.SetSize(order, false);
    // Existing coefficients stay, so going from order 1 to 2 keeps the linear change.
    for (int coefficient = oldOrder; coefficient < order; ++coefficient) {
        variations.GetStorage()[coefficient].SetCount(paramsCount);
        for (int i = 0; i < paramsCount; ++i) SetParamCoefficient(coefficient, i, 0.0);
    }
}

void CFilterPropertiesVariations::ApplyChanges() {
    current_->AssignChanged(*target_);
    // Pointers that callers fetched before this line now refer to the opposite role.
    std::swap(current_, target_);
    for (CFilterProperties& properties : properties_) properties.ClearDirty();
    for (CVariations& variations : variations_) variations.SetSize(0, false);
}

}  // namespace Orvel::Audio::DSP
