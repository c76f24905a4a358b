#pragma once

#include "platform/gdi/Gdi.h"

#include <cstddef>

/// The system's cursors, which are shared and never destroyed.
constexpr int IDC_ARROW = 32512;
constexpr int IDC_IBEAM = 32513;
constexpr int IDC_WAIT = 32514;
constexpr int IDC_CROSS = 32515;
constexpr int IDC_UPARROW = 32516;
constexpr int IDC_SIZENWSE = 32642;
constexpr int IDC_SIZENESW = 32643;
constexpr int IDC_SIZEWE = 32644;
constexpr int IDC_SIZENS = 32645;
constexpr int IDC_SIZEALL = 32646;
constexpr int IDC_NO = 32648;
constexpr int IDC_HAND = 32649;
constexpr int IDC_APPSTARTING = 32650;
/// Returns null for other ids.
HCURSOR LoadCursorA(int id);

/// Loads a .cur file, or the first picture of an .ani file. Returns null for anything else.
HCURSOR LoadCursorFromFileA(const char* path);
/// Returns false for a shared cursor, which is not destroyed.
BOOL DestroyCursor(HCURSOR cursor);

/// Sets the shape of the pointer until the next WM_SETCURSOR; null hides it. Returns the previous
/// cursor.
HCURSOR SetCursor(HCURSOR cursor);
HCURSOR GetCursor();

namespace Platform {

/// Like `LoadCursorFromFileA`, but with the bytes of the file.
HCURSOR ReadCursor(const BYTE* file, std::size_t size);

}  // namespace Platform
