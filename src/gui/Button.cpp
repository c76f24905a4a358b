#include "gui/Button.h"

#include "gui/WindowFunctions.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"

namespace Orvel::GUI::Widgets {

// The common part of push buttons and check boxes.

void CButtonBase::SetText(const char* text) {
    text_ = text;
    SetWindowTextA(GetHandle(), text_.GetString());
}

bool CButtonBase::CreateButton(DWORD style, const IWidget& parent) {
    if (!CreateControl(0, "Button", WS_CHILD | WS_TABSTOP | style, parent)) return false;
    SetText(text_.GetString());
    return true;
}

void CButtonBase::ProcessMessage(INativeEvent& event) {
    switch (event.GetMessage()) {
        case WM_PAINT:
            return PaintOverParent(event);
        case WM_KEYDOWN:
            return event.GetWParam() == VK_RETURN ? OnReturn(event)
                                                  : CWidget::ProcessMessage(event);
        case kReflectedMessage + WM_COMMAND:
            if (HIWORD(event.GetWParam()) == BN_CLICKED) OnPressed();
            return;
        default:
            return CWidget::ProcessMessage(event);
    }
}

void CButtonBase::OnReturn(INativeEvent& event) {
    // Dispatch the key first, since the click may change which widget receives it.
    WhileAlive([&] { CWidget::ProcessMessage(event); },
               [&] { SendMessageA(GetHandle(), BM_CLICK, 0, 0); });
}

void CButtonBase::PaintOverParent(INativeEvent& event) {
    IWidget* const parent = GetParentWidget();
    if (parent) parent->SetDrawBackgroundOnErase(true);
    CWidget::ProcessMessage(event);
    if (parent) parent->SetDrawBackgroundOnErase(false);
}

// The push button.

bool CButton::CreateInWidget(IWidget& parent) { return CreateButton(BS_PUSHBUTTON, parent); }

void CButton::SetDefault(bool isDefault) {
    SetStyle(GetHandle(), GWL_STYLE, BS_DEFPUSHBUTTON, isDefault);
    Invalidate();
}

void CButton::Click() { SendMessageA(GetHandle(), BM_CLICK, 0, 0); }

void CButton::ProcessMessage(INativeEvent& event) {
    // If this is the window's default button, `CDefaultButtonManager` restores its look afterwards.
    if (event.GetMessage() == WM_SETFOCUS) SetDefault(true);
    if (event.GetMessage() == WM_KILLFOCUS) SetDefault(false);
    CButtonBase::ProcessMessage(event);
}

// The check box.

bool CCheckBoxBase::CreateInWidget(IWidget& parent) {
    const bool created = CreateButton(BS_AUTOCHECKBOX | (pushLike_ ? BS_PUSHLIKE : 0), parent);
    Invalidate();
    return created;
}

bool CCheckBoxBase::IsChecked() const {
    return SendMessageA(GetHandle(), BM_GETCHECK, 0, 0) == BST_CHECKED;
}

void CCheckBoxBase::SetPushLike(bool pushLike) {
    pushLike_ = pushLike;
    SetStyle(GetHandle(), GWL_STYLE, BS_PUSHLIKE, pushLike);
    Invalidate();
}

void CCheckBoxBase::OnPressed() {
    WhileAlive([this] { GetEventsHandler().OnClick(); }, [this] { stateChanged_.Notify(); });
}

}  // namespace Orvel::GUI::Widgets
