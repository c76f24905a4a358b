/*
 * Holds the input values of a filter in five lists, one for each kind of property, next to flags
 * that mark single values as changed. A reader gets the const interface, and an editor the one
 * derived from it; `CFilterProperties` implements both on the same members. The lists and flags
 * get their sizes from the filter in `ResetToDefaults`, so that comes before any access by index.
 * Values and flags are separate: code that writes a value also has to flag it, if others are to
 * notice.
 */
#pragma once

#include "datamodel/objects/DynamicPropertyValue.h"
#include "dsp/ParamsValues.h"
#include "dsp/PropertyKinds.h"
#include "math/Function.h"

#include <array>

namespace Orvel::Audio::DSP {

class IFilter;

/// The values of all inputs of a filter, with flags for those that have changed.
class IConstFilterProperties {
public:
    virtual ~IConstFilterProperties() = default;

    virtual const IConstParamsValues& GetParamsValues() const = 0;
    virtual const IConstStringsValues& GetStringsValues() const = 0;
    virtual const IConstCurvesValues& GetCurvesValues() const = 0;
    virtual const IConstSurfacesValues& GetSurfacesValues() const = 0;
    virtual const IConstCustomPropertiesValues& GetCustomPropertiesValues() const = 0;
    /// `kind` is an `EPropertyKind`.
    virtual const IConstDirtyFlags& GetDirty(int kind) const = 0;
};

// Adds a writable version of each getter. The using declarations keep the const versions visible,
// which the new functions of the same name would otherwise hide. On a non-const object, a call
// selects the writable version, even if the caller only reads.
class IFilterProperties : public virtual IConstFilterProperties {
public:
    using IConstFilterProperties::GetCurvesValues;
    using IConstFilterProperties::GetCustomPropertiesValues;
    using IConstFilterProperties::GetDirty;
    using IConstFilterProperties::GetParamsValues;
    using IConstFilterProperties::GetStringsValues;
    using IConstFilterProperties::GetSurfacesValues;

    virtual IParamsValues& GetParamsValues() = 0;
    virtual IStringsValues& GetStringsValues() = 0;
    /// These three lists store copies of the objects that are set.
    virtual ICurvesValues& GetCurvesValues() = 0;
    virtual ISurfacesValues& GetSurfacesValues() = 0;
    virtual ICustomPropertiesValues& GetCustomPropertiesValues() = 0;
    virtual IDirtyFlags& GetDirty(int kind) = 0;
};

// The const and the writable getters return the same lists, so a change through one is seen
// through the other, and references to the lists stay valid as long as this object.
class CFilterProperties : public virtual IFilterProperties {
public:
    /// Sets every input of the filter to its default value and flags it as changed.
    void ResetToDefaults(const IFilter& filter);
    /// Copies the values that are flagged in `source`, which must belong to the same filter.
    void AssignChanged(const CFilterProperties& source);
    // `index` is the position in the list of this kind, so it must be below the count that
    // `ResetToDefaults` has set.
    void SetDirty(int kind, int index) { dirty_[kind].SetDirty(index); }
    void ClearDirty();

    const IConstParamsValues& GetParamsValues() const override { return params_; }
    const IConstStringsValues& GetStringsValues() const override { return strings_; }
    const IConstCurvesValues& GetCurvesValues() const override { return curves_; }
    const IConstSurfacesValues& GetSurfacesValues() const override { return surfaces_; }
    const IConstCustomPropertiesValues& GetCustomPropertiesValues() const override {
        return customProperties_;
    }
    const IConstDirtyFlags& GetDirty(int kind) const override { return dirty_[kind]; }

    IParamsValues& GetParamsValues() override { return params_; }
    IStringsValues& GetStringsValues() override { return strings_; }
    ICurvesValues& GetCurvesValues() override { return curves_; }
    ISurfacesValues& GetSurfacesValues() override { return surfaces_; }
    ICustomPropertiesValues& GetCustomPropertiesValues() override { return customProperties_; }
    IDirtyFlags& GetDirty(int kind) override { return dirty_[kind]; }

private:
    template <class TValues, class TInfo, class TValue>
    void Reset(EPropertyKind kind, TValues& values, const Containers::IConstVector<TInfo>& infos,
               TValue (TInfo::*getDefault)() const);

    CDynamicParamsValues params_;
    CDynamicStringsValues strings_;
    // Curves, surfaces and custom properties are used through abstract interfaces. Such objects
    // cannot be list elements themselves, so these lists hold pointers that they own.
    Containers::TOwnedPointersValueVector<Math::IFunction> curves_;
    Containers::TOwnedPointersValueVector<Math::IBinaryFunction> surfaces_;
    Containers::TOwnedPointersValueVector<DataModel::Objects::IDynamicPropertyValue>
        customProperties_;
    // Indexed by `EPropertyKind`. The index is not checked, so `kind` must be from 0 to
    // `kPropertyKinds` - 1. Each element has one flag for each value in the list of its kind.
    std::array<CDirtyFlags, kPropertyKinds> dirty_;
};

}  // namespace Orvel::Audio::DSP
