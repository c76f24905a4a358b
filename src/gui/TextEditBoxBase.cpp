#include "gui/TextEditBoxBase.h"

#include "core/Change.h"
#include "gui/Cursor.h"
#include "gui/Window.h"
#include "gui/WindowFunctions.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <cstring>
#include <utility>

namespace Orvel::GUI::Widgets {

CTextEditBoxBase::CTextEditBoxBase(DataModel::TICaptureValue<const char*>& value)
    : value_(value),
      textColor_(Graphics::FromColorRef(GetSysColor(COLOR_WINDOWTEXT))),
      textBackgroundColor_(Graphics::FromColorRef(GetSysColor(COLOR_WINDOW))),
      backgroundColor_(textBackgroundColor_),
      valueChanged_(value.GetValueChangedEventProvider(), this, &CTextEditBoxBase::Invalidate) {
    SetCursor(CreateSystemCursor(ECursorKind::kIBeam).get());
    SetSize({75, 23});
}

bool CTextEditBoxBase::CreateInWidget(IWidget& parent) {
    const bool created = CreateControl(clientEdge_ ? WS_EX_CLIENTEDGE : 0, "Edit",
                                       WS_CHILD | WS_TABSTOP | ES_AUTOHSCROLL, parent);
    Invalidate();
    return created;
}

// The text.

Core::CCharString CTextEditBoxBase::GetText() const { return GetWindowTextString(GetHandle()); }

void CTextEditBoxBase::SelectAll() {
    const char* const text = value_.GetValue();
    if (text) SendMessageA(GetHandle(), EM_SETSEL, 0, static_cast<LPARAM>(std::strlen(text)));
}

void CTextEditBoxBase::Invalidate() {
    CSystemControl::Invalidate();
    const Core::CCharString text = value_.GetValue();
    const bool isTyping = isWritingKey_ && HasFocus();
    if (isTyping || GetText() == text) return;
    SetWindowTextA(GetHandle(), text.GetString());
    isTyped_ = false;
}

void CTextEditBoxBase::Write() {
    // Read first: a listener may change the text.
    const Core::CCharString text = GetText();
    const bool isRetyped = std::exchange(isTyped_, false) && writeSameText_;
    if (!IsCreated() || (text == value_.GetValue() && !isRetyped)) return;
    WhileAlive(
        [&] {
            if (inGesture_) value_.BeginCapture();  // other code may have ended the gesture
        },
        [&] { value_.SetValue(text.GetString()); });
}

void CTextEditBoxBase::WriteKey() {
    isWritingKey_ = keepsTypedText_;
    WhileAlive([&] { Write(); }, [&] { isWritingKey_ = false; });
}

// The gesture.

void CTextEditBoxBase::BeginGesture() {
    if (!std::exchange(inGesture_, true)) value_.BeginCapture();
}

void CTextEditBoxBase::EndGesture() {
    if (std::exchange(inGesture_, false)) value_.EndCapture();
}

void CTextEditBoxBase::OnSetFocus(INativeEvent& event) {
    WhileAlive([&] { BeginGesture(); }, [&] { CSystemControl::ProcessMessage(event); });
}

void CTextEditBoxBase::OnKillFocus(INativeEvent& event) {
    WhileAlive([&] { Write(); }, [&] { EndGesture(); },
               [&] { CSystemControl::ProcessMessage(event); });
}

void CTextEditBoxBase::OnReturn() {
    WhileAlive([&] { Write(); }, [&] { EndGesture(); },
               [&] {
                   if (!HasFocus()) return;
                   // In a dialog, the user can go on with Tab. In a skin, the knobs need the focus.
                   if (HasTabOrder(GetHandle())) return BeginGesture();
                   ::SetFocus(GetParent(GetHandle()));
               },
               [&] { enter_.Notify(); });
}

// Messages.

void CTextEditBoxBase::ProcessMessage(INativeEvent& event) {
    switch (event.GetMessage()) {
        case WM_SETFOCUS:
            return OnSetFocus(event);
        case WM_KILLFOCUS:
            return OnKillFocus(event);
        case WM_LBUTTONDBLCLK:
            // After the first click, Return may already have taken the focus away.
            return WhileAlive([&] { SetFocus(true); },
                              [&] { CSystemControl::ProcessMessage(event); });
        case WM_CHAR:
            return OnCharacter(event);
        case kReflectedMessage + WM_COMMAND:
            if (HIWORD(event.GetWParam()) != EN_UPDATE) return;
            isTyped_ = true;
            if (updateWhileTyping_) WriteKey();
            return;
        case kReflectedMessage + WM_CTLCOLOREDIT:
        case kReflectedMessage + WM_CTLCOLORSTATIC:
            return OnColorMessage(event);
        default:
            return CSystemControl::ProcessMessage(event);
    }
}

void CTextEditBoxBase::OnCharacter(INativeEvent& event) {
    switch (event.GetWParam()) {
        case VK_RETURN:
            return OnReturn();
        case VK_TAB:
            return;
        default:
            return CSystemControl::ProcessMessage(event);
    }
}

// The colours.

void CTextEditBoxBase::SetTextColor(const Graphics::CColor& color) {
    if (Core::Change(textColor_, color)) Repaint();
}

void CTextEditBoxBase::SetTextBackgroundColor(const Graphics::CColor& color) {
    if (Core::Change(textBackgroundColor_, color)) Repaint();
}

void CTextEditBoxBase::SetBackgroundColor(const Graphics::CColor& color) {
    if (Core::Change(backgroundColor_, color)) Repaint();
}

void CTextEditBoxBase::OnColorMessage(INativeEvent& event) {
    const auto dc = reinterpret_cast<HDC>(event.GetWParam());
    if (!dc || reinterpret_cast<HWND>(event.GetLParam()) != GetHandle()) return;
    ::SetTextColor(dc, ToColorRef(textColor_));
    SetBkColor(dc, ToColorRef(textBackgroundColor_));
    const LOGBRUSH description{ToColorRef(backgroundColor_)};
    brush_ = Graphics::TGdiHandle<Platform::CGdiBrush>(CreateBrushIndirect(&description));
    event.SetResult(reinterpret_cast<LRESULT>(brush_.Get()));
}

}  // namespace Orvel::GUI::Widgets
