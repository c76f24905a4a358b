#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

class IConstStringInfo : public virtual IConstObjectInfo {
public:
    virtual const char* GetDefaultText() const = 0;
};

}  // namespace Orvel::DataModel::Objects
