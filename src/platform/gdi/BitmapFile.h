#pragma once

#include "platform/gdi/GdiObjects.h"

namespace Platform {

/// Returns an empty vector if the file cannot be read, or is too long for a picture.
std::vector<BYTE> ReadFile(const char* path);

/// Returns null in the same cases as `LoadImageA`.
std::shared_ptr<CBitmapObject> ReadBitmap(std::vector<BYTE> file);

}  // namespace Platform
