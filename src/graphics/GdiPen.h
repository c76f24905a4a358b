#pragma once

#include "core/Geometry.h"
#include "graphics/Color.h"
#include "graphics/GdiHandle.h"

#include <vector>

namespace Orvel::Graphics {

class C2DFloatPoint;

/// Draws lines on a device context, in the colour and style of the pen that is selected there.
class CPen {
public:
    explicit CPen(HDC dc) : dc_(dc) {}

    CColor GetCurrentColor() const;
    /// 0 solid, 1 dash, 2 dot, 3 dash-dot, 4 dash-dot-dot.
    int GetCurrentStyle() const;
    void SetColor(const CColor& color);
    /// Unknown styles count as solid.
    void SetStyle(int style);

    /// Keeps the pen alive until `RestorePen`, because the saved state of the context uses it.
    void SavePen() { savedPens_.push_back(pen_); }
    void RestorePen();

    void DrawPolylineAntialiased(const C2DFloatPoint* points, int count);
    /// Does not draw the last point.
    void DrawPolyline(const Core::C2DPoint* points, int count);
    void DrawPointsAntialiased(const C2DFloatPoint* points, int count);
    void DrawPoints(const Core::C2DPoint* points, int count);
    void DrawRectangle(const Core::C2DRectangle& rectangle);

private:
    using CPenHandle = TGdiHandle<Platform::CGdiPen>;

    void UpdatePen(int style, const CColor& color);

    HDC dc_;
    CPenHandle pen_;
    std::vector<CPenHandle> savedPens_;
};

}  // namespace Orvel::Graphics
