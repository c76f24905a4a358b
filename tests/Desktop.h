#pragma once

#include "platform/Counter.h"
#include "platform/windowing/Desktop.h"
#include "tests/Canvas.h"

/// Handles every message that waits for this thread; returns whether there was one.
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

/// A desktop of 200 x 200 pixels with a clock that stands still, for tests of windows.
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
        Platform::DropAnswers();
        Platform::SetCounterForTest(nullptr);
    }

    static void SetClockForward(int milliseconds) { ticks_ += milliseconds * 10'000LL; }

    /// Sets the clock forward and handles what that brings.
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

    /// The colour of a pixel of the screen.
    COLORREF At(int x, int y) const {
        HandleMessages();
        Platform::DrawScreen(screen_.GetDC());
        return GetPixel(screen_.GetDC(), x, y);
    }

private:
    /// Shows itself when the test fails.
    const CCanvas screen_{200, 200};
    static inline LONGLONG ticks_ = 0;
};
