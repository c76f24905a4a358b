#include "gui/SystemControl.h"

#include "graphics/FontManager.h"

namespace Orvel::GUI::Widgets {

namespace {

void SendFont(HWND control, const Graphics::IFont& font) {
    SendMessageA(control, WM_SETFONT, reinterpret_cast<WPARAM>(font.GetHandle()), TRUE);
}

}  // namespace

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
