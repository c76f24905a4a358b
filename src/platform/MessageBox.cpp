/*
 * Shows a modal message box built from an outer window and three child parts for icon, text and
 * button. MessageBoxA first looks for a queued answer and opens no window if it finds one.
 * Otherwise it creates the box, disables the owner and handles the thread's messages until the box
 * is gone. The button and the closing keys both end in WM_CLOSE for the outer window.
 */
#include "platform/MessageBox.h"

#include "platform/Desktop.h"
#include "platform/GdiText.h"
#include "platform/Painting.h"
#include "platform/WindowSystem.h"

#include <algorithm>
#include <cstring>
#include <string>

using namespace Platform;

namespace {

constexpr int kMargin = 16;
constexpr int kTextWidth = 400;
constexpr SIZE kButton{80, 26};

constexpr const char* kBoxClass = "#MessageBox";
constexpr const char* kPartClass = "#MessageBoxPart";

void PaintPart(HWND window) {
    PAINTSTRUCT paint;
    RECT area;
    std::string text(GetWindowTextLengthA(window), ' ');
    // The size passed includes the terminating zero, for which a string has room behind its last
    // character.
    GetWindowTextA(window, text.data(), static_cast<int>(text.size()) + 1);
    GetClientRect(window, &area);
    const HDC dc = BeginPaint(window, &paint);
    SetBkMode(dc, TRANSPARENT);
    DrawTextA(dc, text.data(), static_cast<int>(text.size()), &area, DT_CENTER | DT_WORDBREAK);
    EndPaint(window, &paint);
}

/// The text, the icon or the button, of which only the last one is enabled.
LRESULT PartProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_PAINT:
            PaintPart(window);
            return 0;
        case WM_LBUTTONUP:
            return SendMessageA(GetParent(window), WM_CLOSE, 0, 0);
        default:
            return DefWindowProcA(window, message, wParam, lParam);
    }
}

LRESULT BoxProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    // Only WM_KEYDOWN carries a key in wParam, so this means nothing until the message is checked
    // as well.
    const bool isClosingKey = wParam == VK_RETURN || wParam == VK_ESCAPE || wParam == VK_SPACE;
    if (message == WM_KEYDOWN && isClosingKey) message = WM_CLOSE;
    return DefWindowProcA(window, message, wParam, lParam);
}

const char* GetIcon(UINT icon) {
    switch (icon) {
        case MB_ICONERROR:
            return "\u2716";
        case MB_ICONWARNING:
            return "\u26A0";
        case MB_ICONINFORMATION:
            return "\u2139";
        default:
            return "";
    }
}

SIZE Measure(const char* text) {
    RECT area{0, 0, kTextWidth, 0};
    const HDC dc = GetDC(nullptr);
    // DT_CALCRECT draws nothing and puts the needed size into area. Neither this context nor the
    // one in PaintPart selects a font, so the measured lines match the painted ones.
    DrawTextA(dc, text, static_cast<int>(std::strlen(text)), &area, DT_WORDBREAK | DT_CALCRECT);
    ReleaseDC(nullptr, dc);
    return {area.right, area.bottom};
}

HWND CreateBox(HWND owner, const char* text, const char* title, UINT icon) {
    const HBRUSH ground = GetSysColorBrush(COLOR_BTNFACE);
    const WNDCLASSA box{0, BoxProcedure, nullptr, ground, kBoxClass};
    const WNDCLASSA part{0, PartProcedure, nullptr, ground, kPartClass};
    RegisterClassA(&box);
    RegisterClassA(&part);

    const SIZE size = Measure(text);
    // The icon is a square as high as the button, with a margin on both sides: 2 * 16 + 26 = 58. A
    // text of 200 by 40 then gives a box of 274 by 114, with the button 72 from the top.
    const int textLeft = 2 * kMargin + kButton.cy;
    const int width = textLeft + std::max(size.cx, kButton.cx) + kMargin;
    const int height = size.cy + kButton.cy + 3 * kMargin;
    // Without WS_VISIBLE the box stays hidden until MessageBoxA shows it with all its parts.
    const HWND window = CreateWindowExA(
        0, kBoxClass, title, WS_CLIPCHILDREN, (GetSystemMetrics(SM_CXSCREEN) - width) / 2,
        (GetSystemMetrics(SM_CYSCREEN) - height) / 2, width, height, owner, nullptr);
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE;
    CreateWindowExA(0, kPartClass, GetIcon(icon), kStyle | WS_DISABLED, kMargin, kMargin,
                    kButton.cy, kButton.cy, window, nullptr);
    CreateWindowExA(0, kPartClass, text, kStyle | WS_DISABLED, textLeft, kMargin, size.cx, size.cy,
                    window, nullptr);
    CreateWindowExA(WS_EX_CLIENTEDGE, kPartClass, "OK", kStyle, (width - kButton.cx) / 2,
                    height - kMargin - kButton.cy, kButton.cx, kButton.cy, window, nullptr);
    return window;
}

void RunUntilClosed(HWND window) {
    while (IsWindow(window)) {
        MSG message;
        // No window is given, so messages for the thread's other windows are handled too, and
        // these can still paint.
        if (!PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            WaitInModalLoop(window);
        } else if (message.message == WM_QUIT) {
            // The message was taken from the queue, so it is posted again for the loop outside,
            // which would otherwise never learn that it should end.
            PostQuitMessage(static_cast<int>(message.wParam));
            DestroyWindow(window);
        } else {
            TranslateMessage(&message);
            DispatchMessageA(&message);
        }
    }
}

}  // namespace

int MessageBoxA(HWND owner, const char* text, const char* title, UINT icon) {
    {
        // The lock is held only for this block, not while the box is open. Each answer is used
        // once, in order.
        const CLockedSystem system;
        if (!system->answers.empty()) {
            const int answer = system->answers.front();
            system->answers.pop_front();
            return answer;
        }
    }
    const HWND focus = GetFocus();
    const HWND window = CreateBox(owner, text, title, icon);
    if (!window) return 0;
    const HWND disabled = GetWindow(window, GW_OWNER);
    // The box takes the focus first, or the next window of the thread would get it.
    ShowWindow(window, SW_SHOWNORMAL);
    // EnableWindow returns whether the window was disabled before. An owner that was already
    // disabled, as by another box, therefore stays so afterwards.
    const bool wasEnabled = !EnableWindow(disabled, FALSE);
    RunUntilClosed(window);
    if (wasEnabled) EnableWindow(disabled, TRUE);
    // This follows the enabling, because a disabled window is not meant to have the focus.
    if (focus) SetFocus(focus);
    return IDOK;
}
