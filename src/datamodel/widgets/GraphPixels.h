#pragma once

#include "graphics/DrawSurface.h"
#include "graphics/FloatPoint.h"
#include "graphics/GdiBitmap.h"

#include <algorithm>
#include <cmath>
#include <type_traits>
#include <vector>

// What all graphs do with positions and pixels. Plain lines have points of whole numbers, smooth
// ones `C2DFloatPoint`.

namespace Orvel::DataModel::GUIWidgets {

/// More samples than this are none: a skin asked for them by mistake.
constexpr int kMaxSamples = 1 << 20;

/// A coordinate as points have it. Far outside the graph they all lie at the same place; it must be
/// a number.
template <class TPoint>
auto ToCoordinate(double pixels) {
    const double limited = std::clamp(pixels, -1e6, 1e6);
    if constexpr (std::is_same_v<TPoint, Core::C2DPoint>) {
        return static_cast<int>(limited + 0.5);
    } else {
        return static_cast<float>(limited);
    }
}

/// The same for one that counts from the bottom row of the graph up.
template <class TPoint>
auto ToUpwardCoordinate(double pixels, int height) {
    const auto coordinate = ToCoordinate<TPoint>(pixels);
    using T = std::remove_const_t<decltype(coordinate)>;
    return static_cast<T>(height) - static_cast<T>(1) - coordinate;
}

/// The part of an axis that is painted, in pixels from its start: 0 runs right, and 1 up from the
/// bottom row.
struct CPaintedPart {
    CPaintedPart(const Graphics::IDrawSurface& surface, int axis, int length) {
        const Core::C2DRectangle clip = surface.GetClipRectangle();
        const double first = clip.GetPosition()[axis];
        const double end = first + clip.GetSize()[axis];
        from = axis == 0 ? first : length - 1 - end;
        to = axis == 0 ? end : length - 1 - first;
    }

    double from;
    double to;
};

inline void DrawGraphLine(Graphics::IDrawSurface& surface, const Core::C2DPoint* points,
                          int count) {
    count == 1 ? surface.DrawPoint(*points) : surface.DrawPolyline(points, count);
}
inline void DrawGraphLine(Graphics::IDrawSurface& surface, const Graphics::C2DFloatPoint* points,
                          int count) {
    if (count > 1) return surface.DrawPolylineAntialiased(points, count);
    // A line as long as a pixel is a point that lies where lines do.
    const float x = points->GetX();
    const float y = points->GetY();
    surface.DrawLineAntialiased({x - 0.5F, y}, {x + 0.5F, y});
}

/// A line that is drawn when it ends. Where a curve has no value it is broken; a point that is left
/// alone is a point.
template <class TPoint>
class TGraphLine {
public:
    explicit TGraphLine(Graphics::IDrawSurface& surface) : surface_(surface) {}
    ~TGraphLine() { Break(); }
    TGraphLine(const TGraphLine&) = delete;
    TGraphLine& operator=(const TGraphLine&) = delete;

    void Add(const TPoint& point) { points_.push_back(point); }
    void Break() {
        if (points_.empty()) return;
        DrawGraphLine(surface_, points_.data(), static_cast<int>(points_.size()));
        points_.clear();
    }

private:
    Graphics::IDrawSurface& surface_;
    std::vector<TPoint> points_;
};

/// Draws where smooth lines mix with what lies below: on the surface itself when its pixels can be
/// reached, else by way of the offscreen bitmap.
template <class TDraw>
void DrawOnPixels(Graphics::IDrawSurface& target, Graphics::CDIBBitmap& offscreen,
                  const Core::C2DSize& size, const Core::C2DRectangle& area, TDraw draw) {
    const Graphics::IBitmap* const bitmap = target.GetBitmap();
    if (bitmap && bitmap->GetBits()) return draw(target);
    offscreen.SetSize(size);
    const auto surface = offscreen.CreateSurface(&target);
    if (!surface) return;
    offscreen.Clear();
    surface->IntersectClip(area);
    draw(*surface);
    target.DrawBitmapAlpha(offscreen, area.GetPosition(), area.GetPosition(), area.GetSize(), 255);
}

}  // namespace Orvel::DataModel::GUIWidgets
