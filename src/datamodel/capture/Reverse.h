#pragma once

#include "core/EventProvider.h"

namespace Orvel::DataModel {

/// Something that can run the other way round, such as a link or a slider.
class IReverse {
public:
    virtual ~IReverse() = default;

    virtual void SetReversed(bool reversed) = 0;
    virtual bool IsReversed() const = 0;
    /// Fires when the direction has changed, after the new one took effect.
    virtual Core::IEventProvider& GetReversedChangedEventProvider() = 0;
};

}  // namespace Orvel::DataModel
