/*
 * Draws the grid of a graph from the steps of its two axes. `Draw` paints the steps and the origin
 * of each shown axis. Both turn positions, where 0 to 1 spans the graph, into pixels with
 * `GetPlace` and end in `DrawLine`, which skips lines outside the graph. `DrawSteps` visits only
 * the steps around the clip rectangle.
 */
#include "datamodel/widgets/GridGraphics.h"

#include "datamodel/widgets/AxisSteps.h"
#include "datamodel/widgets/GraphPixels.h"

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Graphics::IDrawSurface;

CGridGraphics::CGridGraphics(Controls::IParamViewerConfig& x, Controls::IParamViewerConfig& y)
    : axes_{{x}, {y}},
      extraPixels_(*this, x, y),
      xChanged_(x.GetChangedEventProvider(), this, &CGridGraphics::Invalidate),
      yChanged_(y.GetChangedEventProvider(), this, &CGridGraphics::Invalidate) {}

// Position 0 is the first pixel and 1 the last. With a length of 101, position 0.25 is column 25
// on axis 0, but row 101 - 1 - 25 = 75 on axis 1.
int CGridGraphics::GetPlace(int axis, double position) const {
    const double pixels = position * (GetSize()[axis] - 1);
    return axis == 0 ? ToCoordinate<C2DPoint>(pixels)
                     : ToUpwardCoordinate<C2DPoint>(pixels, GetSize().GetHeight());
}

void CGridGraphics::DrawLine(IDrawSurface& surface, int axis, const CLineStyle& style,
                             int place) const {
    if (place < 0 || place >= GetSize()[axis]) return;
    C2DPoint from, to;
    from[axis] = to[axis] = place;
    // `!axis` is the other axis, so the line crosses the whole graph at right angles to its own
    // axis.
    to[!axis] = GetSize()[!axis];
    surface.SetColor(style.color);
    surface.SetPenStyle(style.penStyle);
    surface.DrawLine(from, to);
}

namespace {

/// A continuous axis has a step for each pixel.
CAxisSteps GetSteps(const Controls::IParamViewerConfig& config, int length) {
    const double count = config.GetVisiblePositionsCount();
    return {config, count == -1.0 ? length : count, length - 1.0};
}

}  // namespace

void CGridGraphics::DrawOrigin(IDrawSurface& surface, int axis) const {
    DrawLine(surface, axis, origin_,
             GetPlace(axis, GetSteps(axes_[axis].config, GetSize()[axis]).origin));
}

void CGridGraphics::DrawSteps(IDrawSurface& surface, int axis) const {
    const int last = GetSize()[axis] - 1;
    const CAxisSteps steps = GetSteps(axes_[axis].config, last + 1);
    // Three subdivisions cut a distance of 0.2 into four parts of 0.05. A negative count is taken
    // as 0, since -1 would divide by zero.
    const double subdivision = steps.distance / (std::max(axes_[axis].subdivisions, 0) + 1.0);
    const int upwards = axis == 0 ? 1 : -1;
    const CPaintedPart painted(surface, axis, last + 1);
    // Includes one more step on each side, whose subdivisions may be visible.
    const double more = steps.distance + 1.0 / last;
    steps.ForEach(std::max(painted.from / last, 0.0) - more,
                  std::min(painted.to / last, 1.0) + more, [&](double number, double position) {
                      // `DrawOrigin` draws this line in its own style. The subdivisions beside it
                      // come from its neighbours, which draw theirs towards it.
                      if (number == 0.0) return;
                      const int place = GetPlace(axis, position);
                      // Draw the subdivisions between this line and the next one towards the
                      // origin.
                      const int towardsOrigin = number > 0.0 ? -upwards : upwards;
                      for (int i = 1; i <= axes_[axis].subdivisions; ++i) {
                          // Lines less than a pixel apart would merge into a solid area.
                          if (subdivision * last < 1.0) break;
                          // Rounds each offset from the step itself, so that errors do not add up:
                          // parts of 2.5 pixels give 3, 5 and 8.
                          const int offset = ToCoordinate<C2DPoint>(i * subdivision * last);
                          DrawLine(surface, axis, subdivisions_, place + towardsOrigin * offset);
                      }
                      DrawLine(surface, axis, lines_, place);
                  });
}

void CGridGraphics::Draw(IDrawSurface& surface, const Graphics::ISimple2DRegion* /*area*/) {
    if (GetSize().IsEmpty()) return;
    surface.SaveState();
    surface.SetTransparentBackground(true);
    const CAxis& x = axes_[0];
    const CAxis& y = axes_[1];
    if (x.shown) DrawSteps(surface, 0);
    if (y.shown && GetSteps(y.config, GetSize().GetHeight()).distance > 0.0) {
        DrawOrigin(surface, 1);
        DrawSteps(surface, 1);
    }
    // Drawn last, so that the horizontal lines do not cut through it.
    if (x.shown) DrawOrigin(surface, 0);
    surface.RestoreState();
}

}  // namespace Orvel::DataModel::GUIWidgets
