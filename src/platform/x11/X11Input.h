#pragma once

#include "platform/windowing/CursorObject.h"

#include <string>

#include <X11/Xlib.h>

namespace Platform {

/// What a key is and types. The virtual key is 0 for one that nobody here knows.
struct CX11Key {
    int virtualKey;
    std::string text;
};
CX11Key ReadKey(XKeyEvent& event, XIC inputContext);

/// The bit of MK_LBUTTON and its like; 0 for other buttons.
WPARAM ReadButton(const XButtonEvent& event);
/// How far a press of a button turns the wheel.
int ReadWheel(const XButtonEvent& event);

/// Null hides the pointer.
Cursor CreateX11Cursor(Display* display, const CCursor* cursor);

}  // namespace Platform
