#pragma once

#include "core/Geometry.h"
#include "graphics/FloatPoint.h"
#include "platform/Types.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <vector>

// Draws lines and points pixel by pixel. A target is any class that can read, write and blend
// pixels as 32-bit words: one of the formats in DIBPixels.h, or a device context.

namespace Orvel::Graphics {

/// The first and last column and row that may be drawn on.
struct CClipBounds {
    CClipBounds(int xMin, int xMax, int yMin, int yMax)
        : xMin(xMin), xMax(xMax), yMin(yMin), yMax(yMax) {}
    explicit CClipBounds(const Core::C2DRectangle& clip)
        : CClipBounds(clip.GetX(), clip.GetRight() - 1, clip.GetY(), clip.GetBottom() - 1) {}

    bool Contain(LONGLONG x, LONGLONG y) const {
        return x >= xMin && x <= xMax && y >= yMin && y <= yMax;
    }

    int xMin, xMax, yMin, yMax;
};

/// Where and how to draw.
template <class TTarget>
struct CPlotContext {
    TTarget target;
    /// In the pixel format of the target.
    DWORD color;
    CClipBounds bounds;
    /// The weight of a pixel that the line covers completely.
    int alpha = 255;
};

template <class T>
struct TLine {
    T x0, y0, x1, y1;

    bool IsSteep() const { return std::abs(y1 - y0) > std::abs(x1 - x0); }
};

/// Returns false if the line is certainly invisible, even if it reaches `edge` pixels beyond its
/// end points.
template <class T>
bool MayShow(const TLine<T>& line, const CClipBounds& bounds, int edge) {
    const auto reaches = [edge](T from, T to, int min, int max) {
        return std::max(from, to) >= static_cast<T>(min) - edge &&
               std::min(from, to) <= static_cast<T>(max) + edge;
    };
    return reaches(line.x0, line.x1, bounds.xMin, bounds.xMax) &&
           reaches(line.y0, line.y1, bounds.yMin, bounds.yMax);
}

/// Clamps the coordinates to a range in which calculations cannot overflow. Returns false if one of
/// them is not a number.
template <class... T>
bool LimitCoordinates(T&... coordinates) {
    constexpr float kFarthest = 1'000'000;
    ((coordinates = std::clamp(coordinates, -kFarthest, kFarthest)), ...);
    return !(std::isnan(coordinates) || ...);
}

/// The result must fit into an int.
inline int RoundDown(double value) {
    const int truncated = static_cast<int>(value);
    return truncated - (value < truncated);
}

/// A target with columns and rows swapped, so that steep lines can be drawn as flat ones.
template <class TTarget>
struct TTransposedTarget {
    TTarget target;

