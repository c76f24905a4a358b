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
/// Null for other ids.
HCURSOR LoadCursorA(int id);

/// The first picture of a cursor file (.cur, or .ani with several); null for anything else.
HCURSOR LoadCursorFromFileA(const char* path);
/// False for a shared cursor, which stays.
BOOL DestroyCursor(HCURSOR cursor);

/// What the pointer looks like until it moves; null hides it. Returns the cursor before.
HCURSOR SetCursor(HCURSOR cursor);
HCURSOR GetCursor();

namespace Platform {

/// The same from the bytes of a cursor file.
HCURSOR ReadCursor(const BYTE* file, std::size_t size);

}  // namespace Platform
