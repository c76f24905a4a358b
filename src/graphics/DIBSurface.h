#pragma once

#include "graphics/BitmapSurface.h"
#include "graphics/DIBPixels.h"
#include "graphics/Rasterizer.h"

namespace Orvel::Graphics {

/// Draws lines and points straight into the bitmap, in one of the formats of DIBPixels.h. Both ends
/// of a line are drawn, and pen styles make no difference.
template <class TIterator>
class TDIBSurface : public CBitmapSurface {
public:
    TDIBSurface(HBITMAP bitmap, HDC dc) : CBitmapSurface(bitmap, dc), pixels_(bitmap) {}

    void DrawPolylineAntialiased(const C2DFloatPoint* points, int count) override {
        RasterizeAntialiasedPolyline(GetPlotContext(), GetOrigin(), points, count);
    }
    void DrawPolyline(const Core::C2DPoint* points, int count) override {
        RasterizePolyline(GetPlotContext(), GetOrigin(), points, count);
    }
    void DrawPointsAntialiased(const C2DFloatPoint* points, int count) override {
        BlendAntialiasedPoints(GetPlotContext(), GetOrigin(), points, count);
    }
    void DrawPoints(const Core::C2DPoint* points, int count) override {
        PlotPoints(GetPlotContext(), GetOrigin(), points, count);
    }

private:
    CPlotContext<TIterator> GetPlotContext() const {
        const Core::C2DRectangle clip = GetClipRectangle();
        Core::C2DPoint corner = clip.GetPosition();
        corner += GetOrigin();
        return {pixels_, TIterator::Pack(GetColor()),
                CClipBounds(Intersection({corner, clip.GetSize()}, pixels_.GetBounds()))};
    }

    const TIterator pixels_;
};

}  // namespace Orvel::Graphics
