#pragma once

namespace Orvel::Core {
class C2DPoint;
}

namespace Orvel::Graphics {

class CColor;

/// Reads and writes single pixels. All points must be inside the bitmap.
class IRGBPixelAccess {
public:
    virtual ~IRGBPixelAccess() = default;

    virtual CColor& GetPixel(CColor& color, const Core::C2DPoint& point) const = 0;
    virtual void SetPixel(const Core::C2DPoint& point, const CColor& color) = 0;
};

}  // namespace Orvel::Graphics
