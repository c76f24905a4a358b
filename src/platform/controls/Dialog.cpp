/*
 * Runs a modal dialog in a message loop of its own. `Run` centres and shows the window, disables
 * the owner, and takes messages of the thread until the window is destroyed. Each message passes
 * through the private `Handle`, which offers key presses to `PressKey` before they are translated
 * and dispatched. Derived classes create their controls with `AddControl`, set `scrolled_`, and
 * learn about user actions in `OnCommand`; they close the dialog by destroying its window.
 */
#include "platform/controls/Dialog.h"

#include "platform/controls/Controls.h"
#include "platform/controls/ScrollBars.h"
#include "platform/windowing/Desktop.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>

namespace Platform {

LRESULT CDialog::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_ERASEBKGND:
            Print(reinterpret_cast<HDC>(wParam));
            return TRUE;
        case WM_COMMAND:
            OnCommand(reinterpret_cast<HWND>(lParam), HIWORD(wParam));
            return 0;
        case WM_MOUSEWHEEL:
            return SendMessageA(scrolled_, message, wParam, lParam);
        default:
            return CControl::Handle(message, wParam, lParam);
    }
}

void CDialog::Draw(HDC dc) {
    const RECT client = GetClient();
    Fill(dc, client, kBorderColor);
    Fill(dc, {1, 1, client.right - 1, client.bottom - 1}, GetBackgroundColor({}));
}

HWND CDialog::AddControl(const char* className, const char* text, DWORD style, const RECT& place,
                         DWORD extendedStyle) const {
    // `place` holds edges, so the size is their difference. The controls get no number:
    // `OnCommand` tells them apart by window handle.
    return CreateWindowExA(extendedStyle, className, text, WS_CHILD | WS_VISIBLE | style,
                           place.left, place.top, place.right - place.left,
                           place.bottom - place.top, window_, nullptr);
}

POINT CDialog::FindMiddle() const {
    RECT area = FindMonitor({});
    // Ignore a hidden owner, since the user cannot see where it is.
    const HWND owner = GetWindow(window_, GW_OWNER);
    // Without a visible owner, `area` remains that of the monitor.
    if (IsWindowVisible(owner)) GetWindowRect(owner, &area);
    return {(area.left + area.right) / 2, (area.top + area.bottom) / 2};
}

void CDialog::Center(const SIZE& size) const {
    const POINT middle = FindMiddle();
    const auto [x, y] =
        PlaceWithin(FindMonitor(middle), size, {middle.x - size.cx / 2, middle.y - size.cy / 2});
    MoveWindow(window_, x, y, size.cx, size.cy, TRUE);
}

void CDialog::Run(SIZE size, HWND first) {
    // Remember the focus now, because showing the dialog and focusing `first` move it.
    const HWND focus = GetFocus();
    const HWND owner = GetWindow(window_, GW_OWNER);
    Center(size);
    // Set the focus before disabling the owner: otherwise, the next window of the thread would get
    // the focus.
    ShowWindow(window_, SW_SHOWNORMAL);
    SetFocus(first);
    // `EnableWindow` returns whether the window was disabled before, hence the negation. An owner
    // that was already disabled stays so after the dialog.
    const bool wasEnabled = !EnableWindow(owner, FALSE);
    while (IsWindow(window_)) {
        MSG message;
        if (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            Handle(message);
        } else {
            WaitInModalLoop(window_);
        }
    }
    // Enable the owner before restoring the focus, since a disabled window cannot take it.
    if (wasEnabled) EnableWindow(owner, TRUE);
    if (focus) SetFocus(focus);
}

void CDialog::Handle(const MSG& message) {
    if (message.message == WM_QUIT) {
        // Post the message again for the outer loop, which must end too. Destroying the window
        // ends this one.
        PostQuitMessage(static_cast<int>(message.wParam));
        DestroyWindow(window_);
    } else if (message.message != WM_KEYDOWN || !PressKey(message)) {
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
}

bool CDialog::PressKey(const MSG& message) {
    const HWND focus = message.hwnd;
    if (focus != window_ && GetParent(focus) != window_) return false;
    // A control that wants all keys gets even Tab and Escape by normal dispatch.
    if (SendMessageA(focus, WM_GETDLGCODE, message.wParam, 0) & DLGC_WANTALLKEYS) return false;
    switch (message.wParam) {
        case VK_TAB:
            MoveFocus(GetKeyState(VK_SHIFT) < 0 ? -1 : 1);
            return true;
        case VK_LEFT:
        case VK_RIGHT:
            // Arrows move the focus only between buttons. Elsewhere they are dispatched, for
            // example to move a caret.
            if (!(SendMessageA(focus, WM_GETDLGCODE, 0, 0) & DLGC_BUTTON)) return false;
            MoveFocus(message.wParam == VK_LEFT ? -1 : 1);
            return true;
        case VK_RETURN:
            PressButton(focus);
            return true;
        case VK_ESCAPE:
            SendMessageA(window_, WM_CLOSE, 0, 0);
            return true;
        case VK_PRIOR:
        case VK_NEXT:
            // With the focus on the scrolled control, the key is dispatched, so that the control
            // can move its selection instead.
            if (focus == scrolled_) return false;
            SendMessageA(scrolled_, WM_VSCROLL,
                         message.wParam == VK_PRIOR ? SB_PAGEUP : SB_PAGEDOWN, 0);
            return true;
        default:
            return false;
    }
}

void CDialog::MoveFocus(int direction) {
    std::vector<HWND> stops;
    {
        // The handles are collected first, so that `object` is gone before `SetFocus` runs the
        // handlers of other windows.
        const CLockedWindow object(window_);
        if (!object) return;
        for (const CWindowObject* const child : object->GetKnownChildren()) {
            const bool isStop = child->style & WS_TABSTOP && child->IsShown();
            if (isStop && child->TakesInput()) stops.push_back(child->handle);
        }
    }
    if (stops.empty()) return;
    const auto found = std::ranges::find(stops, GetFocus());
    const int count = static_cast<int>(stops.size());
    // If the focus is on none of the stops, start at the first. Adding `count` below makes both
    // ends wrap: with three stops, going back from 0 gives (-1 + 3) % 3 = 2.
    const int next = found == stops.end() ? 0 : static_cast<int>(found - stops.begin()) + direction;
    const HWND stop = stops[(next + count) % count];
    SetFocus(stop);
    // Select the text of an edit box, so that typing replaces it. Other controls ignore the
    // message.
    SendMessageA(stop, EM_SETSEL, 0, -1);
}

void CDialog::PressButton(HWND focus) {
    const auto hasCode = [](HWND control, LRESULT code) {
        return SendMessageA(control, WM_GETDLGCODE, 0, 0) & code;
    };
    HWND button = focus;
    // A focused button is pressed itself, even if another one is the default.
    if (!hasCode(focus, DLGC_BUTTON)) {
        button = GetWindow(window_, GW_CHILD);
        while (button && !hasCode(button, DLGC_DEFPUSHBUTTON)) {
            button = GetWindow(button, GW_HWNDNEXT);
        }
    }
    SendMessageA(button, BM_CLICK, 0, 0);
}

}  // namespace Platform
