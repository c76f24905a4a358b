#pragma once

#include "graphics/GdiHandle.h"

#include <cstddef>
#include <span>

namespace Orvel::Graphics {

/// All pixels of a 32-bit bitmap, the last row first, each alpha, red, green and blue from the
/// highest byte down. Empty when the bitmap has another depth or no pixels to reach.
inline std::span<DWORD> GetPixels32(HBITMAP bitmap) {
    const BITMAP description = DescribeBitmap(bitmap);
    if (description.bmBitsPixel != 32 || !description.bmBits) return {};
    return {static_cast<DWORD*>(description.bmBits),
            std::size_t(description.bmWidth) * std::size_t(description.bmHeight)};
}

/// The colour with each channel at `alpha` / 255 of its value, rounded down, and that alpha.
constexpr DWORD Premultiply(DWORD color, DWORD alpha) {
    const DWORD red = (color >> 16 & 0xFF) * alpha / 255;
    const DWORD green = (color >> 8 & 0xFF) * alpha / 255;
    const DWORD blue = (color & 0xFF) * alpha / 255;
    return alpha << 24 | red << 16 | green << 8 | blue;
}

}  // namespace Orvel::Graphics
