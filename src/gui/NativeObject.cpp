#include "gui/NativeObject.h"

#include "core/Change.h"
#include "core/Command.h"
#include "gui/NativeEvents.h"
#include "gui/WindowFunctions.h"
#include "gui/interfaces/LightWidget.h"
#include "platform/windowing/Input.h"

#include <algorithm>
#include <utility>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DSize;

CNativeObject::CNativeObject(const char* property, WNDPROC procedure)
    : property_(property), procedure_(procedure) {}

CNativeObject::~CNativeObject() {
    const HWND window = window_;
    DetachWindow();
    DestroyWindow(window);
    deleted_.Notify();
}

// Connecting the object and its window.

void CNativeObject::AttachWindow(HWND window) {
    window_ = window;
    SetPropA(window, property_, this);
    savedProcedure_ = reinterpret_cast<WNDPROC>(
        SetWindowLongPtrA(window, GWLP_WNDPROC, reinterpret_cast<std::intptr_t>(procedure_)));
    invoker_.Attach(window);
}

WNDPROC CNativeObject::DetachWindow() {
    if (!window_) return nullptr;
    SetWindowLongPtrA(window_, GWLP_WNDPROC, reinterpret_cast<std::intptr_t>(savedProcedure_));
    RemovePropA(window_, property_);
    window_ = nullptr;
    invoker_.Detach();
    return savedProcedure_;
}

LRESULT CNativeObject::CallObject(const char* property, HWND window, UINT message, WPARAM wParam,
                                  LPARAM lParam) {
    auto* const object = static_cast<CNativeObject*>(GetPropA(window, property));
    if (!object) return DefWindowProcA(window, message, wParam, lParam);
    CWin32NativeEvent event(window, message, wParam, lParam);
    object->HandleNativeEvent(event);
    return event.GetResult();
}

void CNativeObject::CallDefaultWindowProc(INativeEvent& event) {
    const bool isOwn = window_ && event.GetHandle() == window_;
    event.SetResult(isOwn ? CallWindowProcA(savedProcedure_, window_, event.GetMessage(),
                                            event.GetWParam(), event.GetLParam())
                          : 0);
}

// Messages.

namespace {

thread_local std::uint64_t lastMessage = 0;
thread_local std::uint64_t currentMessage = 0;
thread_local std::uint64_t interruptedMessage = 0;

}  // namespace

std::uint64_t CNativeObject::GetMessageNumber() { return currentMessage; }

std::uint64_t CNativeObject::GetInterruptedMessageNumber() { return interruptedMessage; }

void CNativeObject::HandleNativeEvent(INativeEvent& event) {
    const std::uint64_t outer = std::exchange(interruptedMessage, currentMessage);
    currentMessage = ++lastMessage;
    const bool isEnabled = event.GetWParam() == 1;
    const bool changesEnabled =
        event.GetMessage() == WM_ENABLE && enabled_.exchange(isEnabled) != isEnabled;
    bool goOn = false;
    WhileAlive([&] { goOn = PreFilterMessage(event); },
               [&] {
                   if (goOn) ProcessMessage(event);
               },
               [&] {
                   if (changesEnabled) enableChanged_.Notify();
               },
               [&] { PostProcessMessage(event); });
    currentMessage = std::exchange(interruptedMessage, outer);
}

bool CNativeObject::PreFilterMessage(INativeEvent& event) {
    switch (event.GetMessage()) {
        case WM_MOVE:
            position_ = GetPlace();
            return true;
        case WM_SIZE:
            size_ = GetSize();
            return true;
        case WM_TIMER:
            timers_.HandleTimerMessage(event.GetWParam());
            return true;
        case CWin32WindowThreadInvoker::kMessage:
            if (!invoker_.HandleInvokeMessage(event.GetWParam(), event.GetLParam())) return true;
            event.SetResult(0);
            return false;
        default:
            return true;
    }
}

