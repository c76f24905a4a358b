#pragma once

namespace Orvel::GUI {

class IWidgetBase;

// A widget with auto focus gets the focus when the pointer enters it. While the user types in an
// edit box, however, the box keeps the focus. The widget then gets it when the user turns the wheel
// or, after typing, moves the mouse.

/// Returns whether an edit box has the focus.
bool IsTyping();

/// Call this when the pointer enters a widget with auto focus.
void RequestAutoFocus(IWidgetBase& widget);
/// Call this when the pointer leaves a widget, or when the widget is destroyed.
void CancelAutoFocus(const IWidgetBase& widget);
/// Call this when the user turns the wheel. Gives the focus to the widget that is waiting for it,
/// if there is one. Returns whether the focus has moved.
bool GrantAutoFocus();
/// Call this when the mouse moves. Does the same, but only if the user no longer types.
void GrantAutoFocusAfterTyping();

}  // namespace Orvel::GUI
