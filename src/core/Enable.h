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

}  // namespace Orvel::Core
