#pragma once

#include "gui/interfaces/Targets.h"

namespace Orvel::GUI {

class IWindowProc;

/// Passes every event to the next target. Derived classes override the events that they handle.
class CWidgetEventsTarget : public virtual IWidgetEventsTarget {
public:
    explicit CWidgetEventsTarget(IWidgetEventsTarget& next) : next_(next) {}

    void OnSize(const ISizeEvent& event) override { next_.OnSize(event); }
    void OnPosition(const IPositionEvent& event) override { next_.OnPosition(event); }
    void OnEnable(const IEnableEvent& event) override { next_.OnEnable(event); }
    void OnOtherBaseEvent(const IEvent& event) override { next_.OnOtherBaseEvent(event); }

    bool OnCreate(const IWindowCreateEvent& event) override { return next_.OnCreate(event); }
    void OnDestroy(const IEvent& event) override { next_.OnDestroy(event); }
    void OnOtherEvent(const IEvent& event) override { next_.OnOtherEvent(event); }

private:
    IWidgetEventsTarget& next_;
};

/// Passes the events to the window's original procedure.
class CNativeWidgetEventsHandler : public virtual IWidgetEventsTarget {
public:
    explicit CNativeWidgetEventsHandler(IWindowProc& window) : window_(window) {}

    void OnSize(const ISizeEvent& event) override;
    void OnPosition(const IPositionEvent& event) override;
    void OnEnable(const IEnableEvent& event) override;
    void OnOtherBaseEvent(const IEvent& event) override { OnUnhandledEvent(event); }

    bool OnCreate(const IWindowCreateEvent& /*event*/) override { return true; }
    void OnDestroy(const IEvent& event) override { OnUnhandledEvent(event); }
    void OnOtherEvent(const IEvent& /*event*/) override {}

    virtual void OnUnhandledEvent(const IEvent& event);

private:
    IWindowProc& window_;
};

}  // namespace Orvel::GUI
