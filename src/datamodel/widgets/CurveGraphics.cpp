/*
 * Draws a curve as a line or as bars, and tests whether a point hits it. Draw works out where to
 * sample, rejects sizes and sample counts that it cannot handle, and then runs DrawLine or
 * DrawBars with whole or fractional coordinates, depending on anti-aliasing. DrawLine reads the
 * stored x values, so UpdateXValues must run before it; DrawBars computes its own. Between the
 * steps, places are pixels along the x axis and values are positions on the y axis, and MakePoint
 * alone turns the two into a point, for both orientations.
 */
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
    // A logarithmic axis has no finite position for a default of 0. The bars then start at
    // position 0.
    return std::isfinite(position) ? position : 0.0;
}

template <class TPoint>
TPoint CCurveGraphics::MakePoint(double along, double value) const {
    // `along` is negative if a line begins at a step before the graph.
    const auto place = along < 0.0 ? -ToCoordinate<TPoint>(-along) : ToCoordinate<TPoint>(along);
    // Positions 0 to 1 span breadth - 1 pixels, so that 1 falls on the last pixel. With a breadth
    // of 101, the value 0.25 lies 25 pixels from position 0.
    const double across = value * (GetBreadth() - 1);
    // A vertical graph swaps the coordinates: places run downwards, and values grow to the right.
    if (viewer_.IsVertical()) return {ToCoordinate<TPoint>(across), place};
    return {place, ToUpwardCoordinate<TPoint>(across, GetBreadth())};
}

void CCurveGraphics::UpdateXValues(const CCurveSamples& samples) {
    // Compares only the counts, so anything else that moves the samples must clear the stored
    // values first. At a rate of 0.1, for example, lengths of 302 and 303 pixels give the same
    // count but different x values, which is why a change of size calls ForgetXValues.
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
            // Comparisons with a value that is not a number are false, so the lowest and highest
            // found here are not reliable in a column with holes. Such a column passes on all its
            // samples below, which also keeps its gaps in place.
            if (values[i] < values[lowest]) lowest = i;
            if (values[i] > values[highest]) highest = i;
            hasHoles |= std::isnan(values[i]);
        }
        if (hasHoles) {
            for (int i = first; i < end; ++i) action(i);
            continue;
        }
        int previous = -1;
        // Keeps the samples in the order of their indices, so that the line never runs backwards
        // and equal indices are neighbours. If a column holds samples 10 to 15, with the highest
        // at 10 and the lowest at 13, the list is 10, 10, 13, 15, and the second 10 is skipped.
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
        // A position that is not a number interrupts the line, and the next valid one starts a new
        // stretch.
        std::isnan(position) ? line.Break() : line.Add(MakePoint<TPoint>(along, position));
    };
    ForEachSeen(samples, values, [&](int index) {
        add(samples.GetPlace(index),
            viewer_.GetYConfig().ValueToViewPosition(values[index], false));
    });
    const int last = GetLength() - 1;
    // At a low rate, the samples can end before the edge. With 103 pixels and a rate of 0.25, the
    // 26 samples are 4 pixels apart and end at pixel 100, so a point at pixel 102 is added.
    const bool isShort = samples.GetPlace(samples.count - 1) < last - 1e-6;  // ignores rounding
    if (isShort) add(last, viewer_.GetYPosition(1.0, false));
}

template <class TPoint>
void CCurveGraphics::DrawBars(IDrawSurface& surface, const CCurveSamples& samples) const {
    const double scale = 1.0 / (GetLength() - 1);
    const double baseline = GetBaseline();
    std::vector<double> places;  // in pixels
    std::vector<double> xValues;
    // Ends only because Draw has checked that the distance is above 0; its limit on length /
    // distance also bounds the size of both vectors.
    for (double along = samples.start; along < GetLength(); along += samples.distance) {
        places.push_back(ToCoordinate<TPoint>(along));
        // Uses the converted place, not `along`, so that a bar shows the curve's value at the
        // coordinate where it is drawn.
        xValues.push_back(viewer_.GetXConfig().ViewPositionToValue(places.back() * scale));
    }
    std::vector<double> values(xValues.size());
    viewer_.GetCurve().GetValue().GetValues(xValues, values.data());

    // Dense bars hide each other, so a single one is drawn for each column of pixels.
    const bool isDense = samples.distance < 0.25;
    for (std::size_t i = 0; i < places.size();) {
        // Dense bars gather at the nearest whole pixel: places from 3.5 up to, but not including,
        // 4.5 share the bar at 4. The loop below takes at least one place each time, so `i` always
        // advances.
        const double place = isDense ? std::floor(places[i] + 0.5) : places[i];
        double lowest = std::nan("");  // `fmin` and `fmax` ignore values that are not numbers
        double highest = lowest;
        do {
            const double value = viewer_.GetYConfig().ValueToViewPosition(values[i], false);
            lowest = std::fmin(lowest, value);
            highest = std::fmax(highest, value);
        } while (++i < places.size() && isDense && places[i] < place + 0.5);
        if (std::isnan(lowest)) continue;
        // The bar covers the baseline and all values of its column. Values from 0.3 to 0.7 give a
        // bar from 0.3 to 0.7 with a baseline of 0.5, but from 0.2 to 0.7 with a baseline of 0.2.
        const TPoint ends[] = {MakePoint<TPoint>(place, std::min(lowest, baseline)),
                               MakePoint<TPoint>(place, std::max(highest, baseline))};
        DrawGraphLine(surface, ends, 2);
    }
}

void CCurveGraphics::Draw(IDrawSurface& target, const Graphics::ISimple2DRegion* area) {
    const int length = GetLength();
    // Later steps divide by length - 1, so a single pixel is not enough.
    if (length < 2 || GetBreadth() < 2) return;
    const CCurveSamples samples(viewer_.GetXConfig(), length, sampleRate_);
    // The number of bars depends on the distance, not on the count, so check both.
    if (samples.count < 2 || samples.count > kMaxSamples || !(samples.distance > 0.0) ||
        length / samples.distance > kMaxSamples) {
        // The negated comparison also catches a distance that is not a number.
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
    // Only the coordinate across the x axis is used, so the place along it can be 0.
    const int curve = MakePoint<C2DPoint>(0.0, value)[!vertical];
    if (graphStyle_ != kBarGraph) return across >= curve - 2 && across < curve + 2;
    const int baseline = MakePoint<C2DPoint>(0.0, GetBaseline())[!vertical];
    // The point must lie between the baseline and the curve, on whichever side the curve is. With
    // the baseline at 80 and the curve at 30, a point at 50 hits; with the curve at 95, a point at
    // 90 does.
    return across < baseline ? across >= curve : across <= curve;
}

}  // namespace Orvel::DataModel::GUIWidgets
