#pragma once

#include "core/EventProvider.h"

namespace Orvel::Core {

class IConstEnable {
public:
    virtual ~IConstEnable() = default;

    virtual bool IsEnabled() const = 0;
    virtual IEventProvider& GetEnableChangedEventProvider() = 0;
};

class IEnable : public virtual IConstEnable {
public:
    virtual void SetEnabled(bool enabled) = 0;
};

class CEnable : public virtual IEnable {
public:
    explicit CEnable(bool enabled = true) : enabled_(enabled) {}

    bool IsEnabled() const override { return enabled_; }
    IEventProvider& GetEnableChangedEventProvider() override { return changed_; }
    void SetEnabled(bool enabled) override;

private:
    bool enabled_;
    CEventProvider changed_;
};

}  // namespace Orvel::Core
