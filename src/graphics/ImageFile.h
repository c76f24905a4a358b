#pragma once

#include "platform/gdi/Gdi.h"

namespace Orvel::Graphics {

/// Loads a PNG or BMP file as a 32-bit bitmap with premultiplied colours. Only BMP files with fewer
/// than 24 bits keep a lower depth. The caller owns the bitmap. Returns null if the file cannot be
/// loaded. `hasAlpha`, which may be null, receives whether part of the picture is transparent.
HBITMAP LoadBitmapFile(const char* path, bool* hasAlpha);

HBITMAP LoadPngToDib(const char* path, bool* hasAlpha);
/// Sets `hasAlpha` to true for all 32-bit files, even if they are opaque.
HBITMAP LoadBMPFile(const char* path, bool* hasAlpha);

/// Replaces a 24-bit bitmap by an opaque one of 32 bits. Returns all other bitmaps unchanged.
HBITMAP ConvertTo32BitDIB(HBITMAP bitmap);

}  // namespace Orvel::Graphics
