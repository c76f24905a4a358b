#include "datamodel/widgets/CurveGraphics.h"

#include "core/Numbers.h"
#include "datamodel/widgets/GraphPixels.h"

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Graphics::C2DFloatPoint;
using Graphics::IDrawSurface;

CCurveGraphics::CCurveGraphics(Controls::ICurveViewer& viewer)
    : viewer_(viewer),
      extraPixels_(*this, viewer.GetXConfig(), viewer.GetYConfig()),
      viewerChanged_(viewer.GetChangedEventProvider(), this, &CCurveGraphics::Invalidate) {}

double CCurveGraphics::GetBaseline() const {
    const double position = viewer_.GetYConfig().GetDefaultPosition(false);
    return std::isfinite(position) ? position : 0.0;
}

template <class TPoint>
TPoint CCurveGraphics::MakePoint(double along, double value) const {
    const double across = value * (GetBreadth() - 1);
    if (viewer_.IsVertical()) return {ToCoordinate<TPoint>(across), ToCoordinate<TPoint>(along)};
    return {ToCoordinate<TPoint>(along), ToUpwardCoordinate<TPoint>(across, GetBreadth())};
}

template <class TPoint>
void CCurveGraphics::DrawLine(IDrawSurface& surface, int count, double step) const {
    const int last = GetLength() - 1;
    const double scale = 1.0 / last;
    TGraphLine<TPoint> line(surface);
    const auto add = [&](double along, double value) {
        std::isnan(value) ? line.Break() : line.Add(MakePoint<TPoint>(along, value));
    };
    double along = 0.0;
    for (int i = 0; i < count; ++i, along += step) {
        add(along, viewer_.GetYPosition(along * scale, false));
    }
    if (along - step < last) add(last, viewer_.GetYPosition(1.0, false));
}

template <class TPoint>
void CCurveGraphics::DrawBars(IDrawSurface& surface, double step) const {
    const double scale = 1.0 / (GetLength() - 1);
    const double baseline = GetBaseline();
    for (double along = 0.0; along < GetLength(); along += step) {
        const double sampled = ToCoordinate<TPoint>(along);
        const double value = viewer_.GetYPosition(sampled * scale, false);
        if (std::isnan(value)) continue;
        const TPoint ends[] = {MakePoint<TPoint>(sampled, baseline),
                               MakePoint<TPoint>(sampled, value)};
        const bool isPoint = ends[0].GetX() == ends[1].GetX() && ends[0].GetY() == ends[1].GetY();
        DrawGraphLine(surface, ends, isPoint ? 1 : 2);
    }
}

void CCurveGraphics::Draw(IDrawSurface& target, const Graphics::ISimple2DRegion* area) {
    const int length = GetLength();
    if (length < 2 || GetBreadth() < 2) return;
    const double positions = viewer_.GetXConfig().GetVisiblePositionsCount();
    int count;
    double step;
    if (positions == -1.0) {
        count = Core::LimitToInt(static_cast<float>(length) * sampleRate_ + 0.5f);
        step = 1.0 / sampleRate_;
    } else {
        count = Core::LimitToInt(positions);
        step = (length - 1.0) / (count - 1.0);
    }
    // Bars need no count, but as many steps.
    if (count < 2 || count > kMostSamples || !(step > 0.0) || length / step > kMostSamples) return;

    DrawOnPixels(target, offscreen_, GetSize(), GetPaintRectangle(area),
                 [&](IDrawSurface& surface) {
                     surface.SetTransparentBackground(true);
                     surface.SetColor(color_);
                     surface.SetPenStyle(penStyle_);
                     if (graphStyle_ == kBarGraph) {
                         antiAliased_ ? DrawBars<C2DFloatPoint>(surface, step)
                                      : DrawBars<C2DPoint>(surface, step);
                     } else {
                         antiAliased_ ? DrawLine<C2DFloatPoint>(surface, count, step)
                                      : DrawLine<C2DPoint>(surface, count, step);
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
