#pragma once

#include "graphics/Color.h"

#include <array>

namespace Orvel::Graphics {

/// Hue, saturation and value. The hue counts sixths of the colour circle, from red 0 over green 2
/// and blue 4 to below 6; the saturation ends at 1, and the value has the unit of the components.
struct CHSVColor {
    double hue = 0;
    double saturation = 0;
    double value = 0;
};

/// The value ends at 255.
CHSVColor RgbToHsv(const CColor& color);
/// A hue outside the circle leaves the output as it was.
void HsvToRgb(const CHSVColor& hsv, std::array<double, 3>& rgb);
void HsvToRgb(const CHSVColor& hsv, CColor& color);

/// Runs from a low colour to a high one through the hues between their numbers.
class CHSVColorScale {
public:
    void SetLowColor(const CColor& color) { low_ = RgbToHsv(color); }
    void SetHighColor(const CColor& color) { high_ = RgbToHsv(color); }

    /// 0 is the low colour, 1 the high one. The components end at 1.
    void GetColorAt(double position, std::array<double, 3>& rgb) const;
    void GetColorAt(double position, CColor& color) const;

private:
    CHSVColor Interpolate(double position) const;

    CHSVColor low_;
    CHSVColor high_{0, 0, 255};
};

}  // namespace Orvel::Graphics
