#pragma once

#include "platform/gdi/GdiObjects.h"

namespace Platform {

/// Empty when the file cannot be read, or is longer than any picture.
std::vector<BYTE> ReadFile(const char* path);

/// Null when the file is damaged or of a kind that is not read.
std::shared_ptr<CBitmapObject> ReadBitmap(std::vector<BYTE> file);

}  // namespace Platform
