#include "datamodel/widgets/LinearParamSlider.h"

#include "core/Numbers.h"

namespace Orvel::DataModel::GUIWidgets {

double CParamSliderMouseTarget::GetClickedPosition(const Core::C2DPoint& point) const {
    const CMultiBitmapLinearDrawer& track = graphics_.GetTrack();
    const int along = track.IsHorizontal() ? 0 : 1;
    const double length =
        1.0 * track.GetSize()[along] - track.GetMarginBefore() - track.GetMarginAfter();
    if (length <= 0.0) return 0.0;
    const double way = 1.0 * point[along] - graphics_.GetTrackOrigin()[along];
    return along == 0 ? (way - track.GetMarginBefore()) / length
                      : 1.0 - (way - track.GetMarginAfter()) / length;
}

void CParamSliderMouseTarget::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    const Core::C2DPoint point = event.GetPosition();
    const bool isOnThumb = graphics_.GetThumb().HitTest(point - graphics_.GetThumbPosition());
    if (!isOnThumb && !event.IsModifierPressed(GUI::EModifierKey::kAlt)) {
        gesture_.Hold(CGesture::kLeftButton);
        GetControl().SetPosition(GetClickedPosition(point));
    }
    CParamKnobMouseControl::OnLeftButtonDown(event);
}

CSkinLinearParamSlider::CSkinLinearParamSlider(ICaptureParam& param)
    : control_(param),
      trackSizeChanged_(graphics_.GetTrack().GetSizeChangedEventProvider(), this,
                        &CSkinLinearParamSlider::OnTrackSizeChanged) {
    SetAutoFocus(true);
    ConnectGraphicsEvents();
}

void CSkinLinearParamSlider::SetHorizontal(bool horizontal) {
    graphics_.GetTrack().SetHorizontal(horizontal);
    mouse_.SetHorizontal(horizontal);
}

void CSkinLinearParamSlider::SetPixelRange(int pixels) {
    mouse_.SetPixelRange(pixels);
    keyboard_.SetPixelRange(pixels);
}

void CSkinLinearParamSlider::OnTrackSizeChanged() {
    const CMultiBitmapLinearDrawer& track = graphics_.GetTrack();
    SetPixelRange(Core::LimitToInt(0LL + track.GetSize()[!track.IsHorizontal()] -
                                   track.GetMarginBefore() - track.GetMarginAfter()));
}

}  // namespace Orvel::DataModel::GUIWidgets
