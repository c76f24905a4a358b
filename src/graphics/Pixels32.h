#pragma once

#include "graphics/GdiHandle.h"

#include <cstddef>
#include <span>

namespace Orvel::Graphics {

/// Returns all pixels of a 32-bit bitmap, bottom row first. Each has its alpha in the highest byte,
/// then red, green and blue. Empty if the bitmap has another depth or its pixels cannot be
/// accessed.
inline std::span<DWORD> GetPixels32(HBITMAP bitmap) {
    const BITMAP description = DescribeBitmap(bitmap);
    if (description.bmBitsPixel != 32 || !description.bmBits) return {};
    return {static_cast<DWORD*>(description.bmBits),
            std::size_t(description.bmWidth) * std::size_t(description.bmHeight)};
}

/// Returns the colour with this alpha, and with each channel multiplied by `alpha` / 255 and
/// rounded down.
constexpr DWORD Premultiply(DWORD color, DWORD alpha) {
    const DWORD red = (color >> 16 & 0xFF) * alpha / 255;
    const DWORD green = (color >> 8 & 0xFF) * alpha / 255;
    const DWORD blue = (color & 0xFF) * alpha / 255;
    return alpha << 24 | red << 16 | green << 8 | blue;
}

}  // namespace Orvel::Graphics
