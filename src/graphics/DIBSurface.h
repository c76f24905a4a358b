#pragma once

#include "core/Numbers.h"
#include "graphics/BitmapSurface.h"
#include "graphics/DIBPixels.h"
#include "graphics/Rasterizer.h"
#include "graphics/Rectangle.h"

#include <cmath>
#include <vector>

namespace Orvel::Graphics {

/// Draws lines and points directly into the bitmap's memory, in one of the formats of DIBPixels.h.
/// Both end points of a solid line are drawn. Dashed and dotted lines are never smooth: the
/// platform draws them.
template <class TIterator>
class TDIBSurface : public CBitmapSurface {
public:
    TDIBSurface(HBITMAP bitmap, HDC dc) : CBitmapSurface(bitmap, dc), pixels_(bitmap) {}

    void DrawPolylineAntialiased(const C2DFloatPoint* points, int count) override {
        if (!IsPenSolid()) {
            std::vector<Core::C2DPoint> pixels;
            for (int i = 0; i < count; ++i) {
                pixels.emplace_back(Core::LimitToInt(std::floor(points[i].GetX() + 0.5F)),
                                    Core::LimitToInt(std::floor(points[i].GetY() + 0.5F)));
            }
            return CBitmapSurface::DrawPolyline(pixels.data(), count);
        }
        DrawClipped([&](const auto& context) {
            RasterizeAntialiasedPolyline(context, GetOrigin(), points, count);
        });
    }
    void DrawPolyline(const Core::C2DPoint* points, int count) override {
        if (!IsPenSolid()) return CBitmapSurface::DrawPolyline(points, count);
        DrawClipped(
            [&](const auto& context) { RasterizePolyline(context, GetOrigin(), points, count); });
    }
    void DrawPointsAntialiased(const C2DFloatPoint* points, int count) override {
        DrawClipped([&](const auto& context) {
            BlendAntialiasedPoints(context, GetOrigin(), points, count);
        });
    }
    void DrawPoints(const Core::C2DPoint* points, int count) override {
        DrawClipped([&](const auto& context) { PlotPoints(context, GetOrigin(), points, count); });
    }

private:
    /// Calls `draw` for each rectangle of the clip region, which is usually only one.
    template <class TDraw>
    void DrawClipped(TDraw draw) const {
        const DWORD color = TIterator::Pack(GetColor());
        for (const RECT& part : GetClipParts()) {
            draw(CPlotContext<TIterator>{pixels_, color, CClipBounds(FromRect(part))});
        }
    }

    const TIterator pixels_;
};

}  // namespace Orvel::Graphics
