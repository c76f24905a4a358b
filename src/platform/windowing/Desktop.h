#pragma once

#include "platform/windowing/Input.h"

#include <functional>

// The desktop as a whole, for the program, for modal loops, and for tests, which simulate the user.
// Simulated input is handled like real input: it waits until the window's thread gets its messages.
// Times come from the clock of Counter.h.

namespace Platform {

/// Shows the windows on the X server in DISPLAY, and gets the input from there. Returns false if
/// that fails: then the windows exist only in memory. If the connection is lost later, the windows
/// on the server are destroyed.
bool ShowOnDisplay();

/// Sets the size of the screen for a test. Windows do not move.
void SetScreenSize(int width, int height);
/// Draws the screen with all its windows. Other threads must not paint meanwhile.
void DrawScreen(HDC dc);

/// Takes screen coordinates. Successive moves are merged into one until a thread handles them.
void MovePointer(int x, int y);
/// `button` is one of the five bits MK_LBUTTON to MK_XBUTTON2.
void PressButton(WPARAM button);
void ReleaseButton(WPARAM button);
/// `delta` is WHEEL_DELTA for one notch away from the user.
void TurnWheel(int delta);
/// The virtual key of a letter or a digit is its upper-case character. Pressing the key also types
/// the character: a letter in lower case, unless Shift is down.
void PressKey(int virtualKey);
void ReleaseKey(int virtualKey);
/// Presses and releases a key for each character of a UTF-8 text.
void TypeText(const char* text);

/// The numbers of objects that exist in this process, to find leaks.
struct CObjectCounts {
    int windows;
    /// Without the shared cursors.
    int cursors;
    /// Bitmaps, pens, brushes, fonts, regions and device contexts.
    int drawingObjects;
    int menus;

    bool operator==(const CObjectCounts&) const = default;
};
CObjectCounts CountObjects();

/// Sets a function that `WaitMessage`, and so every modal loop, calls when there is no message. The
/// function may look at the screen, send input and advance the clock. Null removes it.
void SetModalIdleHandler(std::function<void()> handler);

/// Waits like `WaitMessage`, for a loop that runs until the window is destroyed. Without a display,
/// the loop would never end if there is no idle handler, or if there has been no message for 10
/// seconds. In these cases, prints the texts of the window to stderr and destroys it.
void WaitInModalLoop(HWND window);

}  // namespace Platform
