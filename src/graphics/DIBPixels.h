#pragma once

#include "core/Geometry.h"
#include "graphics/Color.h"
#include "platform/gdi/Gdi.h"

#include <cstddef>
#include <cstring>
#include <memory>

// The four pixel formats that can be drawn on directly. Each is a class, so that the format is
// chosen at compile time. Pixels are passed as 32-bit words; smaller formats use only the lower
// bits.

namespace Orvel::Graphics {

/// Mixes the channels that the mask selects: a weight of 0 returns the pixel, 256 the colour. The
/// mask must leave 8 bits free above each channel.
constexpr DWORD BlendChannels(DWORD pixel, DWORD color, DWORD weight, DWORD mask) {
    return ((pixel & mask) * (256 - weight) + (color & mask) * weight) >> 8 & mask;
}

/// Mixes the lower three bytes. The highest byte becomes 0.
constexpr DWORD BlendBytes(DWORD pixel, DWORD color, DWORD weight) {
    return BlendChannels(pixel, color, weight, 0xFF00FF) |
           BlendChannels(pixel, color, weight, 0xFF00);
}

/// Accesses the pixel memory of a bitmap, which must outlive this object. The bottom row comes
/// first.
template <int bitsPerPixel>
class TDIBPixels {
public:
    /// Has no pixels if the bitmap has another depth or does not give access to its memory.
    explicit TDIBPixels(HBITMAP bitmap) {
        BITMAP description;
        if (!GetObject(bitmap, &description) || description.bmBitsPixel != bitsPerPixel ||
            !description.bmBits) {
            return;
        }
        lastRow_ = static_cast<BYTE*>(description.bmBits);
        width_ = description.bmWidth;
        height_ = description.bmHeight;
        rowBytes_ = description.bmWidthBytes;
    }

    Core::C2DRectangle GetBounds() const { return {0, 0, width_, height_}; }

    /// The point must lie inside the bounds.
    DWORD Read(int x, int y) const {
        DWORD pixel = 0;
        std::memcpy(&pixel, GetAddress(x, y), kBytes);
        return pixel;
    }
    void Write(int x, int y, DWORD pixel) const { std::memcpy(GetAddress(x, y), &pixel, kBytes); }

private:
    static constexpr int kBytes = bitsPerPixel / 8;

    BYTE* GetAddress(int x, int y) const {
        return lastRow_ + std::ptrdiff_t{height_ - 1 - y} * rowBytes_ + std::ptrdiff_t{x} * kBytes;
    }

    BYTE* lastRow_ = nullptr;
    int width_ = 0;
    int height_ = 0;
    int rowBytes_ = 0;
};

/// Blue, green, red and alpha, in this order in memory. Drawing on a pixel makes it more opaque.
class CDIB32BGRIterator : public TDIBPixels<32> {
public:
    using TDIBPixels::TDIBPixels;

    static DWORD Pack(const CColor& color) {
        return 0xFF000000 | DWORD{color.GetRed()} << 16 | color.GetGreen() << 8 | color.GetBlue();
    }
    static CColor Unpack(DWORD pixel) {
        return {static_cast<BYTE>(pixel >> 16), static_cast<BYTE>(pixel >> 8),
                static_cast<BYTE>(pixel)};
    }
    static DWORD Blend(DWORD pixel, DWORD color, DWORD weight) {
        const DWORD alpha = pixel >> 24;
        return (alpha + (255 - alpha) * weight / 255) << 24 | BlendBytes(pixel, color, weight);
    }
};

/// Blue, green and red, without an alpha.
class CDIB24BGRIterator : public TDIBPixels<24> {
public:
    using TDIBPixels::TDIBPixels;

    static DWORD Pack(const CColor& color) { return CDIB32BGRIterator::Pack(color) & 0xFFFFFF; }
    static CColor Unpack(DWORD pixel) { return CDIB32BGRIterator::Unpack(pixel); }
    static DWORD Blend(DWORD pixel, DWORD color, DWORD weight) {
        return BlendBytes(pixel, color, weight);
    }
};

/// 5 bits for each channel: red in the highest, then green and blue. The top bit is unused.
class CDIB16BGRIterator : public TDIBPixels<16> {
public:
    using TDIBPixels::TDIBPixels;

    static DWORD Pack(const CColor& color) {
        return (color.GetRed() & 0xF8) << 7 | (color.GetGreen() & 0xF8) << 2 | color.GetBlue() >> 3;
    }
    static CColor Unpack(DWORD pixel) {
        return {static_cast<BYTE>(pixel >> 7 & 0xF8), static_cast<BYTE>(pixel >> 2 & 0xF8),
                static_cast<BYTE>(pixel << 3)};
    }
    static DWORD Blend(DWORD pixel, DWORD color, DWORD weight) {
        return BlendChannels(pixel, color, weight, 0x7C00) |
               BlendChannels(pixel, color, weight, 0x3E0) |
               BlendChannels(pixel, color, weight, 0x1F);
    }
};

/// One grey level for each pixel.
class CDIB8MonoIterator : public TDIBPixels<8> {
public:
    using TDIBPixels::TDIBPixels;

    static DWORD Pack(const CColor& color) { return color.GetLuminance(); }
    static CColor Unpack(DWORD pixel) {
        const auto level = static_cast<BYTE>(pixel);
        return {level, level, level};
    }
    static DWORD Blend(DWORD pixel, DWORD color, DWORD weight) {
        return BlendChannels(pixel, color, weight, 0xFF);
    }
};

/// Creates a TObject for the pixel format of this depth. Returns null if there is no such format.
template <class TInterface, template <class> class TObject, class... A>
std::unique_ptr<TInterface> CreateForFormat(int bitsPerPixel, const A&... arguments) {
    switch (bitsPerPixel) {
        case 8:
            return std::make_unique<TObject<CDIB8MonoIterator>>(arguments...);
        case 16:
            return std::make_unique<TObject<CDIB16BGRIterator>>(arguments...);
        case 24:
            return std::make_unique<TObject<CDIB24BGRIterator>>(arguments...);
        case 32:
            return std::make_unique<TObject<CDIB32BGRIterator>>(arguments...);
        default:
            return nullptr;
    }
}

/// Creates a bitmap of 1 (black and white), 8 (greys), 16, 24 or 32 bits, with all pixels 0. The
/// caller must delete it. Returns null if the size is empty or there is not enough memory.
HBITMAP CreateDIB(const Core::C2DSize& size, int bitsPerPixel);

}  // namespace Orvel::Graphics
