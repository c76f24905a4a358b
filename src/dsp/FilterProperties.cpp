/*
 * Fills the input values of a filter with their defaults, and carries changes from one set of
 * values to another. `ResetToDefaults` must come first, as it gives the lists and their flags
 * their sizes. After that, `AssignChanged` can go through two sets index by index, and the flags
 * decide what it copies.
 */
#include "dsp/FilterProperties.h"

#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/CustomPropertyInfo.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"
#include "dsp/Filter.h"

namespace Orvel::Audio::DSP {

using namespace DataModel::Objects;

// The member pointer lets one loop serve all five kinds, each with its own getter for the default.
// `TInfo` is deduced from `infos` and from `getDefault`, so the getter must be declared in the
// element class itself, not in a base of it.
template <class TValues, class TInfo, class TValue>
void CFilterProperties::Reset(EPropertyKind kind, TValues& values,
                              const Containers::IConstVector<TInfo>& infos,
                              TValue (TInfo::*getDefault)() const) {
    const int count = infos.GetCount();
    values.SetCount(count);
    dirty_[kind].SetSize(count, true);
    for (int i = 0; i < count; ++i) {
        values.SetValueAt(i, (infos.GetAt(i).*getDefault)());
        dirty_[kind].SetDirty(i);
    }
}

void CFilterProperties::ResetToDefaults(const IFilter& filter) {
    Reset(kParams, params_, filter.GetParamsInfo(), &IConstParamInfo::GetDefault);
    Reset(kStrings, strings_, filter.GetStringsInfo(), &IConstStringInfo::GetDefaultText);
    Reset(kCurves, curves_, filter.GetCurvesInfo(), &IConstCurveInfo::GetDefaultCurve);
    Reset(kSurfaces, surfaces_, filter.GetSurfacesInfo(), &IConstSurfaceInfo::GetDefaultSurface);
    Reset(kCustomProperties, customProperties_, filter.GetCustomPropertiesInfo(),
          &IConstCustomPropertyInfo::GetDefaultValue);
}

void CFilterProperties::AssignChanged(const CFilterProperties& source) {
    const auto assign = [&source](EPropertyKind kind, const auto& from, auto& to) {
        for (int i = 0; i < to.GetCount(); ++i) {
            // If only the second of three parameters is flagged, the first and the third keep
            // their values here. The flags of both objects are left to the caller.
            if (source.GetDirty(kind).GetAt(i).IsDirty()) to.SetValueAt(i, from.GetValueAt(i));
        }
    };
    assign(kParams, source.params_, params_);
    assign(kStrings, source.strings_, strings_);
    assign(kCurves, source.curves_, curves_);
    assign(kSurfaces, source.surfaces_, surfaces_);
    assign(kCustomProperties, source.customProperties_, customProperties_);
}

void CFilterProperties::ClearDirty() {
    // Call this once the flagged values have been passed on; otherwise the next `AssignChanged`
    // from this object copies them again.
    for (CDirtyFlags& flags : dirty_) flags.ClearDirty();
}

}  // namespace Orvel::Audio::DSP
