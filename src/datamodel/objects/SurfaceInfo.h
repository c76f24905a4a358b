#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::Math {
class IBinaryFunction;
}

namespace Orvel::DataModel::Objects {

class IConstParamInfo;
class IParamInfo;

/// Describes a surface; z is the axis of its values.
class IConstSurfaceInfo : public virtual IConstObjectInfo {
public:
    virtual const IConstParamInfo& GetXInfo() const = 0;
    virtual IParamInfo& GetXInfo() = 0;
    virtual const IConstParamInfo& GetYInfo() const = 0;
    virtual IParamInfo& GetYInfo() = 0;
    virtual const IConstParamInfo& GetZInfo() const = 0;
    virtual IParamInfo& GetZInfo() = 0;
    virtual const Math::IBinaryFunction& GetDefaultSurface() const = 0;
};

}  // namespace Orvel::DataModel::Objects