void CNativeObject::PostProcessMessage(const INativeEvent& event) {
    // A copy, so that listeners cannot change the result.
    CWin32NativeEvent copy(event);
    WhileAlive(
        [&] {
            switch (event.GetMessage()) {
                case WM_CREATE:
                    timers_.ArmAll();
                    if (opacity_ < 1) ApplyOpacity();
                    break;
                case WM_DESTROY:
                    destroyed_.Notify();
                    break;
                case WM_SIZE:
                    sizeChanged_.Notify();
                    break;
                case WM_SETFOCUS:
                case WM_KILLFOCUS:
                    focusChanged_.Notify();
                    break;
            }
        },
        [&] { native_.Notify(Private::CEvent(copy)); });
}

// Flags that other threads may set.

void CNativeObject::OnFlagChanged(void (CNativeObject::*apply)(), Core::CEventProvider& changed) {
    if (IsOnOtherThread()) {
        GetThreadInvoker().InvokeAsync(Core::MakeCommand([this, apply, &changed] {
            WhileAlive([&] { (this->*apply)(); }, [&] { changed.Notify(); });
        }));
        return;
    }
    if (IsCreated()) GetThreadInvoker().InvokeAsync(Core::MakeCommand(this, apply));
    changed.Notify();
}

void CNativeObject::Show(bool shown) {
    if (shown_.exchange(shown) == shown) return;
    OnFlagChanged(&CNativeObject::ApplyShown, visibilityChanged_);
}

void CNativeObject::SetEnabled(bool enabled) {
    if (enabled_.exchange(enabled) == enabled) return;
    OnFlagChanged(&CNativeObject::ApplyEnabled, enableChanged_);
}

void CNativeObject::ApplyShown() { ShowWindow(window_, shown_ ? SW_SHOWNORMAL : SW_HIDE); }
void CNativeObject::ApplyEnabled() { EnableWindow(window_, enabled_); }

// Position and appearance.

C2DSize CNativeObject::GetSize() const {
    if (window_) return GetWindowRectangle(window_).GetSize();
    const auto known = [](int side) { return side == CW_USEDEFAULT ? 0 : side; };
    return {known(size_.GetWidth()), known(size_.GetHeight())};
}

void CNativeObject::SetSize(const C2DSize& size) {
    size_ = size;
    if (!window_ || GetSize() == size) return;
    SetWindowPos(window_, nullptr, 0, 0, size.GetWidth(), size.GetHeight(),
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

C2DPoint CNativeObject::GetPlace() const {
    if (!window_) return position_;
    return ScreenToClient(GetParent(window_), GetWindowRectangle(window_).GetPosition());
}

void CNativeObject::SetPosition(const C2DPoint& position) {
    position_ = position;
    if (!window_ || GetPlace() == position) return;
    SetWindowPos(window_, nullptr, position.GetX(), position.GetY(), 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

IWidget* CNativeObject::MoveToHost(ILightWidget& parent) {
    IWidget* const host = parent.GetHostWidget();
    if (host) SetPosition(GetPlace() + parent.GetPositionInWindow());
    return host;
}

void CNativeObject::BringToFront() { PlaceBelow(window_, HWND_TOP); }

C2DSize CNativeObject::GetClientSize() const { return GetClientArea().GetSize(); }

Core::C2DRectangle CNativeObject::GetClientArea() const {
    return window_ ? GetWindowClientArea(window_) : Core::C2DRectangle({}, GetSize());
}

void CNativeObject::SetOpacity(float opacity) {
    if (!Core::Change(opacity_, opacity > 0 ? std::min(opacity, 1.0f) : 0)) return;
    ApplyOpacity();
    opacityChanged_.Notify();
}

void CNativeObject::ApplyOpacity() {
    if (window_ && !IsChildWindow(window_)) SetLayeredAlpha(window_, opacity_);
}

bool CNativeObject::HasFocus() const { return window_ && GetFocus() == window_; }

void CNativeObject::SetFocus(bool focused) {
    if (focused && window_) ::SetFocus(window_);
    if (!focused && HasFocus()) ::SetFocus(nullptr);
}

}  // namespace Orvel::GUI
