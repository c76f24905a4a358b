/*
 * Plots one curve against another by sampling both at the same evenly spaced positions. A change
 * of either curve invalidates the picture. Draw then prepares colour and pen on an offscreen
 * surface, and DrawPoints walks the positions in whole-pixel or floating-point coordinates.
 */
#include "datamodel/widgets/XYCurvesGraphics.h"

#include "datamodel/widgets/GraphPixels.h"

namespace Orvel::DataModel::GUIWidgets {

CXYCurvesGraphics::CXYCurvesGraphics(CXYCurves& curves)
    : curves_(curves),
      extraPixels_(*this, curves.x.GetYConfig(), curves.y.GetYConfig()),
      xChanged_(curves.x.GetChangedEventProvider(), this, &CXYCurvesGraphics::Invalidate),
      yChanged_(curves.y.GetChangedEventProvider(), this, &CXYCurvesGraphics::Invalidate) {}

template <class TPoint>
void CXYCurvesGraphics::DrawPoints(Graphics::IDrawSurface& surface) const {
    const Core::C2DSize size = GetSize();
    const int count = std::min(positionsCount_, 1 << 16);
    // Both ends are included: 5 positions give a step of 0.25 and the samples 0, 0.25, 0.5, 0.75
    // and 1. Draw has already rejected counts below 2, which would divide by zero here.
    const double step = 1.0 / (count - 1.0);
    TGraphLine<TPoint> line(surface);
    double position = 0.0;
    for (int i = 0; i < count; ++i, position += step) {
        const double x = curves_.x.GetYPosition(position, false) * (size.GetWidth() - 1);
        const double y = curves_.y.GetYPosition(position, false) * (size.GetHeight() - 1);
        const bool isPoint = !std::isnan(x) && !std::isnan(y);
        if (isPoint) {
            line.Add(
                TPoint(ToCoordinate<TPoint>(x), ToUpwardCoordinate<TPoint>(y, size.GetHeight())));
        }
        // A position where either curve is NaN adds no point and ends the line, so the gap isn't
        // bridged. In the other styles, a break after each point keeps the points unconnected.
        if (!isPoint || graphStyle_ != kCurve) line.Break();
    }
}

void CXYCurvesGraphics::Draw(Graphics::IDrawSurface& target,
                             const Graphics::ISimple2DRegion* area) {
    if (positionsCount_ <= 1 || GetSize().IsEmpty()) return;
    DrawOnPixels(target, offscreen_, GetSize(), GetPaintRectangle(area),
                 [&](Graphics::IDrawSurface& surface) {
                     surface.SaveState();
                     surface.SetTransparentBackground(true);
                     surface.SetColor(color_);
                     surface.SetPenStyle(penStyle_);
                     antiAliased_ ? DrawPoints<Graphics::C2DFloatPoint>(surface)
                                  : DrawPoints<Core::C2DPoint>(surface);
                     surface.RestoreState();
                 });
}

}  // namespace Orvel::DataModel::GUIWidgets
