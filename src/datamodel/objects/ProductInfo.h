#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

/// Describes a product or a skin for the about box.
class IConstProductInfo : public virtual IConstObjectInfo {
public:
    /// The short name; the name when there is none.
    virtual const char* GetDisplayName() const = 0;
    virtual const char* GetVersion() const = 0;
    virtual const char* GetLegalNotice() const = 0;
};

}  // namespace Orvel::DataModel::Objects
