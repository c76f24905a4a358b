#pragma once

#include "gui/interfaces/Targets.h"

namespace Orvel::GUI {

class IWindowProc;

/// Passes every event on, or drops it when there is no next target; then it takes no key either.
/// Classes that handle some of them derive from it and override those.
class CKeyboardTarget : public virtual IKeyboardTarget {
public:
    explicit CKeyboardTarget(IKeyboardTarget* next = nullptr) : next_(next) {}

    void OnKeyDown(const IKeyEvent& event) override {
        if (next_) next_->OnKeyDown(event);
    }
    void OnKeyUp(const IKeyEvent& event) override {
        if (next_) next_->OnKeyUp(event);
    }
    void OnHotKey(const IHotKeyEvent& event) override {
        if (next_) next_->OnHotKey(event);
    }
    bool FilterKey(const IKeyEvent& event) override { return next_ && next_->FilterKey(event); }
    void OnSetFocus(const IEvent& event) override {
        if (next_) next_->OnSetFocus(event);
    }
    void OnKillFocus(const IEvent& event) override {
        if (next_) next_->OnKillFocus(event);
    }

private:
    IKeyboardTarget* next_;
};

/// Gives the messages back to the window's own procedure, and takes the keys that this one wants.
class CNativeKeyboardTarget : public virtual IKeyboardTarget {
public:
    explicit CNativeKeyboardTarget(IWindowProc& window) : window_(window) {}

    void OnKeyDown(const IKeyEvent& event) override;
    void OnKeyUp(const IKeyEvent& event) override;
    void OnHotKey(const IHotKeyEvent& event) override;
    bool FilterKey(const IKeyEvent& event) override;
    void OnSetFocus(const IEvent& event) override { CallDefault(event); }
    void OnKillFocus(const IEvent& event) override { CallDefault(event); }

private:
    void CallDefault(const IEvent& event);

    IWindowProc& window_;
};

}  // namespace Orvel::GUI
