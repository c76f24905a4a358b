#pragma once

#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/CustomPropertyInfo.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"

namespace Orvel::DataModel::Objects {

// These functions return the default value of a descriptor. They have the same name for all kinds
// of descriptors, so that templates can call them.

inline double GetDefaultValue(const IConstParamInfo& info) { return info.GetDefault(); }
inline const char* GetDefaultValue(const IConstStringInfo& info) { return info.GetDefaultText(); }
inline const Math::IFunction& GetDefaultValue(const IConstCurveInfo& info) {
    return info.GetDefaultCurve();
}
inline const Math::IBinaryFunction& GetDefaultValue(const IConstSurfaceInfo& info) {
    return info.GetDefaultSurface();
}
inline const IDynamicPropertyValue& GetDefaultValue(const IConstCustomPropertyInfo& info) {
    return info.GetDefaultValue();
}

}  // namespace Orvel::DataModel::Objects
