#pragma once

namespace Orvel::Graphics {

class CColor {
public:
    CColor() = default;
    CColor(unsigned char red, unsigned char green, unsigned char blue)
        : red_(red), green_(green), blue_(blue) {}

    unsigned char GetRed() const { return red_; }
    unsigned char GetGreen() const { return green_; }
    unsigned char GetBlue() const { return blue_; }

    bool operator==(const CColor&) const = default;

private:
    unsigned char red_ = 0;
    unsigned char green_ = 0;
    unsigned char blue_ = 0;
};

}  // namespace Orvel::Graphics
