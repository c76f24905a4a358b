#pragma once

#include "platform/gdi/Gdi.h"

constexpr UINT MB_OK = 0;
constexpr UINT MB_YESNO = 4;
/// The second button has the focus at the start.
constexpr UINT MB_DEFBUTTON2 = 0x100;
constexpr UINT MB_ICONERROR = 16;
constexpr UINT MB_ICONWARNING = 48;
constexpr UINT MB_ICONINFORMATION = 64;

constexpr int IDOK = 1;
constexpr int IDYES = 6;
constexpr int IDNO = 7;

/// Shows a text, with an icon if `type` contains one, until the user presses a button. Returns the
/// button, which is the last one if the user closes the box. The owner, which may be null, is
/// disabled meanwhile. Returns 0 if the box cannot be shown.
int MessageBoxA(HWND owner, const char* text, const char* title, UINT type);
