#pragma once

#include "graphics/Color.h"

#include <array>

namespace Orvel::Graphics {

/// Hue, saturation and value. The hue is in [0, 6), with red at 0, green at 2 and blue at 4. The
/// saturation is in [0, 1], and the value has the range of the colour components.
struct CHSVColor {
    double hue = 0;
    double saturation = 0;
    double value = 0;
};

/// In the result, `value` is in [0, 255].
CHSVColor RgbToHsv(const CColor& color);
/// If the hue is invalid, such as 6, the output stays unchanged. Greys ignore the hue.
void HsvToRgb(const CHSVColor& hsv, std::array<double, 3>& rgb);
void HsvToRgb(const CHSVColor& hsv, CColor& color);

/// A gradient between two colours, which interpolates their hue, saturation and value.
class CHSVColorScale {
public:
    void SetLowColor(const CColor& color) { low_ = RgbToHsv(color); }
    void SetHighColor(const CColor& color) { high_ = RgbToHsv(color); }

    /// Position 0 is the low colour, 1 the high one. The components in `rgb` are in [0, 1].
    void GetColorAt(double position, std::array<double, 3>& rgb) const;
    void GetColorAt(double position, CColor& color) const;

private:
    CHSVColor Interpolate(double position) const;

    CHSVColor low_;
    CHSVColor high_{0, 0, 255};
};

}  // namespace Orvel::Graphics
