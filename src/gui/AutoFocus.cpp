#include "gui/AutoFocus.h"

#include "gui/WindowFunctions.h"
#include "gui/interfaces/Widget.h"
#include "platform/windowing/Input.h"

#include <utility>

namespace Orvel::GUI {

namespace {

/// The widget that the pointer entered while the user was typing, or null.
thread_local IWidgetBase* waiting = nullptr;

}  // namespace

bool IsTyping() { return SendMessageA(GetFocus(), WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL; }

void RequestAutoFocus(IWidgetBase& widget) {
    if (!IsInActiveWindow(widget.GetOwnerWindowHandle())) return;
    if (IsTyping()) {
        waiting = &widget;
    } else {
        widget.SetFocus(true);
    }
}

void CancelAutoFocus(const IWidgetBase& widget) {
    if (waiting == &widget) waiting = nullptr;
}

bool GrantAutoFocus() {
    IWidgetBase* const widget = std::exchange(waiting, nullptr);
    if (!widget || widget->HasFocus()) return false;
    widget->SetFocus(true);
    return true;
}

void GrantAutoFocusAfterTyping() {
    const bool isWaiting = waiting && IsInActiveWindow(waiting->GetOwnerWindowHandle());
    if (isWaiting && !IsTyping()) GrantAutoFocus();
}

}  // namespace Orvel::GUI
