#include "datamodel/widgets/CurveGraphics.h"

#include "datamodel/widgets/CurveSamples.h"
#include "datamodel/widgets/GraphPixels.h"
#include "math/Function.h"

#include <algorithm>
#include <cmath>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Graphics::C2DFloatPoint;
using Graphics::IDrawSurface;

CCurveGraphics::CCurveGraphics(Controls::ICurveViewer& viewer)
    : viewer_(viewer),
      extraPixels_(*this, viewer.GetXConfig(), viewer.GetYConfig()),
      axisChanged_(viewer.GetDisplayChangedEventProvider(), this, &CCurveGraphics::ForgetXValues),
      lengthChanged_(GetSizeChangedEventProvider(), this, &CCurveGraphics::ForgetXValues),
      viewerChanged_(viewer.GetChangedEventProvider(), this, &CCurveGraphics::Invalidate) {}

double CCurveGraphics::GetBaseline() const {
    const double position = viewer_.GetYConfig().GetDefaultPosition(false);
    return std::isfinite(position) ? position : 0.0;
}

template <class TPoint>
TPoint CCurveGraphics::MakePoint(double along, double value) const {
    // `along` is negative if a line begins at a step before the graph.
    const auto place = along < 0.0 ? -ToCoordinate<TPoint>(-along) : ToCoordinate<TPoint>(along);
    const double across = value * (GetBreadth() - 1);
    if (viewer_.IsVertical()) return {ToCoordinate<TPoint>(across), place};
    return {place, ToUpwardCoordinate<TPoint>(across, GetBreadth())};
}

void CCurveGraphics::UpdateXValues(const CCurveSamples& samples) {
    if (std::ssize(xValues_) == samples.count) return;
    xValues_.resize(samples.count);
    const double scale = 1.0 / (GetLength() - 1);
    for (int i = 0; i < samples.count; ++i) {
        xValues_[i] = viewer_.GetXConfig().ViewPositionToValue(samples.GetPlace(i) * scale);
    }
}

namespace {

/// Calls `action` for the samples that a line needs. Of those in one column of pixels, only the
/// first, the lowest, the highest and the last are visible, unless the line has a gap there.
template <class TAction>
void ForEachSeen(const CCurveSamples& samples, const std::vector<double>& values, TAction action) {
    for (int first = 0, end; first < samples.count; first = end) {
        end = samples.GetColumnEnd(first);
        int lowest = first;
        int highest = first;
        bool hasHoles = false;
        for (int i = first; i < end; ++i) {
            if (values[i] < values[lowest]) lowest = i;
            if (values[i] > values[highest]) highest = i;
            hasHoles |= std::isnan(values[i]);
        }
        if (hasHoles) {
            for (int i = first; i < end; ++i) action(i);
            continue;
        }
        int previous = -1;
        for (const int i : {first, std::min(lowest, highest), std::max(lowest, highest), end - 1}) {
            if (i != previous) action(i);
            previous = i;
        }
    }
}

}  // namespace

template <class TPoint>
void CCurveGraphics::DrawLine(IDrawSurface& surface, const CCurveSamples& samples) const {
    std::vector<double> values(xValues_.size());
    viewer_.GetCurve().GetValue().GetValues(xValues_, values.data());

    TGraphLine<TPoint> line(surface);
    const auto add = [&](double along, double position) {
        std::isnan(position) ? line.Break() : line.Add(MakePoint<TPoint>(along, position));
    };
    ForEachSeen(samples, values, [&](int index) {
        add(samples.GetPlace(index),
            viewer_.GetYConfig().ValueToViewPosition(values[index], false));
    });
    const int last = GetLength() - 1;
    const bool isShort = samples.GetPlace(samples.count - 1) < last - 1e-6;  // ignores rounding
    if (isShort) add(last, viewer_.GetYPosition(1.0, false));
}

namespace {

struct CBar {
    double place;         // in pixels
    double value = 0.0;   // as a position on the y axis; NaN draws nothing
    double height = 0.0;  // in pixels from the baseline; may be negative
};

/// A smooth bar at a whole pixel covers its column of pixels. Returns the height up to which `bar`
/// and such a bar at the next pixel hide the bars between them, or 0 if they hide nothing.
double GetHiddenHeight(std::vector<CBar>::const_iterator bar,
                       std::vector<CBar>::const_iterator end) {
    const auto next = std::find_if(
        bar, end, [&](const CBar& other) { return !(other.place < bar->place + 1.0); });
    if (next == end || next->place != bar->place + 1.0) return 0.0;
    const auto [low, high] = std::minmax(bar->height, next->height);
    // Both comparisons fail if one of the heights is not a number.
    if (low > 0.0 && high > 0.0) return low;
    return low < 0.0 && high < 0.0 ? high : 0.0;
}

}  // namespace

