/*
 * Holds a colour of three 8-bit channels without alpha, and converts it to and from COLORREF.
 */
#pragma once

#include "platform/gdi/Gdi.h"

namespace Orvel::Graphics {

class CColor {
public:
    CColor() = default;
    CColor(unsigned char red, unsigned char green, unsigned char blue)
        : red_(red), green_(green), blue_(blue) {}

    unsigned char GetRed() const { return red_; }
    unsigned char GetGreen() const { return green_; }
    unsigned char GetBlue() const { return blue_; }

    /// The perceived brightness, as a grey level.
    unsigned char GetLuminance() const {
        // Green counts twice, so the weights add up to 4 and the shift divides by 4: (200, 100,
        // 40) gives 440 >> 2 = 110. The sum is an int of at most 1020, so the result fits a byte.
        return static_cast<unsigned char>((red_ + 2 * green_ + blue_) >> 2);
    }

    bool operator==(const CColor&) const = default;

private:
    unsigned char red_ = 0;
    unsigned char green_ = 0;
    unsigned char blue_ = 0;
};

/// Converts to the platform's colours; `FromColorRef` converts back.
inline COLORREF ToColorRef(const CColor& color) {
    return RGB(color.GetRed(), color.GetGreen(), color.GetBlue());
}

inline CColor FromColorRef(COLORREF color) {
    return {GetRValue(color), GetGValue(color), GetBValue(color)};
}

}  // namespace Orvel::Graphics
