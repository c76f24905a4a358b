#pragma once

#include "platform/controls/ControlLook.h"
#include "platform/windowing/WindowSystem.h"

#include <memory>
#include <string>

namespace Platform {

/// What a window of the system's own remembers and does. It lives as long as the window, and until
/// the message that it handles is done. All behaviour lies in its messages, since programs replace
/// the procedures of controls and pass on what they like.
class CControl {
public:
    explicit CControl(HWND window) : window_(window) {}
    virtual ~CControl() = default;
    CControl(const CControl&) = delete;
    CControl& operator=(const CControl&) = delete;

    virtual LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam);

    /// The control of a window; null when that has none, or is gone.
    static std::shared_ptr<CControl> Find(HWND window);
    static void Attach(HWND window, std::shared_ptr<CControl> control);

protected:
    /// In client coordinates. The context has the control's font and draws no ground for text.
    virtual void Draw(HDC dc) = 0;

    void Print(HDC dc);
    /// With the frame.
    void Invalidate();
    CLook GetLook() const;
    HFONT GetFont() const;
    RECT GetClient() const;
    /// Whatever procedure the window has by now.
    std::string GetText() const;
    void SetText(const std::string& text);
    SIZE Measure(std::string_view text) const;

    /// Whether the user can reach the window.
    bool IsUsable() const;
    /// The parent may do anything at this, also destroy the control.
    void Tell(WORD code);

    const HWND window_;
    bool isHot_ = false;
    bool isPressed_ = false;

private:
    void Paint();
    void FollowMouse();

    std::shared_ptr<CGdiObject> font_;
};

/// The procedure of a class of controls.
template <class TControl>
LRESULT HandleControl(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CREATE) CControl::Attach(window, std::make_shared<TControl>(window));
    const std::shared_ptr<CControl> control = CControl::Find(window);
    return control ? control->Handle(message, wParam, lParam)
                   : DefWindowProcA(window, message, wParam, lParam);
}

// The classes that are there from the beginning.
constexpr const char* kScrollBarClass = "#ScrollBar";
LRESULT HandleButton(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleEdit(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleComboBox(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleTabs(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleTip(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT HandleScrollBar(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

}  // namespace Platform
