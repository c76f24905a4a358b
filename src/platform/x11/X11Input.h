#pragma once

#include "platform/windowing/CursorObject.h"

#include <string>

#include <X11/Xlib.h>

namespace Platform {

/// Creates the context that turns the keys of a window into text, and opens the input method if
/// `method` is null. The input method may end at any time. Then `method` and `context` are set to
/// null, so neither may change its address.
void CreateInputContext(Display* display, XIM& method, ::Window window, XIC& context);

/// The virtual key and the text of a key event. The virtual key is 0 if the key is unknown and
/// types nothing.
struct CX11Key {
    int virtualKey;
    std::string text;
};
/// Without a context, the text depends on the keyboard layout alone.
CX11Key ReadKey(XKeyEvent& event, XIC inputContext);

/// Returns MK_LBUTTON or the bit of another mouse button, or 0 if the event is for the wheel.
WPARAM ReadButton(const XButtonEvent& event);
/// Returns how far the event turns the wheel, or 0 if it is for a mouse button.
int ReadWheel(const XButtonEvent& event);

/// A null `cursor` hides the pointer.
Cursor CreateX11Cursor(Display* display, const CCursor* cursor);

}  // namespace Platform
