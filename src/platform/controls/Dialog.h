#pragma once

#include "platform/controls/Control.h"

namespace Platform {

/// A window of the system's own that holds controls, and that the user answers before he goes on.
class CDialog : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    /// Shows the dialog over its owner, or in the middle of the screen, until it is closed; one of
    /// its controls gets the focus first. The owner is disabled meanwhile.
    void Run(SIZE size, HWND first);

protected:
    void Draw(HDC dc) override;

    HWND AddControl(const char* className, const char* text, DWORD style, const RECT& place,
                    DWORD extendedStyle = 0) const;
    virtual void OnCommand(HWND control, WORD code) = 0;
    /// Where the middle of the dialog belongs: in that of its owner, or of a monitor.
    POINT FindMiddle() const;

    /// The control that the wheel and the page keys scroll, whatever has the focus.
    HWND scrolled_ = nullptr;

private:
    void Center(const SIZE& size) const;
    void Handle(const MSG& message);
    /// Keys that operate the dialog whatever control has the focus; false for others.
    bool PressKey(const MSG& message);
    void MoveFocus(int direction);
    /// Return presses the button with the focus, or else the default one.
    void PressButton(HWND focus);
};

/// A hidden dialog whose control is a TDialog; null when it cannot be made.
template <class TDialog>
std::shared_ptr<TDialog> CreateDialog(const char* className, const char* title, HWND owner) {
    const WNDCLASSA description{0, HandleControl<TDialog>, nullptr, nullptr, className};
    RegisterClassA(&description);
    const HWND window =
        CreateWindowExA(0, className, title, WS_CLIPCHILDREN, 0, 0, 0, 0, owner, nullptr);
    return std::static_pointer_cast<TDialog>(CControl::Find(window));
}

}  // namespace Platform
