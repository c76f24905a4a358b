/*
 * Adds to a knob the jump of the thumb to a clicked point, and ties the length of a full drag to
 * the length of the track. A press first sets the position from the point and then goes on to the
 * knob's mouse control, which takes the new position as the start of the drag.
 */
#include "datamodel/widgets/LinearParamSlider.h"

#include "core/Numbers.h"

namespace Orvel::DataModel::GUIWidgets {

double CParamSliderMouseTarget::GetClickedPosition(const Core::C2DPoint& point) const {
    const CMultiBitmapLinearDrawer& track = graphics_.GetTrack();
    const int along = track.IsHorizontal() ? 0 : 1;
    const double length =
        1.0 * track.GetSize()[along] - track.GetMarginBefore() - track.GetMarginAfter();
    // Without room between the margins there is nothing to divide by.
    if (length <= 0.0) return 0.0;
    const double way = 1.0 * point[along] - graphics_.GetTrackOrigin()[along];
    // With a track of 120 and margins of 10, length is 100, so 35 pixels from the left end of the
    // track give 0.25, and 35 from its top give 0.75. A point in a margin gives a result outside 0
    // to 1.
    return along == 0 ? (way - track.GetMarginBefore()) / length
                      : 1.0 - (way - track.GetMarginAfter()) / length;
}

void CParamSliderMouseTarget::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    const Core::C2DPoint point = event.GetPosition();
    const bool isOnThumb = graphics_.GetThumb().HitTest(point - graphics_.GetThumbPosition());
    alive_.WhileAlive(
        [&] {
            // A press on the thumb must not shift it, and Alt is left to the knob, which resets
            // the parameter.
            if (isOnThumb || event.IsModifierPressed(GUI::EModifierKey::kAlt)) return;
            param_.gesture.Hold(CGesture::kLeftButton,
                                [&] { param_.control.SetPosition(GetClickedPosition(point)); });
        },
        [&] { CMouseTarget::OnLeftButtonDown(event); });
}

CSkinLinearParamSlider::CSkinLinearParamSlider(ICaptureParam& param)
    : CKnobWidget(param),
      trackSizeChanged_(graphics_.GetTrack().GetSizeChangedEventProvider(), this,
                        &CSkinLinearParamSlider::OnTrackSizeChanged) {}

void CSkinLinearParamSlider::SetHorizontal(bool horizontal) {
    // The track decides the axis of the layout and of clicks, the base class that of drags, so
    // both must be told.
    graphics_.GetTrack().SetHorizontal(horizontal);
    CKnobWidget::SetHorizontal(horizontal);
}

void CSkinLinearParamSlider::OnTrackSizeChanged() {
    const CMultiBitmapLinearDrawer& track = graphics_.GetTrack();
    SetPixelRange(Core::LimitToInt(0LL + track.GetSize()[!track.IsHorizontal()] -
                                   track.GetMarginBefore() - track.GetMarginAfter()));
}

}  // namespace Orvel::DataModel::GUIWidgets
