#pragma once

#include "gui/interfaces/Targets.h"

#include <functional>

namespace Orvel::GUI {

class IWindowProc;

/// Passes every event to the next target, or ignores it if there is none. Derived classes override
/// the events that they handle.
class CMouseTarget : public virtual IMouseTarget {
public:
    explicit CMouseTarget(IMouseTarget* next = nullptr) : next_(next) {}

    void OnLeftButtonDown(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnLeftButtonDown, event);
    }
    void OnLeftButtonUp(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnLeftButtonUp, event);
    }
    void OnLeftButtonClick(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnLeftButtonClick, event);
    }
    void OnLeftButtonDoubleClick(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnLeftButtonDoubleClick, event);
    }
    void OnRightButtonDown(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnRightButtonDown, event);
    }
    void OnRightButtonUp(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnRightButtonUp, event);
    }
    void OnRightButtonClick(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnRightButtonClick, event);
    }
    void OnRightButtonDoubleClick(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnRightButtonDoubleClick, event);
    }
    void OnMouseEnter(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnMouseEnter, event);
    }
    void OnMouseMove(const IMouseEvent& event) override { Pass(&IMouseTarget::OnMouseMove, event); }
    void OnMouseHover(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnMouseHover, event);
    }
    void OnMouseLeave(const IMouseEvent& event) override {
        Pass(&IMouseTarget::OnMouseLeave, event);
    }
    void OnMouseDrag(const IMouseEvent& event) override { Pass(&IMouseTarget::OnMouseDrag, event); }
    void OnMouseWheel(const IMouseWheelEvent& event) override {
        Pass(&IMouseTarget::OnMouseWheel, event);
    }

protected:
    /// Called for every event that is not overridden. `notify` sends the event to a target.
    virtual void PassOn(const IEvent& /*event*/, const std::function<void(IMouseTarget&)>& notify) {
        if (next_) notify(*next_);
    }

private:
    template <class TEvent>
    void Pass(void (IMouseTarget::*notify)(const TEvent&), const TEvent& event) {
        PassOn(event, [&](IMouseTarget& target) { (target.*notify)(event); });
    }

    IMouseTarget* next_;
};

/// Passes the messages to the window's original procedure. Clicks, drags and `OnMouseEnter` are
/// ignored, since there are no messages for them.
class CNativeMouseTarget : public CMouseTarget {
public:
    explicit CNativeMouseTarget(IWindowProc& window) : window_(window) {}

    void OnLeftButtonClick(const IMouseEvent& /*event*/) override {}
    void OnRightButtonClick(const IMouseEvent& /*event*/) override {}
    void OnMouseEnter(const IMouseEvent& /*event*/) override {}
    void OnMouseDrag(const IMouseEvent& /*event*/) override {}

private:
    void PassOn(const IEvent& event, const std::function<void(IMouseTarget&)>& /*notify*/) override;

    IWindowProc& window_;
};

}  // namespace Orvel::GUI