    DWORD Read(int x, int y) const { return target.Read(y, x); }
    void Write(int x, int y, DWORD pixel) const { target.Write(y, x, pixel); }
    static DWORD Blend(DWORD pixel, DWORD color, DWORD weight) {
        return TTarget::Blend(pixel, color, weight);
    }
};

template <class TTarget>
CPlotContext<TTransposedTarget<TTarget>> Transpose(const CPlotContext<TTarget>& context) {
    const auto& [xMin, xMax, yMin, yMax] = context.bounds;
    return {{context.target}, context.color, {yMin, yMax, xMin, xMax}, context.alpha};
}

template <class T>
TLine<T> Transpose(const TLine<T>& line) {
    return {line.y0, line.x0, line.y1, line.x1};
}

/// Calls `draw` with the context and the line. Steep lines are transposed and end points are
/// swapped, so that `draw` only gets flat lines that run to the right.
template <class TTarget, class T, class TDraw>
void DrawFlat(const CPlotContext<TTarget>& context, const TLine<T>& line, TDraw draw) {
    const auto drawForward = [&draw](const auto& target, const TLine<T>& flat) {
        if (flat.x0 > flat.x1) {
            draw(target, TLine<T>{flat.x1, flat.y1, flat.x0, flat.y0});
        } else {
            draw(target, flat);
        }
    };
    if (line.IsSteep()) {
        drawForward(Transpose(context), Transpose(line));
    } else {
        drawForward(context, line);
    }
}

/// Both end points are drawn.
template <class TTarget>
void RasterizeLine(const CPlotContext<TTarget>& context, const TLine<LONGLONG>& line) {
    if (!MayShow(line, context.bounds, 0)) return;
    DrawFlat(context, line, [](const auto& flatContext, const TLine<LONGLONG>& flat) {
        const CClipBounds& bounds = flatContext.bounds;
        const LONGLONG length = flat.x1 - flat.x0;
        const LONGLONG rise = std::abs(flat.y1 - flat.y0);
        const int step = flat.y0 < flat.y1 ? 1 : -1;
        LONGLONG x = flat.x0;
        LONGLONG y = flat.y0;
        LONGLONG error = length / 2;
        if (x < bounds.xMin) {
            // Skip to the first visible column, where the line has the same pixels as if it were
            // drawn from its start. If the start is far away, the product needs more than 64 bits.
            const __int128 scaledRise = __int128{bounds.xMin - x} * rise + (length - 1) / 2;
            x = bounds.xMin;
            y += step * static_cast<LONGLONG>(scaledRise / length);
            error = length - 1 - static_cast<LONGLONG>(scaledRise % length);
        }
        for (const LONGLONG last = std::min<LONGLONG>(flat.x1, bounds.xMax); x <= last; ++x) {
            if (bounds.Contain(x, y)) {
                flatContext.target.Write(static_cast<int>(x), static_cast<int>(y),
                                         flatContext.color);
            }
            error -= rise;
            if (error >= 0) continue;
            y += step;
            error += length;
        }
    });
}

template <class TTarget>
void BlendPixel(const CPlotContext<TTarget>& context, int x, int y, DWORD weight) {
    const DWORD pixel = context.target.Read(x, y);
    context.target.Write(x, y, TTarget::Blend(pixel, context.color, weight));
}

/// Draws a pixel with this share of the line's colour, from 0 to 1.
template <class TTarget>
void PlotWeightedPixel(const CPlotContext<TTarget>& context, int x, int y, double share) {
    const int weight = static_cast<int>(context.alpha * share);
    if (weight != 0 && context.bounds.Contain(x, y)) BlendPixel(context, x, y, weight);
}

/// Divides the colour between this pixel and the one below, which gets `fraction` of it.
template <class TTarget>
void PlotPixelPairVertical(const CPlotContext<TTarget>& context, int x, int y, double fraction) {
    const int weight = static_cast<int>(context.alpha * fraction) & 255;
    const int rest = (context.alpha - weight) & 255;
    if (weight != 0 && context.bounds.Contain(x, y + 1)) BlendPixel(context, x, y + 1, weight);
    if (rest != 0 && context.bounds.Contain(x, y)) BlendPixel(context, x, y, rest);
}

/// One end of a flat line, and the pixel column in which it lies.
struct CLineEnd {
    CLineEnd(float x, float y, double slope)
        : column(RoundDown(x + 0.5F)),
          center((column - x) * slope + y),
          part(x + 0.5F - static_cast<float>(column)) {}

    int column;
    /// The y coordinate of the line in the middle of the column.
    double center;
    /// How much of the column lies left of the end, from 0 to 1.
    float part;
};

template <class TTarget>
void PlotLineEnd(const CPlotContext<TTarget>& context, const CLineEnd& end, float covered) {
    const int row = RoundDown(end.center);
    const auto fraction = static_cast<float>(end.center - row);
    PlotWeightedPixel(context, end.column, row, (1 - fraction) * covered);
    PlotWeightedPixel(context, end.column, row + 1, fraction * covered);
}

/// A flat line that runs to the right. Lines are converted implicitly, for functions that are
/// passed to `DrawFlat`.
struct CSmoothLine {
    CSmoothLine(const TLine<float>& line)
        : line(line),
          slope(line.x1 > line.x0 ? (line.y1 - line.y0) / (line.x1 - line.x0) : 0),
          first(line.x0, line.y0, slope),
          last(line.x1, line.y1, slope) {}

