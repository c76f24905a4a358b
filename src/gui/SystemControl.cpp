#include "gui/SystemControl.h"

#include "graphics/FontManager.h"
#include "gui/WindowFunctions.h"

namespace Orvel::GUI::Widgets {

namespace {

void SendFont(HWND control, const Graphics::IFont& font) {
    SendMessageA(control, WM_SETFONT, reinterpret_cast<WPARAM>(font.GetHandle()), TRUE);
}

/// Returns whether the message may change the appearance of a control.
bool ChangesLook(UINT message) {
    switch (message) {
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
        case WM_ENABLE:
        case WM_SETTEXT:
        case WM_MOUSELEAVE:
            return true;
        case WM_CTLCOLOREDIT:
        case WM_CTLCOLORSTATIC:
            // Sent while a control inside this one is being painted. A repaint would send the
            // message again, without end.
            return false;
        default:
            return message >= WM_KEYDOWN && message <= WM_MOUSEWHEEL;
    }
}

}  // namespace

void CSystemControl::PostProcessMessage(const INativeEvent& event) {
    const UINT message = event.GetMessage();
    WhileAlive([&] { CWidget::PostProcessMessage(event); },
               [&] {
                   if (ChangesLook(message)) InvalidateAbove(GetWindowRectangle(GetHandle()));
               });
}

void CSystemControl::SetFont(const Graphics::IFont& font) {
    font_ = font.Clone();
    SendFont(GetHandle(), *font_);
}

const Graphics::IFont& CSystemControl::GetFont() const {
    return font_ ? *font_ : Graphics::GetDefaultFont();
}

bool CSystemControl::CreateControl(DWORD extendedStyle, const char* className, DWORD style,
                                   const IWidget& parent) {
    if (!CreateSystemWindow(extendedStyle, className, "", style, &parent)) return false;
    if (font_) SendFont(GetHandle(), *font_);
    return true;
}

}  // namespace Orvel::GUI::Widgets
