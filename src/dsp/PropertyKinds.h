#pragma once

#include "core/Collection.h"
#include "core/Dirty.h"
#include "core/Vector.h"

namespace Orvel::Math {
class IBinaryFunction;
class IFunction;
}  // namespace Orvel::Math

namespace Orvel::DataModel::Objects {
class IConstCurveInfo;
class IConstCustomPropertyInfo;
class IConstParamInfo;
class IConstStringInfo;
class IConstSurfaceInfo;
class IDynamicPropertyValue;
}  // namespace Orvel::DataModel::Objects

namespace Orvel::Audio::DSP {

/// The kinds of inputs and outputs that a filter has besides audio.
enum EPropertyKind {
    kParams,
    kStrings,
    kCurves,
    kSurfaces,
    kCustomProperties,
    kPropertyKinds  // the number of kinds
};

using IParamsInfo = Containers::IConstVector<DataModel::Objects::IConstParamInfo>;
using IStringsInfo = Containers::IConstVector<DataModel::Objects::IConstStringInfo>;
using ICurvesInfo = Containers::IConstVector<DataModel::Objects::IConstCurveInfo>;
using ISurfacesInfo = Containers::IConstVector<DataModel::Objects::IConstSurfaceInfo>;
using ICustomPropertiesInfo =
    Containers::IConstVector<DataModel::Objects::IConstCustomPropertyInfo>;

using IConstParamsValues = Containers::IConstValueVector<double>;
using IConstStringsValues = Containers::IConstValueVector<const char*>;
using IConstCurvesValues = Containers::IConstValueVector<const Math::IFunction&>;
using IConstSurfacesValues = Containers::IConstValueVector<const Math::IBinaryFunction&>;
using IConstCustomPropertiesValues =
    Containers::IConstValueVector<const DataModel::Objects::IDynamicPropertyValue&>;

using IParamsValues = Containers::IValueVector<double>;
using IStringsValues = Containers::IValueVector<const char*>;
using ICurvesValues = Containers::IValueVector<const Math::IFunction&>;
using ISurfacesValues = Containers::IValueVector<const Math::IBinaryFunction&>;
using ICustomPropertiesValues =
    Containers::IValueVector<const DataModel::Objects::IDynamicPropertyValue&>;

/// One flag for each value of a kind, set if the value has changed. These interfaces can only read
/// and clear the flags: their owner sets them through `CDirtyFlags`.
using IConstDirtyFlags = Containers::IConstVector<Core::IDirty>;
using IDirtyFlags = Containers::IVector<Core::IDirty>;

class CDirtyFlags
    : public CoreUtilities::TDynamicCollection<Core::CDirty, Core::IDirty, IDirtyFlags> {
public:
    using TDynamicCollection::TDynamicCollection;

    void SetDirty(int index) { GetStorage()[index].SetDirty(); }
    void ClearDirty() {
        for (Core::CDirty& flag : GetStorage()) flag.ClearDirty();
    }
};

}  // namespace Orvel::Audio::DSP