    TLine<float> line;
    double slope;
    CLineEnd first, last;
};

/// Draws the line without the columns of its ends.
template <class TTarget>
void PlotLineMiddle(const CPlotContext<TTarget>& context, const CSmoothLine& smooth) {
    constexpr float kSmallestOffset = 1 / 255.0F;
    const auto& [line, wholeSlope, first, last] = smooth;
    double slope = wholeSlope;
    const int from = std::max(first.column + 1, context.bounds.xMin);
    const int end = std::min(last.column, context.bounds.xMax + 1);
    double start = first.center;
    if (std::abs(line.y1 - line.y0) < kSmallestOffset) {
        const int row = RoundDown(line.y0 + 0.5F);
        if (std::abs(line.y0 - static_cast<float>(row)) < kSmallestOffset) {
            for (int x = from; x < end; ++x) {
                if (context.bounds.Contain(x, row)) context.target.Write(x, row, context.color);
            }
            return;
        }
        start = line.y0;
        slope = 0;
    }
    for (int x = from; x < end; ++x) {
        // Computed for each column, not summed up, so that a clipped line has the same pixels as a
        // whole one.
        const double y = start + (x - first.column) * slope;
        const int row = RoundDown(y);
        PlotPixelPairVertical(context, x, row, y - row);
    }
}

template <class TTarget>
void RasterizeAntialiasedLine(const CPlotContext<TTarget>& context, TLine<float> line) {
    if (!LimitCoordinates(line.x0, line.y0, line.x1, line.y1)) return;
    if (!MayShow(line, context.bounds, 2)) return;
    DrawFlat(context, line, [](const auto& flatContext, const CSmoothLine& flat) {
        PlotLineEnd(flatContext, flat.first, 1 - flat.first.part);
        PlotLineEnd(flatContext, flat.last, flat.last.part);
        PlotLineMiddle(flatContext, flat);
    });
}

/// The pixels around the last joint of a smooth polyline, as a target that adds up weights instead
/// of blending colours. Each pixel is blended once, after the line has left it. The line therefore
/// has the same brightness at its joints as elsewhere, however many of them lie in one pixel.
struct CJointPixels {
    /// Finer than the weights of colours, so that many tiny parts of a line can add up.
    static constexpr int kFullWeight = 255 << 16;

    struct CPixel {
        int x, y;
        DWORD weight;
    };

    DWORD& GetWeight(int x, int y) const {
        const auto found = std::ranges::find_if(
            pixels, [=](const CPixel& pixel) { return pixel.x == x && pixel.y == y; });
        return found != pixels.end() ? found->weight : pixels.emplace_back(x, y, 0).weight;
    }
    DWORD Read(int x, int y) const { return GetWeight(x, y); }
    void Write(int x, int y, DWORD weight) const { GetWeight(x, y) = weight; }
    static DWORD Blend(DWORD sum, DWORD /*color*/, DWORD weight) {
        return std::min<DWORD>(sum + weight, kFullWeight);
    }

