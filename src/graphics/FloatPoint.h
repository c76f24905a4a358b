#pragma once

namespace Orvel::Graphics {

/// A point with subpixel precision. For lines, the centres of pixels are at whole numbers.
class C2DFloatPoint {
public:
    C2DFloatPoint() = default;
    C2DFloatPoint(float x, float y) : x_(x), y_(y) {}

    float GetX() const { return x_; }
    float GetY() const { return y_; }
    void SetX(float x) { x_ = x; }
    void SetY(float y) { y_ = y; }

private:
    float x_ = 0;
    float y_ = 0;
};

}  // namespace Orvel::Graphics
