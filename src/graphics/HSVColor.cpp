#include "graphics/HSVColor.h"

#include "core/Numbers.h"

#include <algorithm>

namespace Orvel::Graphics {

CHSVColor RgbToHsv(const CColor& color) {
    const double red = color.GetRed();
    const double green = color.GetGreen();
    const double blue = color.GetBlue();
    const double value = std::max({red, green, blue});
    const double range = value - std::min({red, green, blue});
    if (range == 0) return {0, 0, value};

    double hue = (red - green) / range + 4;
    if (red == value) {
        hue = (green - blue) / range;
    } else if (green == value) {
        hue = (blue - red) / range + 2;
    }
    return {hue < 0 ? hue + 6 : hue, range / value, value};
}

void HsvToRgb(const CHSVColor& hsv, std::array<double, 3>& rgb) {
    const auto& [hue, saturation, value] = hsv;
    if (saturation == 0) {
        rgb.fill(value);
        return;
    }
    const double low = (1 - saturation) * value;
    const double range = value - low;
    const auto rise = [&](int from) { return range * (hue - from) + low; };
    const auto fall = [&](int to) { return range * (to - hue) + low; };
    switch (Core::ToInt(hue) & 255) {
        case 0:
            rgb = {value, rise(0), low};
            break;
        case 1:
            rgb = {fall(2), value, low};
            break;
        case 2:
            rgb = {low, value, rise(2)};
            break;
        case 3:
            rgb = {low, fall(4), value};
            break;
        case 4:
            rgb = {rise(4), low, value};
            break;
        case 5:
            rgb = {value, low, fall(6)};
            break;
        default:
            break;
    }
}

void HsvToRgb(const CHSVColor& hsv, CColor& color) {
    std::array<double, 3> rgb{double(color.GetRed()), double(color.GetGreen()),
                              double(color.GetBlue())};
    HsvToRgb(hsv, rgb);
    const auto toByte = [](double component) {
        return static_cast<unsigned char>(Core::ToInt(component));
    };
    color = {toByte(rgb[0]), toByte(rgb[1]), toByte(rgb[2])};
}

CHSVColor CHSVColorScale::Interpolate(double position) const {
    return {low_.hue + (high_.hue - low_.hue) * position,
            low_.saturation + (high_.saturation - low_.saturation) * position,
            low_.value + (high_.value - low_.value) * position};
}

void CHSVColorScale::GetColorAt(double position, std::array<double, 3>& rgb) const {
    CHSVColor hsv = Interpolate(position);
    hsv.value *= 1 / 255.0;
    HsvToRgb(hsv, rgb);
}

void CHSVColorScale::GetColorAt(double position, CColor& color) const {
    HsvToRgb(Interpolate(position), color);
}

}  // namespace Orvel::Graphics
