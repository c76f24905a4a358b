#pragma once

#include "platform/windowing/Input.h"

#include <functional>
#include <string>
#include <vector>

// The desktop, seen from outside its windows: by the program, by modal loops, and by a test, which
// is its user.
// Input takes the way of real input and waits until the thread of its window takes messages. Time
// is that of Counter.h.

namespace Platform {

/// Shows the windows on the X server that DISPLAY names, and takes the input from there. False
/// without one: they stay in memory. A lost connection destroys the windows that it shows.
bool ShowOnDisplay();

/// What a test begins with; the windows stay where they are.
void SetScreenSize(int width, int height);
/// Draws the screen with all its windows, from its corner on. Their threads must be at rest.
void DrawScreen(HDC dc);

/// In pixels of the screen. Moves that nobody has seen yet become one.
void MovePointer(int x, int y);
/// One of the five bits MK_LBUTTON to MK_XBUTTON2.
void PressButton(WPARAM button);
void ReleaseButton(WPARAM button);
/// WHEEL_DELTA is one notch away from the user.
void TurnWheel(int delta);
/// Letters and digits are their own virtual keys and type themselves.
void PressKey(int virtualKey);
void ReleaseKey(int virtualKey);
/// Presses and releases a key for each character of a UTF-8 text.
void TypeText(const char* text);

/// What lives in this process, to find what was never given back.
struct CObjectCounts {
    int windows;
    /// Without the shared ones.
    int cursors;
    /// Bitmaps, pens, brushes, fonts, regions and device contexts.
    int drawingObjects;
    int menus;

    bool operator==(const CObjectCounts&) const = default;
};
CObjectCounts CountObjects();

// The next message box, menu or file dialog is not shown but answered. Answers wait in a row, for
// each of the three kinds.

/// With this button.
void AnswerMessageBox(int button);
/// With the item to which these texts lead, through its sub-menus; none cancels.
void AnswerMenu(std::vector<std::string> texts);
/// With this path, as if the user had typed it; null cancels.
void AnswerFileDialog(const char* path);
/// Takes back those that nobody has asked for.
void DropAnswers();
/// Runs on the thread of a modal loop, or of WaitMessage, whenever that has no message left. It may
/// look at the screen, send input and step the clock. Null ends that.
void SetModalIdleHandler(std::function<void()> user);

/// WaitMessage for a loop that lasts until the window is gone. Without a display and without a
/// user, or when that has done nothing for 10 seconds, prints the window's title to stderr and
/// closes it.
void WaitInModalLoop(HWND window);

}  // namespace Platform
