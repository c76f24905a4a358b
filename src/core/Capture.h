#pragma once

#include "core/EventProvider.h"

namespace Orvel::Core {

/// Whether a user's gesture on a value is in progress, such as a knob being dragged.
class IConstCapture {
public:
    virtual ~IConstCapture() = default;

    virtual IEventProvider& GetBeginCaptureEventProvider() = 0;
    virtual IEventProvider& GetEndCaptureEventProvider() = 0;
    virtual bool IsCaptured() const = 0;
};

class ICapture : public virtual IConstCapture {
public:
    virtual void BeginCapture() = 0;
    virtual void EndCapture() = 0;
};

}  // namespace Orvel::Core
