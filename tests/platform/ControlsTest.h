/*
 * Gives control tests a parent window that stores the code of each WM_COMMAND and then calls an
 * optional handler of the test. Tests create controls in it, send input, and fetch the codes with
 * TakeCodes.
 */
#pragma once

#include "platform/controls/Controls.h"
#include "platform/gdi/GdiText.h"
#include "tests/platform/WindowLog.h"

#include <utility>

/// A window "P" with controls, which logs the codes that they send.
class CControlsTest : public CWindowLogTest {
protected:
    using Codes = std::vector<int>;

    CControlsTest() {
        On("P", WM_COMMAND, [this](HWND, WPARAM wParam, LPARAM lParam) {
            EXPECT_TRUE(IsWindow(reinterpret_cast<HWND>(lParam)));
            // The code is stored before the handler runs, so it is kept even if the handler
            // destroys the control.
            codes_.push_back(HIWORD(wParam));
            if (onCommand_) onCommand_(HIWORD(wParam));
            return 0;
        });
        HandleMessages();
    }

    HWND CreateControl(const char* className, DWORD style, const RECT& place,
                       const char* text = "") const {
        const HWND window = CreateWindowExA(0, className, text, WS_CHILD | WS_VISIBLE | style,
                                            place.left, place.top, place.right - place.left,
                                            place.bottom - place.top, parent_, nullptr);
        EXPECT_TRUE(window);
        return window;
    }

    static void PressWith(int held, int key) {
        Platform::PressKey(held);
        PressKey(key);
        Platform::ReleaseKey(held);
        HandleMessages();
    }

    /// Returns the codes since the last call.
    Codes TakeCodes() { return std::exchange(codes_, {}); }

    const HWND parent_ = Create("P", WS_VISIBLE, {0, 0, 200, 200});
    // May be empty. It runs while the control is still waiting for the answer to its notification.
    std::function<void(int code)> onCommand_;

private:
    Codes codes_;
};
