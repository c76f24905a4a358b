/*
 * Draws a joystick's thumb at the place given by two parameter positions, and keeps the drag
 * ranges of the widget equal to the way the thumb can go. A new position or size leads to
 * MoveThumb, which repaints just the old and the new place. A new margin repaints everything and,
 * through marginsChanged_, reaches UpdateRanges, as a new size does too. Drawing and hit testing
 * compute the place afresh, so thumb_ only tells what has to be erased.
 */
#include "datamodel/widgets/ImageParamJoystick.h"

#include <utility>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Core::C2DRectangle;

CImageJoystickGraphics::CImageJoystickGraphics(CPushableWidgetState& state,
                                               Controls::IParamViewer& x, Controls::IParamViewer& y)
    : state_(state),
      x_(x),
      y_(y),
      thumb_(GetThumbPosition()),
      xMoved_(x.GetPositionChangedEventProvider(), this, &CImageJoystickGraphics::MoveThumb),
      yMoved_(y.GetPositionChangedEventProvider(), this, &CImageJoystickGraphics::MoveThumb),
      resized_(GetSizeChangedEventProvider(), this, &CImageJoystickGraphics::MoveThumb),
      stateChanged_(state.GetValueChangedEventProvider(), this,
                    &CImageJoystickGraphics::Invalidate) {}

void CImageJoystickGraphics::SetMargin(int axis, int margin) {
    if (!Core::Change(margins_[axis], margin)) return;
    // The whole widget is repainted below, so the old place needs no rectangle of its own, but
    // thumb_ must still be current for the next MoveThumb.
    thumb_ = GetThumbPosition();
    marginsChanged_.Notify();
    Invalidate();
}

C2DPoint CImageJoystickGraphics::GetThumbPosition() const {
    const double positions[] = {x_.GetPosition(), 1.0 - y_.GetPosition()};
    C2DPoint corner;
    for (const int axis : {0, 1}) {
        // Adding 0.5 rounds to the nearest pixel. With a size of 100, a margin of 10 and a thumb
        // of 20, the way is 80, so position 0.25 gives place 20 and corner 20 + 10 - 10 = 20.
        const long long place =
            Core::LimitToInt(positions[axis] * static_cast<double>(GetWay(axis)) + 0.5);
        corner[axis] = Core::LimitToInt(place + margins_[axis] - GetThumbSize()[axis] / 2);
    }
    return corner;
}

void CImageJoystickGraphics::MoveThumb() {
    const C2DPoint place = GetThumbPosition();
    InvalidateRect({std::exchange(thumb_, place), GetThumbSize()});
    InvalidateRect({place, GetThumbSize()});
}

void CImageJoystickGraphics::Draw(Graphics::IDrawSurface& surface,
                                  const Graphics::ISimple2DRegion* area) {
    const C2DPoint corner = GetThumbPosition();
    const C2DRectangle part =
        Intersection(GetPaintRectangle(area), C2DRectangle(corner, GetThumbSize()));
    if (part.GetSize().IsEmpty()) return;
    // If the thumb starts at 30 and the painted part at 35, drawing begins 5 pixels into the
    // picture.
    const C2DPoint source = part.GetPosition() - corner;
    images_.Draw(state_.GetValue(), surface, {source, part.GetSize()}, part.GetPosition());
}

bool CImageJoystickGraphics::HitTest(const C2DPoint& point) const {
    return images_.HitTest(state_.GetValue(), point, 0.2f, GetThumbPosition());
}

CGUIImageParamJoystick::CGUIImageParamJoystick(ICaptureParam& x, ICaptureParam& y, ICaptureParam& z)
    : CPadWidget(x, y, z),
      resized_(graphics_.GetSizeChangedEventProvider(), this,
               &CGUIImageParamJoystick::UpdateRanges),
      marginsChanged_(graphics_.GetMarginsChangedEventProvider(), this,
                      &CGUIImageParamJoystick::UpdateRanges) {}

void CGUIImageParamJoystick::UpdateRanges() {
    GetAxes().x.pixelRange = static_cast<double>(graphics_.GetWay(0));
    GetAxes().y.pixelRange = static_cast<double>(graphics_.GetWay(1));
}

}  // namespace Orvel::DataModel::GUIWidgets
