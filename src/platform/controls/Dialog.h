#pragma once

#include "platform/controls/Control.h"

namespace Platform {

/// The base class of the system's own modal dialogs.
class CDialog : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    /// Shows the dialog in the middle of its owner or of a monitor, and returns when it is closed.
    /// `first` is the control that gets the focus. The owner is disabled meanwhile.
    void Run(SIZE size, HWND first);

protected:
    void Draw(HDC dc) override;

    HWND AddControl(const char* className, const char* text, DWORD style, const RECT& place,
                    DWORD extendedStyle = 0) const;
    virtual void OnCommand(HWND control, WORD code) = 0;
    /// Returns the point on which the dialog is centred: the middle of its owner, or of a monitor.
    POINT FindMiddle() const;

    /// The control that the wheel and the page keys scroll, even if another one has the focus.
    HWND scrolled_ = nullptr;

private:
    void Center(const SIZE& size) const;
    void Handle(const MSG& message);
    /// Handles the keys that work with the focus on any control, such as Tab. Returns false for
    /// other keys.
    bool PressKey(const MSG& message);
    void MoveFocus(int direction);
    /// Presses the button with the focus, or else the default one.
    void PressButton(HWND focus);
};

/// Creates a hidden dialog. Returns null if that fails.
template <class TDialog>
std::shared_ptr<TDialog> CreateDialog(const char* className, const char* title, HWND owner) {
    const WNDCLASSA description{0, HandleControl<TDialog>, nullptr, nullptr, className};
    RegisterClassA(&description);
    const HWND window =
        CreateWindowExA(0, className, title, WS_CLIPCHILDREN, 0, 0, 0, 0, owner, nullptr);
    return std::static_pointer_cast<TDialog>(CControl::Find(window));
}

}  // namespace Platform
