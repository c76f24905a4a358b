#pragma once

#include "gui/interfaces/Targets.h"

#include <functional>

namespace Orvel::GUI {

class IWindowProc;

/// Passes every event on, or drops it when there is no next target; then it takes no key either.
/// Classes that handle some of them derive from it and override those.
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
    /// What becomes of every event that is not overridden. `notify` hands it to a target.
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

/// Gives the messages back to the window's own procedure, and takes the keys that this one wants.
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
