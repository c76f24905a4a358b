#pragma once

#include "platform/windowing/CursorObject.h"

#include <string>

#include <X11/Xlib.h>

namespace Platform {

/// Makes what a window types with, in an input method that is opened when there is none. That may
/// end at any time, and takes its contexts along: then all of them become null.
void CreateInputContext(Display* display, XIM& method, ::Window window, XIC& context);

/// What a key is and types. The virtual key is 0 for one that nobody here knows.
struct CX11Key {
    int virtualKey;
    std::string text;
};
/// Without a context, the key types what its symbol says.
CX11Key ReadKey(XKeyEvent& event, XIC inputContext);

/// The bit of MK_LBUTTON and its like; 0 for other buttons.
WPARAM ReadButton(const XButtonEvent& event);
/// How far a press of a button turns the wheel.
int ReadWheel(const XButtonEvent& event);

/// Null hides the pointer.
Cursor CreateX11Cursor(Display* display, const CCursor* cursor);

}  // namespace Platform
