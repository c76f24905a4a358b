#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

class IDynamicPropertyValue;

class IConstCustomPropertyInfo : public virtual IConstObjectInfo {
public:
    virtual const IDynamicPropertyValue& GetDefaultValue() const = 0;
};

}  // namespace Orvel::DataModel::Objects
