#pragma once

#include "platform/windowing/MessageQueue.h"

// How input finds its window. Everything here calls window procedures.

namespace Platform {

/// Finds out which window the user means and posts the message to it.
void PostInput(const CInputEvent& event);
void PostMouseInput(const CInputEvent& event);
void PostWheelInput(const CInputEvent& event);
void PostKeyInput(const CInputEvent& event);
/// PostMessageA for what the user did, which does not wait behind other posted messages.
void PostFromUser(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

/// The bytes that a WM_KEYDOWN types, the first in the lowest bits.
DWORD GetKeyText(const MSG& keyDown);

/// The user goes to a top-level window or to another program, whatever the windows here do.
void EnterWindow(HWND window);
void LeaveWindow(HWND window);
/// If the pointer is in that top-level window, and nobody captures it, it comes in once more.
void RepeatMouseEnter(HWND window);

/// Takes the capture, the focus and the activation away from a window that was disabled, hidden or
/// is to be destroyed, and from all inside it.
void ReleaseInput(HWND window);
/// A window that loses the capture by force hears that the buttons are up.
void EndCapture(HWND window);

}  // namespace Platform
