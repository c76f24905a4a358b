#pragma once

#include "graphics/DrawSurface.h"
#include "graphics/FloatPoint.h"
#include "graphics/GdiBitmap.h"

#include <algorithm>
#include <cmath>
#include <type_traits>
#include <vector>

// Helpers for graphs, which convert positions to pixels and draw lines. TPoint is `C2DPoint` for
// plain lines, and `C2DFloatPoint` for smooth ones.

namespace Orvel::DataModel::GUIWidgets {

/// A graph that would need more samples is not drawn: such a number in a skin is a mistake.
constexpr int kMaxSamples = 1 << 20;

/// Converts a number of pixels to a coordinate of TPoint, limited to a million pixels. `pixels`
/// must not be NaN.
template <class TPoint>
auto ToCoordinate(double pixels) {
    const double limited = std::clamp(pixels, -1e6, 1e6);
    if constexpr (std::is_same_v<TPoint, Core::C2DPoint>) {
        return static_cast<int>(limited + 0.5);
    } else {
        return static_cast<float>(limited);
    }
}

/// Like `ToCoordinate`, but for pixels that are counted upwards from the bottom row of the graph.
template <class TPoint>
auto ToUpwardCoordinate(double pixels, int height) {
    const auto coordinate = ToCoordinate<TPoint>(pixels);
    using T = std::remove_const_t<decltype(coordinate)>;
    return static_cast<T>(height) - static_cast<T>(1) - coordinate;
}

/// The part of an axis that is painted, in pixels from the start of the axis. Axis 0 runs to the
/// right, and axis 1 upwards from the bottom row.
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
    // Draws the point as a line of one pixel, so that it is in the same place as a longer line.
    const float x = points->GetX();
    const float y = points->GetY();
    surface.DrawLineAntialiased({x - 0.5F, y}, {x + 0.5F, y});
}

/// Collects the points of a line, and draws it when it ends. `Break` ends the line, so that a curve
/// can have gaps. A single point is drawn as a point.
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

/// Calls `draw` with a surface on which smooth lines blend with the picture below: the target
/// itself if its pixels are accessible, else an offscreen bitmap that is then drawn on the target.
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
