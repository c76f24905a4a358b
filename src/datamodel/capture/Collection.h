#pragma once

#include "core/Connect.h"
#include "core/EventProvider.h"
#include "core/Vector.h"

namespace Orvel::DataModel {

/// A list in a skin's model, with events for changes of its length.
class IConstCollection : public virtual Containers::IConstCount, public virtual Core::IDisconnect {
public:
    /// Fires before items are added or removed, with the new count.
    virtual Core::TArgEventProvider<int>& GetCountChangingEventProvider() = 0;
    virtual Core::IEventProvider& GetCountChangedEventProvider() = 0;
};

class ICollection : public virtual IConstCollection, public virtual Containers::ICount {};

}  // namespace Orvel::DataModel
