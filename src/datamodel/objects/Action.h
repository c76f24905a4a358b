#pragma once

#include "core/Command.h"
#include "core/Enable.h"
#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::Graphics {
class I2DGraphics;
}

namespace Orvel::DataModel::Objects {

class IConstActionInfo : public virtual IConstObjectInfo {
public:
    /// The icon, or null.
    virtual const Graphics::I2DGraphics* GetGraphics() const = 0;
};

class IActionInfo : public virtual IConstActionInfo, public virtual IObjectInfo {
public:
    virtual void SetGraphics(const Graphics::I2DGraphics* icon, bool owned) = 0;
};

/// A command that the user can see and trigger.
class IConstAction : public virtual Core::IConstEnable, public virtual Core::ICommand {
public:
    virtual const IConstActionInfo& GetInfo() const = 0;
};

class IAction : public virtual IConstAction, public virtual Core::IEnable {};

}  // namespace Orvel::DataModel::Objects
