#pragma once

#include "platform/gdi/Gdi.h"

constexpr UINT MB_OK = 0;
constexpr UINT MB_YESNO = 4;
/// The second button gets the focus first.
constexpr UINT MB_DEFBUTTON2 = 0x100;
constexpr UINT MB_ICONERROR = 16;
constexpr UINT MB_ICONWARNING = 48;
constexpr UINT MB_ICONINFORMATION = 64;

constexpr int IDOK = 1;
constexpr int IDYES = 6;
constexpr int IDNO = 7;

/// Shows a text with one of the icons until the user has pressed a button, which it returns;
/// closing the box presses the last one. The owner, which may be null, is disabled meanwhile. 0
/// when the box cannot be shown.
int MessageBoxA(HWND owner, const char* text, const char* title, UINT type);
