#pragma once

#include "core/EventProvider.h"

#include <atomic>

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

/// A gesture that other code can only observe: the derived class begins and ends it. Gestures do
/// not nest: however often `Begin` was called, the first `End` ends the gesture.
template <class TEventProvider = CEventProvider>
class TConstCapture : public virtual IConstCapture {
public:
    IEventProvider& GetBeginCaptureEventProvider() override { return begun_; }
    IEventProvider& GetEndCaptureEventProvider() override { return ended_; }
    bool IsCaptured() const override { return captured_; }

protected:
    void Begin() {
        if (!captured_.exchange(true)) begun_.Notify();
    }
    void End() {
        if (captured_.exchange(false)) ended_.Notify();
    }
    /// Changes the state without an event.
    void StoreCaptured(bool captured) { captured_ = captured; }

private:
    TEventProvider begun_;
    TEventProvider ended_;
    std::atomic<bool> captured_ = false;  // other threads may read it
};

/// A gesture that any code can begin and end. If a class also inherits `TConstCapture` through
/// another base, both bases share one state.
template <class TEventProvider = CEventProvider>
class TCapture : public virtual TConstCapture<TEventProvider>, public virtual ICapture {
public:
    void BeginCapture() override { this->Begin(); }
    void EndCapture() override { this->End(); }
};

using CConstCapture = TConstCapture<>;
using CCapture = TCapture<>;

}  // namespace Orvel::Core
