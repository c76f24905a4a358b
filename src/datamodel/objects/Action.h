#pragma once

#include "core/Command.h"
#include "core/Enable.h"
#include "core/Graphics.h"
#include "core/Ownership.h"
#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

class IConstActionInfo : public virtual IConstObjectInfo {
public:
    /// The icon, or null.
    virtual const Graphics::I2DGraphics* GetGraphics() const = 0;
};

class IActionInfo : public virtual IConstActionInfo, public virtual IObjectInfo {
public:
    /// Fires no event.
    virtual void SetGraphics(const Graphics::I2DGraphics* icon, Core::EOwnership ownership) = 0;
};

class CActionInfo : public CObjectInfo, public virtual IActionInfo {
public:
    const Graphics::I2DGraphics* GetGraphics() const override { return icon_.Get(); }
    void SetGraphics(const Graphics::I2DGraphics* icon, Core::EOwnership ownership) override {
        icon_.Set(icon, ownership);
    }

private:
    Core::TOwnership<const Graphics::I2DGraphics> icon_;
};

/// A command that the user can see and trigger.
class IConstAction : public virtual Core::IConstEnable, public virtual Core::ICommand {
public:
    virtual const IConstActionInfo& GetInfo() const = 0;
};

class IAction : public virtual IConstAction, public virtual Core::IEnable {};

/// An action that runs a command, unless the action is disabled.
class CAction : public virtual IAction {
public:
    CAction(Core::ICommand* command, Core::EOwnership ownership) : command_(command, ownership) {}

    const CActionInfo& GetInfo() const override { return info_; }
    /// For the owner, to set the name and the icon.
    CActionInfo& GetInfo() { return info_; }

    void Execute() override;

    bool IsEnabled() const override { return enable_.IsEnabled(); }
    void SetEnabled(bool enabled) override { enable_.SetEnabled(enabled); }
    Core::IEventProvider& GetEnableChangedEventProvider() override {
        return enable_.GetEnableChangedEventProvider();
    }

private:
    CActionInfo info_;
    Core::TOwnership<Core::ICommand> command_;
    Core::CEnable enable_;
};

}  // namespace Orvel::DataModel::Objects
