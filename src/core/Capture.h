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

/// Captures do not nest: the first `EndCapture` ends the gesture.
class CCapture : public virtual ICapture {
public:
    IEventProvider& GetBeginCaptureEventProvider() override { return begun_; }
    IEventProvider& GetEndCaptureEventProvider() override { return ended_; }
    bool IsCaptured() const override { return captured_; }
    void BeginCapture() override;
    void EndCapture() override;

private:
    CEventProvider begun_;
    CEventProvider ended_;
    bool captured_ = false;
};

}  // namespace Orvel::Core
