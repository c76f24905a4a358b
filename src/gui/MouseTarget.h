#pragma once

#include "gui/interfaces/Targets.h"

namespace Orvel::GUI {

class IWindowProc;

/// Passes every event on, or drops it when there is no next target. Classes that handle some of
/// them derive from it and override those.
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

private:
    template <class TEvent>
    void Pass(void (IMouseTarget::*notify)(const TEvent&), const TEvent& event) {
        if (next_) (next_->*notify)(event);
    }

    IMouseTarget* next_;
};

/// Gives the messages back to the window's own procedure. What the toolkit has derived from them is
/// none of its business.
class CNativeMouseTarget : public virtual IMouseTarget {
public:
    explicit CNativeMouseTarget(IWindowProc& window) : window_(window) {}

    void OnLeftButtonDown(const IMouseEvent& event) override { CallDefault(event); }
    void OnLeftButtonUp(const IMouseEvent& event) override { CallDefault(event); }
    void OnLeftButtonClick(const IMouseEvent& /*event*/) override {}
    void OnLeftButtonDoubleClick(const IMouseEvent& event) override { CallDefault(event); }
    void OnRightButtonDown(const IMouseEvent& event) override { CallDefault(event); }
    void OnRightButtonUp(const IMouseEvent& event) override { CallDefault(event); }
    void OnRightButtonClick(const IMouseEvent& /*event*/) override {}
    void OnRightButtonDoubleClick(const IMouseEvent& event) override { CallDefault(event); }
    void OnMouseEnter(const IMouseEvent& /*event*/) override {}
    void OnMouseMove(const IMouseEvent& event) override { CallDefault(event); }
    void OnMouseHover(const IMouseEvent& event) override { CallDefault(event); }
    void OnMouseLeave(const IMouseEvent& event) override { CallDefault(event); }
    void OnMouseDrag(const IMouseEvent& /*event*/) override {}
    void OnMouseWheel(const IMouseWheelEvent& event) override { CallDefault(event); }

private:
    void CallDefault(const IEvent& event);

    IWindowProc& window_;
};

}  // namespace Orvel::GUI
