#pragma once

#include "gui/interfaces/Events.h"

namespace Orvel::GUI {

// Targets receive the events of a widget or window. A target may destroy the widget that calls it.

/// Events that both windows and widgets have.
class IWidgetBaseEventsTarget {
public:
    virtual ~IWidgetBaseEventsTarget() = default;

    virtual void OnSize(const ISizeEvent& event) = 0;
    virtual void OnPosition(const IPositionEvent& event) = 0;
    virtual void OnEnable(const IEnableEvent& event) = 0;
    virtual void OnOtherBaseEvent(const IEvent& event) = 0;
};

class IWidgetEventsTarget : public virtual IWidgetBaseEventsTarget {
public:
    /// Return false to cancel the creation.
    virtual bool OnCreate(const IWindowCreateEvent& event) = 0;
    virtual void OnDestroy(const IEvent& event) = 0;
    virtual void OnOtherEvent(const IEvent& event) = 0;
};

class IMouseTarget {
public:
    virtual ~IMouseTarget() = default;

    virtual void OnLeftButtonDown(const IMouseEvent& event) = 0;
    virtual void OnLeftButtonUp(const IMouseEvent& event) = 0;
    /// Called after the button-up, if the button was pressed on the same widget.
    virtual void OnLeftButtonClick(const IMouseEvent& event) = 0;
    virtual void OnLeftButtonDoubleClick(const IMouseEvent& event) = 0;
    virtual void OnRightButtonDown(const IMouseEvent& event) = 0;
    virtual void OnRightButtonUp(const IMouseEvent& event) = 0;
    virtual void OnRightButtonClick(const IMouseEvent& event) = 0;
    virtual void OnRightButtonDoubleClick(const IMouseEvent& event) = 0;
    virtual void OnMouseEnter(const IMouseEvent& event) = 0;
    virtual void OnMouseMove(const IMouseEvent& event) = 0;
    /// Called when the mouse has stopped over the widget.
    virtual void OnMouseHover(const IMouseEvent& event) = 0;
    virtual void OnMouseLeave(const IMouseEvent& event) = 0;
    /// Called after `OnMouseMove` while a button that was pressed on the widget is still down.
    virtual void OnMouseDrag(const IMouseEvent& event) = 0;
    virtual void OnMouseWheel(const IMouseWheelEvent& event) = 0;
};

class IKeyboardTarget {
public:
    virtual ~IKeyboardTarget() = default;

    /// Called when a key is pressed, and when a character is typed.
    virtual void OnKeyDown(const IKeyEvent& event) = 0;
    virtual void OnKeyUp(const IKeyEvent& event) = 0;
    virtual void OnHotKey(const IHotKeyEvent& event) = 0;
    /// Called before `OnKeyDown` and `OnKeyUp`. Returns whether the target handles the key. If not,
    /// the key is passed to the parent window.
    virtual bool FilterKey(const IKeyEvent& event) = 0;
    virtual void OnSetFocus(const IEvent& event) = 0;
    virtual void OnKillFocus(const IEvent& event) = 0;
};

}  // namespace Orvel::GUI
