#include "gui/WindowFunctions.h"

#include "graphics/Rectangle.h"
#include "gui/interfaces/Widget.h"
#include "platform/windowing/Input.h"

#include <string>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;

bool IsChildWindow(HWND window) { return HasStyle(window, GWL_STYLE, WS_CHILD); }

HWND GetTopLevelWindow(HWND window) {
    while (const HWND parent = GetParent(window)) window = parent;
    return window;
}

C2DRectangle GetWindowRectangle(HWND window) {
    RECT rectangle{};
    GetWindowRect(window, &rectangle);
    return Graphics::FromRect(rectangle);
}

C2DRectangle GetWindowClientArea(HWND window) {
    RECT client{};
    GetClientRect(window, &client);
    const C2DPoint origin = ClientToScreen(window, {});
    return {origin - GetWindowRectangle(window).GetPosition(),
            Graphics::FromRect(client).GetSize()};
}

C2DPoint ScreenToClient(HWND window, const C2DPoint& point) {
    POINT result{point.GetX(), point.GetY()};
    if (window) ::ScreenToClient(window, &result);
    return {result.x, result.y};
}

C2DPoint ClientToScreen(HWND window, const C2DPoint& point) {
    POINT result{point.GetX(), point.GetY()};
    if (window) ::ClientToScreen(window, &result);
    return {result.x, result.y};
}

C2DPoint GetPointerPosition() {
    POINT pointer{};
    GetCursorPos(&pointer);
    return {pointer.x, pointer.y};
}

Core::CCharString GetWindowTextString(HWND window) {
    std::string text(GetWindowTextLengthA(window) + 1, '\0');
    GetWindowTextA(window, text.data(), static_cast<int>(text.size()));
    return text.c_str();
}

void SetClientSize(HWND window, const Core::C2DSize& size) {
    RECT whole{0, 0, size.GetWidth(), size.GetHeight()};
    if (!IsChildWindow(window)) {
        AdjustWindowRectEx(&whole, static_cast<DWORD>(GetWindowLongPtrA(window, GWL_STYLE)),
                           static_cast<DWORD>(GetWindowLongPtrA(window, GWL_EXSTYLE)));
    }
    SetWindowPos(window, nullptr, 0, 0, whole.right - whole.left, whole.bottom - whole.top,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

bool HasStyle(HWND window, int index, DWORD style) {
    return GetWindowLongPtrA(window, index) & style;
}

void SetStyle(HWND window, int index, DWORD style, bool set) {
    const auto before = static_cast<DWORD>(GetWindowLongPtrA(window, index));
    SetWindowLongPtrA(window, index, set ? before | style : before & ~style);
}

void SetLayeredAlpha(HWND window, float opacity) {
    const int alpha = static_cast<int>(opacity * 255.0);
    SetStyle(window, GWL_EXSTYLE, WS_EX_LAYERED, alpha < 255);
    if (alpha < 255) SetLayeredWindowAttributes(window, 0, static_cast<BYTE>(alpha), LWA_ALPHA);
}

void PlaceBelow(HWND window, HWND sibling) {
    SetWindowPos(window, sibling, 0, 0, 0, 0,
                 SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

void SetParentWindow(HWND child, HWND parent) {
    IWidget* const childWidget = GetWidgetObject(child);
    IWidget* const parentWidget = GetWidgetObject(parent);
    if (childWidget && parentWidget) {
        childWidget->SetParentWidget(*parentWidget);
    } else if (IsChildWindow(child)) {
        SetParent(child, parent);
    }
}

bool IsInActiveWindow(HWND window) {
    const HWND top = GetTopLevelWindow(window);
    return top && top == GetActiveWindow();
}

void InvalidateTransparentSiblings(HWND window, const C2DRectangle& rectangle) {
    while ((window = GetWindow(window, GW_HWNDPREV))) {
        IWidget* const sibling = GetWidgetObject(window);
        if (!sibling || !IsShownInParent(window) || !sibling->IsTransparent()) continue;
        const C2DRectangle shared = Intersection(rectangle, GetWindowRectangle(window));
        if (shared.GetSize().IsEmpty()) continue;
        sibling->InvalidateNativeRect(
            {ScreenToClient(window, shared.GetPosition()), shared.GetSize()}, false);
    }
}

}  // namespace Orvel::GUI
