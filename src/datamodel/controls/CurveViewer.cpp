/*
 * Binds the shared viewer base to a curve, with the x descriptor as axis 0 and the y descriptor as
 * axis 1, and evaluates the curve for display.
 */
#include "datamodel/controls/CurveViewer.h"

#include "core/Change.h"
#include "datamodel/objects/CurveInfo.h"

namespace Orvel::DataModel::Controls {

CCurveViewer::CCurveViewer(IConstCaptureCurve& curve)
    : TFunctionViewer(curve, {&curve.GetInfo().GetXInfo(), &curve.GetInfo().GetYInfo()}) {}

void CCurveViewer::Connect(IConstCaptureCurve& curve) {
    WhileAlive(
        [&] {
            Bind(curve, {&curve.GetInfo().GetXInfo(), &curve.GetInfo().GetYInfo()});
        },
        [&] { Update(); });
}

void CCurveViewer::SetVertical(bool vertical) {
    if (Core::Change(vertical_, vertical)) OnDisplayChanged();
}

// Goes from the x view to a value, through the curve, then to the y view, so the settings of both
// axes take part.
double CCurveViewer::GetYPosition(double xPosition, bool clip) const {
    const double y = GetCurve().GetValue().GetValue(GetXConfig().ViewPositionToValue(xPosition));
    return GetYConfig().ValueToViewPosition(y, clip);
}

}  // namespace Orvel::DataModel::Controls
