#pragma once

#include "gui/interfaces/Targets.h"

#include <functional>

namespace Orvel::GUI {

class IWindowProc;

/// Passes every event to the next target. Without one, it ignores events and refuses keys. Derived
/// classes override the events that they handle.
class CKeyboardTarget : public virtual IKeyboardTarget {
public:
    explicit CKeyboardTarget(IKeyboardTarget* next = nullptr) : next_(next) {}

    void OnKeyDown(const IKeyEvent& event) override { Pass(&IKeyboardTarget::OnKeyDown, event); }
    void OnKeyUp(const IKeyEvent& event) override { Pass(&IKeyboardTarget::OnKeyUp, event); }
    void OnHotKey(const IHotKeyEvent& event) override { Pass(&IKeyboardTarget::OnHotKey, event); }
    bool FilterKey(const IKeyEvent& event) override { return next_ && next_->FilterKey(event); }
    void OnSetFocus(const IEvent& event) override { Pass(&IKeyboardTarget::OnSetFocus, event); }
    void OnKillFocus(const IEvent& event) override { Pass(&IKeyboardTarget::OnKillFocus, event); }

protected:
    /// Called for every event that is not overridden. `notify` sends the event to a target.
    virtual void PassOn(const IEvent& /*event*/,
                        const std::function<void(IKeyboardTarget&)>& notify) {
        if (next_) notify(*next_);
    }

private:
    template <class TEvent>
    void Pass(void (IKeyboardTarget::*notify)(const TEvent&), const TEvent& event) {
        PassOn(event, [&](IKeyboardTarget& target) { (target.*notify)(event); });
    }

    IKeyboardTarget* next_;
};

/// Passes the messages to the window's original procedure, and accepts the keys that this procedure
/// asks for.
class CNativeKeyboardTarget : public CKeyboardTarget {
public:
    explicit CNativeKeyboardTarget(IWindowProc& window) : window_(window) {}

    bool FilterKey(const IKeyEvent& event) override;

private:
    void PassOn(const IEvent& event,
                const std::function<void(IKeyboardTarget&)>& /*notify*/) override;

    IWindowProc& window_;
};

}  // namespace Orvel::GUI