    std::vector<CPixel>& pixels;
};

/// Draws the pixels that a line has left if it continues at (x, y), and removes them from `joint`.
template <class TTarget>
void BlendJoint(const CPlotContext<TTarget>& context, std::vector<CJointPixels::CPixel>& joint,
                float x, float y) {
    constexpr float kReach = 2;
    std::erase_if(joint, [&](const CJointPixels::CPixel& pixel) {
        if (std::abs(static_cast<float>(pixel.x) - x) < kReach &&
            std::abs(static_cast<float>(pixel.y) - y) < kReach) {
            return false;
        }
        BlendPixel(context, pixel.x, pixel.y, (pixel.weight + (1 << 15)) >> 16);
        return true;
    });
}

/// Spreads the point over up to four pixels. At whole coordinates, it fills the pixel one column to
/// the right and one row below.
template <class TTarget>
void BlendAntialiasedPoint(const CPlotContext<TTarget>& context, float x, float y) {
    if (!LimitCoordinates(x, y)) return;
    const int column = RoundDown(x);
    const int row = RoundDown(y);
    const float right = x - static_cast<float>(column);
    const float below = y - static_cast<float>(row);
    const auto blend = [&](int pixelX, int pixelY, float weight) {
        if (!context.bounds.Contain(pixelX, pixelY)) return;
        BlendPixel(context, pixelX, pixelY, static_cast<int>(weight) & 255);
    };
    blend(column, row, context.alpha * below * right);
    blend(column + 1, row, (1 - right) * context.alpha * below);
    blend(column, row + 1, (1 - below) * context.alpha * right);
    blend(column + 1, row + 1, (1 - below) * (1 - right) * context.alpha);
}

// The following functions take many points, whose coordinates are relative to `origin`.

template <class TTarget>
void RasterizePolyline(const CPlotContext<TTarget>& context, const Core::C2DPoint& origin,
                       const Core::C2DPoint* points, int count) {
    const LONGLONG x = origin.GetX();
    const LONGLONG y = origin.GetY();
    for (int i = 1; i < count; ++i) {
        RasterizeLine(context, {points[i - 1].GetX() + x, points[i - 1].GetY() + y,
                                points[i].GetX() + x, points[i].GetY() + y});
    }
}

template <class TTarget>
void PlotPoints(const CPlotContext<TTarget>& context, const Core::C2DPoint& origin,
                const Core::C2DPoint* points, int count) {
    for (int i = 0; i < count; ++i) {
        const LONGLONG x = LONGLONG{points[i].GetX()} + origin.GetX();
        const LONGLONG y = LONGLONG{points[i].GetY()} + origin.GetY();
        if (context.bounds.Contain(x, y)) {
            context.target.Write(static_cast<int>(x), static_cast<int>(y), context.color);
        }
    }
}

template <class TTarget>
void RasterizeAntialiasedPolyline(const CPlotContext<TTarget>& context,
                                  const Core::C2DPoint& origin, const C2DFloatPoint* points,
                                  int count) {
    const auto x = static_cast<float>(origin.GetX());
    const auto y = static_cast<float>(origin.GetY());
    const auto getLine = [&](int from, int to) {
        return TLine<float>{points[from].GetX() + x, points[from].GetY() + y, points[to].GetX() + x,
                            points[to].GetY() + y};
    };
    const auto areNear = [](const C2DFloatPoint& a, const C2DFloatPoint& b, float distance) {
        return std::abs(a.GetX() - b.GetX()) < distance && std::abs(a.GetY() - b.GetY()) < distance;
    };
    if (count < 2) return;
    if (count == 2) return RasterizeAntialiasedLine(context, getLine(0, 1));
    // A figure that is smaller than a pixel still shows as a dot.
    if (std::all_of(points, points + count,
                    [&](const C2DFloatPoint& point) { return areNear(*points, point, 1); })) {
        return RasterizeAntialiasedLine(context, getLine(0, 0));
    }

    std::vector<CJointPixels::CPixel> joint;
    const CPlotContext<CJointPixels> ends{{joint}, 0, context.bounds, CJointPixels::kFullWeight};
    int previous = 0;
    for (int i = 1; i < count; ++i) {
        constexpr float kInvisible = 0.03F;
        if (i < count - 1 && areNear(points[previous], points[i], kInvisible)) continue;
        TLine<float> line = getLine(previous, i);
        previous = i;
        if (!LimitCoordinates(line.x0, line.y0, line.x1, line.y1)) continue;
        if (MayShow(line, context.bounds, 2)) {
            DrawFlat(ends, line, [](const auto& flatContext, const CSmoothLine& flat) {
                const auto& [column, center, part] = flat.last;
                const bool isShort = flat.first.column == column;
                PlotLineEnd(flatContext, flat.first, (isShort ? part : 1) - flat.first.part);
                if (!isShort) PlotLineEnd(flatContext, flat.last, part);
            });
            DrawFlat(context, line, [](const auto& flatContext, const CSmoothLine& flat) {
                PlotLineMiddle(flatContext, flat);
            });
        }
        BlendJoint(context, joint, line.x1, line.y1);
    }
    constexpr float kNowhere = 1e9F;
    BlendJoint(context, joint, kNowhere, kNowhere);
}

template <class TTarget>
void BlendAntialiasedPoints(const CPlotContext<TTarget>& context, const Core::C2DPoint& origin,
                            const C2DFloatPoint* points, int count) {
    const auto x = static_cast<float>(origin.GetX());
    const auto y = static_cast<float>(origin.GetY());
    for (int i = 0; i < count; ++i) {
        BlendAntialiasedPoint(context, points[i].GetX() + x, points[i].GetY() + y);
    }
}

}  // namespace Orvel::Graphics
