#pragma once

#include "runtime/DynamicObject.h"
#include "serialization/Serializable.h"

namespace Orvel::DataModel::Objects {

/// The value of a custom property.
class IDynamicPropertyValue : public virtual Runtime::IDynamicObject,
                              public virtual Serialization::ITypeSerializable {
public:
    virtual IDynamicPropertyValue* Clone() const = 0;
};

}  // namespace Orvel::DataModel::Objects
