#pragma once

#include "platform/windowing/MessageQueue.h"

// Finds the window for each input event. Call these functions without the lock of WindowSystem.h:
// they take it themselves, and most of them call window procedures.

namespace Platform {

/// Finds the window that the input is for, and posts the message to it.
void PostInput(const CInputEvent& event);
void PostMouseInput(const CInputEvent& event);
void PostWheelInput(const CInputEvent& event);
void PostKeyInput(const CInputEvent& event);
/// Like `PostMessageA`, but for user input, which comes before other posted messages.
void PostFromUser(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

/// Returns the bytes that the key types, the first in the lowest bits.
DWORD GetKeyText(const MSG& keyDown);

/// Call these when the user has activated a top-level window, or has left it for another program.
void EnterWindow(HWND window);
void LeaveWindow(HWND window);
/// Posts WM_MOUSELEAVE to the window that waits for it, as if the pointer had left.
void PostMouseLeave();
/// If the pointer is in this top-level window and no window captures the mouse, repeats
/// WM_MOUSELEAVE and WM_MOUSEMOVE, as if the pointer had just entered. Call this when the window
/// was activated, so that widgets which take the focus when the pointer enters take it again.
void RepeatMouseEnter(HWND window);

/// Takes the capture, the focus and the activation away from a window and its children. Call this
/// when the window was disabled or hidden, or will be destroyed.
void ReleaseInput(HWND window);
/// Ends the capture after sending a button-up for each mouse button that is down.
void EndCapture(HWND window);

}  // namespace Platform
