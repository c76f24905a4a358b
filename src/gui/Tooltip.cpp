#include "gui/Tooltip.h"

#include "gui/WindowFunctions.h"
#include "gui/interfaces/Events.h"
#include "gui/interfaces/LightWidget.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

namespace Orvel::GUI::Widgets {

namespace {

/// In pixels. Wider texts are wrapped.
constexpr int kMaxWidth = 4096;

TOOLINFOA Describe(HWND tool, const char* text) {
    return {TTF_IDISHWND | TTF_TRANSPARENT, tool, reinterpret_cast<std::uintptr_t>(tool), text};
}

}  // namespace

CTooltipBase::CTool::CTool(CTooltipBase& tip, IWidget& window, IWidgetBase& tool)
    : window(window.GetHandle()),
      widget(tool),
      events(tool.GetNativeEventProvider(), &tip, &CTooltipBase::OnToolEvent),
      windowDestroyed(window.GetDestroyEventProvider(), &tip, &CTooltipBase::Close),
      windowDeleted(window.GetDeleteEventProvider(), &tip, &CTooltipBase::Close) {}

CTooltipBase::CTooltipBase(Core::TIConstValue<const char*>& text, EStyle style)
    : text_(text),
      style_(style),
      textColor_(Graphics::FromColorRef(GetSysColor(COLOR_INFOTEXT))),
      backgroundColor_(Graphics::FromColorRef(GetSysColor(COLOR_INFOBK))),
      textChanged_(text.GetValueChangedEventProvider(), this, &CTooltipBase::UpdateTipText) {}

// The window. It exists as long as `tool_` is set.

bool CTooltipBase::CreateInWidget(IWidget& tool) { return CreateTip(tool, tool); }

bool CTooltipBase::CreateInLightWidget(ILightWidget& tool) {
    Destroy();
    IWidget* const host = tool.GetHostWidget();
    if (!host || !CreateTip(*host, tool)) return false;
    tool_->deleted.emplace(tool.GetDeleteEventProvider(), this, &CTooltipBase::Close);
    tool_->mouseOverChanged.emplace(tool.GetMouseOverChangedEventProvider(), this,
                                    &CTooltipBase::OnMouseOverChanged);
    return true;
}

bool CTooltipBase::CreateTip(IWidget& window, IWidgetBase& tool) {
    Destroy();
    Show(false);
    const DWORD style = TTS_ALWAYSTIP | TTS_NOPREFIX | (style_ == kBalloon ? TTS_BALLOON : 0);
    if (!window.IsCreated() || !CreateControl(0, "tooltips_class32", style, window)) return false;
    tool_.emplace(*this, window, tool);
    const TOOLINFOA description = Describe(tool_->window, text_.GetValue());
    Send(TTM_ADDTOOLA, 0, reinterpret_cast<LPARAM>(&description));
    ApplySettings();
    tool.SetMouseSensitive(true);
    return true;
}

void CTooltipBase::ProcessMessage(INativeEvent& event) {
    if (event.GetMessage() == WM_DESTROY) tool_.reset();
    CSystemControl::ProcessMessage(event);
}

void CTooltipBase::Close() {
    tool_.reset();
    Destroy();
}

// Text, colours and delays.

void CTooltipBase::Send(UINT message, WPARAM wParam, LPARAM lParam) const {
    SendMessageA(GetHandle(), message, wParam, lParam);
}

void CTooltipBase::UpdateTipText() {
    if (!tool_) return;
    const TOOLINFOA description = Describe(tool_->window, text_.GetValue());
    Send(TTM_UPDATETIPTEXTA, 0, reinterpret_cast<LPARAM>(&description));
}

void CTooltipBase::ApplySettings() {
    Send(TTM_SETMAXTIPWIDTH, 0, kMaxWidth);
    Send(TTM_SETTIPTEXTCOLOR, ToColorRef(textColor_));
    Send(TTM_SETTIPBKCOLOR, ToColorRef(backgroundColor_));
    Send(TTM_SETDELAYTIME, TTDT_INITIAL, initialDelay_);
    Send(TTM_SETDELAYTIME, TTDT_RESHOW, initialDelay_);
    Send(TTM_SETDELAYTIME, TTDT_AUTOPOP, autoPopDelay_);
}

void CTooltipBase::SetTextColor(const Graphics::CColor& color) {
    textColor_ = color;
    ApplySettings();
}

void CTooltipBase::SetBackgroundColor(const Graphics::CColor& color) {
    backgroundColor_ = color;
    ApplySettings();
}

void CTooltipBase::SetInitialDelay(std::uint16_t delay) {
    initialDelay_ = delay;
    ApplySettings();
}

void CTooltipBase::SetAutoPopDelay(std::uint16_t delay) {
    autoPopDelay_ = delay;
    ApplySettings();
}

IWidget* CTooltipBase::GetCurrentTool() const {
    const bool isShown = SendMessageA(GetHandle(), TTM_GETCURRENTTOOLA, 0, 0);
    return isShown && tool_ ? GetWidgetFromHandle(tool_->window) : nullptr;
}

// The mouse.

void CTooltipBase::OnToolEvent(const IEvent& event) {
    switch (event.GetNativeEvent().GetMessage()) {
        case WM_MOUSEMOVE: {
            // Check the buttons here, too: when the pointer leaves the tool, `Restart` activates
            // the tip again, even if a button is still down.
            constexpr WPARAM kButtons = MK_LBUTTON | MK_RBUTTON | MK_MBUTTON;
            const bool isPressed = event.GetNativeEvent().GetWParam() & kButtons;
            if (activeWhilePressed_ || !isPressed) RelayMove();
            return;
        }
        case WM_LBUTTONDOWN:
        case WM_RBUTTONDOWN:
        case WM_MBUTTONDOWN:
            Send(TTM_ACTIVATE, activeWhilePressed_);
            if (activeWhilePressed_) RelayMove();
            return;
        case WM_LBUTTONUP:
        case WM_RBUTTONUP:
        case WM_MBUTTONUP:
            return Send(TTM_ACTIVATE, TRUE);
        case WM_MOUSELEAVE:
            return Restart();
        default:
            return;
    }
}

void CTooltipBase::OnMouseOverChanged() {
    // There is no WM_MOUSELEAVE if the pointer leaves a light widget, but not the native widget
    // that hosts it.
    if (!tool_->widget.IsMouseOver()) Restart();
}

void CTooltipBase::RelayMove() {
    const MSG message{tool_->window, WM_MOUSEMOVE, 0, 0};
    Send(TTM_RELAYEVENT, 0, reinterpret_cast<LPARAM>(&message));
}

void CTooltipBase::Restart() {
    Send(TTM_ACTIVATE, FALSE);
    Send(TTM_ACTIVATE, TRUE);
}

}  // namespace Orvel::GUI::Widgets
