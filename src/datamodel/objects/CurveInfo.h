#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::Math {
class IFunction;
}

namespace Orvel::DataModel::Objects {

class IConstParamInfo;
class IParamInfo;

/// Describes a curve: its axes, and what it shows when nothing else is known.
class IConstCurveInfo : public virtual IConstObjectInfo {
public:
    virtual const IConstParamInfo& GetXInfo() const = 0;
    virtual IParamInfo& GetXInfo() = 0;
    virtual const IConstParamInfo& GetYInfo() const = 0;
    virtual IParamInfo& GetYInfo() = 0;
    virtual const Math::IFunction& GetDefaultCurve() const = 0;
};

}  // namespace Orvel::DataModel::Objects
