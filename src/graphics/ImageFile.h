#pragma once

#include "platform/gdi/Gdi.h"

namespace Orvel::Graphics {

/// Loads a PNG or bitmap file as the caller's own bitmap: of 32 bits with premultiplied colours,
/// but for bitmap files of 1, 8 and 16 bits, which keep their depth. Null when it cannot be loaded.
/// The flag, which may be null, tells whether some of the picture is transparent.
HBITMAP LoadBitmapFile(const char* path, bool* hasAlpha);

HBITMAP LoadPngToDib(const char* path, bool* hasAlpha);
/// Says of every 32-bit file that it has alpha.
HBITMAP LoadBMPFile(const char* path, bool* hasAlpha);

/// Exchanges a 24-bit bitmap for an opaque one of 32 bits. Returns any other as it is.
HBITMAP ConvertTo32BitDIB(HBITMAP bitmap);

}  // namespace Orvel::Graphics