template <class TPoint>
void CCurveGraphics::DrawBars(IDrawSurface& surface, const CCurveSamples& samples) const {
    const double scale = 1.0 / (GetLength() - 1);
    const double baseline = GetBaseline();
    std::vector<CBar> bars;
    std::vector<double> xValues;
    for (double along = samples.start; along < GetLength(); along += samples.distance) {
        const double place = ToCoordinate<TPoint>(along);
        // Plain bars in one column are equal.
        if (!bars.empty() && place == bars.back().place) continue;
        bars.push_back({place});
        xValues.push_back(viewer_.GetXConfig().ViewPositionToValue(place * scale));
    }
    std::vector<double> values(xValues.size());
    viewer_.GetCurve().GetValue().GetValues(xValues, values.data());
    for (std::size_t i = 0; i < bars.size(); ++i) {
        bars[i].value = viewer_.GetYConfig().ValueToViewPosition(values[i], false);
        bars[i].height = (bars[i].value - baseline) * (GetBreadth() - 1);
    }

    const auto draw = [&](double place, double from, double to) {
        const TPoint ends[] = {MakePoint<TPoint>(place, from), MakePoint<TPoint>(place, to)};
        DrawGraphLine(surface, ends, 2);
    };
    const double pixel = 1.0 / (GetBreadth() - 1);
    // The ends of a smooth bar are blended with the background, so they hide nothing. This is the
    // length of an end in pixels, with some reserve.
    constexpr double kEnd = 3.0;
    double hidden = 0.0;
    for (auto bar = bars.cbegin(); bar != bars.cend(); ++bar) {
        const auto& [place, value, height] = *bar;
        const bool isWhole = place == std::floor(place);
        if (isWhole) hidden = GetHiddenHeight(bar, bars.cend());
        if (std::isnan(height)) continue;
        const double side = std::copysign(1.0, hidden);
        if (isWhole || std::min(hidden * side, height * side) < 3.0 * kEnd) {
            draw(place, baseline, value);
            continue;
        }
        draw(place, baseline, baseline + side * kEnd * pixel);
        if (height * side > hidden * side - kEnd) {
            draw(place, baseline + (hidden - side * 2.0 * kEnd) * pixel, value);
        }
    }
}

void CCurveGraphics::Draw(IDrawSurface& target, const Graphics::ISimple2DRegion* area) {
    const int length = GetLength();
    if (length < 2 || GetBreadth() < 2) return;
    const CCurveSamples samples(viewer_.GetXConfig(), length, sampleRate_);
    // The number of bars depends on the distance, not on the count, so check both.
    if (samples.count < 2 || samples.count > kMaxSamples || !(samples.distance > 0.0) ||
        length / samples.distance > kMaxSamples) {
        return;
    }
    if (graphStyle_ != kBarGraph) UpdateXValues(samples);

    DrawOnPixels(target, offscreen_, GetSize(), GetPaintRectangle(area),
                 [&](IDrawSurface& surface) {
                     surface.SetTransparentBackground(true);
                     surface.SetColor(color_);
                     surface.SetPenStyle(penStyle_);
                     if (graphStyle_ == kBarGraph) {
                         antiAliased_ ? DrawBars<C2DFloatPoint>(surface, samples)
                                      : DrawBars<C2DPoint>(surface, samples);
                     } else {
                         antiAliased_ ? DrawLine<C2DFloatPoint>(surface, samples)
                                      : DrawLine<C2DPoint>(surface, samples);
                     }
                 });
}

bool CCurveGraphics::HitTest(const C2DPoint& point) const {
    const bool vertical = viewer_.IsVertical();
    const int length = GetLength();
    if (length < 2 || GetBreadth() < 2) return false;
    const double value = viewer_.GetYPosition(point[vertical] / (length - 1.0), false);
    if (std::isnan(value)) return false;
    const int across = point[!vertical];
    const int curve = MakePoint<C2DPoint>(0.0, value)[!vertical];
    if (graphStyle_ != kBarGraph) return across >= curve - 2 && across < curve + 2;
    const int baseline = MakePoint<C2DPoint>(0.0, GetBaseline())[!vertical];
    return across < baseline ? across >= curve : across <= curve;
}

}  // namespace Orvel::DataModel::GUIWidgets
