#pragma once

#include "platform/controls/ControlLook.h"
#include "platform/windowing/WindowSystem.h"

#include <memory>
#include <string>

namespace Platform {

/// The base class of the system's own controls and dialogs. If a message destroys the window, this
/// object still exists until the message has been handled. Everything that the control does must be
/// in `Handle`, since programs replace the procedures of controls and pass on only some messages.
class CControl {
public:
    explicit CControl(HWND window) : window_(window) {}
    virtual ~CControl() = default;
    CControl(const CControl&) = delete;
    CControl& operator=(const CControl&) = delete;

    virtual LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam);

    /// Returns the control of a window, or null if the window has none or does not exist.
    static std::shared_ptr<CControl> Find(HWND window);
    static void Attach(HWND window, std::shared_ptr<CControl> control);

protected:
    /// Draws the control in client coordinates. `dc` has the control's font, and draws text without
    /// a background.
    virtual void Draw(HDC dc) = 0;

    void Print(HDC dc);
    /// Repaints the whole control, with its frame.
    void Invalidate();
    CLook GetLook() const;
    HFONT GetFont() const;
    RECT GetClient() const;
    /// Returns the text of the window, even if the program has replaced its procedure.
    std::string GetText() const;
    void SetText(const std::string& text);
    SIZE Measure(std::string_view text) const;

    /// Whether the window is visible and accepts input.
    bool IsUsable() const;
    /// Sends WM_COMMAND to the parent, which may do anything in response, even destroy the control.
    void SendCommand(WORD code);

    const HWND window_;
    bool isHot_ = false;
    bool isPressed_ = false;

private:
    void Paint();
    void FollowMouse();

    std::shared_ptr<CGdiObject> font_;
};

/// The window procedure of controls of type TControl.
template <class TControl>
LRESULT HandleControl(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CREATE) CControl::Attach(window, std::make_shared<TControl>(window));
    const std::shared_ptr<CControl> control = CControl::Find(window);
    return control ? control->Handle(message, wParam, lParam)
                   : DefWindowProcA(window, message, wParam, lParam);
}

// The window classes that the system itself registers.
constexpr const char* kScrollBarClass = "#ScrollBar";
LRESULT HandleButton(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleEdit(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleComboBox(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleTabs(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleTip(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleScrollBar(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

}  // namespace Platform
