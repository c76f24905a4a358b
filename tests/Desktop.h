#pragma once

#include "platform/Counter.h"
#include "platform/controls/Popups.h"
#include "platform/windowing/Desktop.h"
#include "tests/Canvas.h"

#include <algorithm>
#include <string>
#include <vector>

/// Handles all waiting messages of this thread. Returns whether there were any.
inline bool HandleMessages() {
    bool hadMessage = false;
    for (MSG message; PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE); hadMessage = true) {
        if (message.message == WM_QUIT) {
            PostQuitMessage(static_cast<int>(message.wParam));
            break;
        }
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
    return hadMessage;
}

inline void PressKey(int key, int times = 1) {
    for (int i = 0; i < times; ++i) {
        Platform::PressKey(key);
        Platform::ReleaseKey(key);
    }
    HandleMessages();
}

/// Chooses the item with this text in the open menu. If there is none, types the text.
inline void ChooseOrType(const std::string& text) {
    // The menu that opened last is the topmost window.
    const auto menu = std::dynamic_pointer_cast<Platform::CPopupWindow>(
        Platform::CControl::Find(GetWindow(GetCapture(), GW_HWNDFIRST)));
    if (menu) {
        const auto& rows = menu->GetRows();
        const auto row = std::ranges::find(rows, text, &Platform::CPopupRow::text);
        if (row != rows.end()) {
            menu->SetHot(static_cast<int>(row - rows.begin()));
            return Platform::TypeText("\r");
        }
    }
    Platform::TypeText(text.c_str());
}

/// Gives the next text to `ChooseOrType` each time a menu or a dialog waits for the user. After the
/// last text, a window that still waits is closed.
inline void Answer(std::vector<std::string> texts) {
    if (texts.empty()) return Platform::SetModalIdleHandler(nullptr);
    Platform::SetModalIdleHandler([texts = std::move(texts)] {
        Answer({texts.begin() + 1, texts.end()});
        ChooseOrType(texts.front());
    });
}

/// For tests of windows: a desktop of 200 x 200 pixels, and a clock that only the test advances.
class CDesktopTest : public testing::Test {
protected:
    CDesktopTest() {
        Platform::SetScreenSize(200, 200);
        Platform::SetCounterForTest([] { return ticks_; });
        Platform::MovePointer(199, 199);
        HandleMessages();
    }

    ~CDesktopTest() override {
        Platform::SetModalIdleHandler(nullptr);
        Platform::SetCounterForTest(nullptr);
    }

    static void SetClockForward(int milliseconds) { ticks_ += milliseconds * 10'000LL; }

    static void Step(int milliseconds) {
        SetClockForward(milliseconds);
        HandleMessages();
    }

    static void MoveTo(int x, int y) {
        Platform::MovePointer(x, y);
        HandleMessages();
    }

    static void Click(int x, int y) {
        MoveTo(x, y);
        Platform::PressButton(MK_LBUTTON);
        Platform::ReleaseButton(MK_LBUTTON);
        HandleMessages();
    }

    static void Type(const char* text) {
        Platform::TypeText(text);
        HandleMessages();
    }

    /// Returns the colour of a pixel on the screen.
    COLORREF At(int x, int y) const {
        HandleMessages();
        Platform::DrawScreen(screen_.GetDC());
        return GetPixel(screen_.GetDC(), x, y);
    }

private:
    /// Saved as a PNG file if the test fails.
    const CCanvas screen_{200, 200};
    static inline LONGLONG ticks_ = 0;
};
