#pragma once

#include "core/EventProvider.h"

namespace Orvel::DataModel {

/// Something whose direction can be reversed, such as a link or a slider.
class IReverse {
public:
    virtual ~IReverse() = default;

    virtual void SetReversed(bool reversed) = 0;
    virtual bool IsReversed() const = 0;
    /// Fires after a new direction has taken effect.
    virtual Core::IEventProvider& GetReversedChangedEventProvider() = 0;
};

}  // namespace Orvel::DataModel
