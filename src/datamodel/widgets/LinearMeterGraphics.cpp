/*
 * Lays out a track and a thumb so that their anchors share one line, and draws them as one object.
 * The viewer's events lead to Update, which hands position and direction to the track; the thumb's
 * place is then derived from the track's ratio, margins and size whenever it is needed.
 * GetContentSize and SetSize are counterparts: one adds the room that the thumb needs beyond the
 * track, the other takes it off again to find the track's length.
 */
#include "datamodel/widgets/LinearMeterGraphics.h"

#include "core/Numbers.h"
#include "graphics/DrawSurface.h"

#include <algorithm>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DPoint;
using Core::C2DSize;
using Core::LimitToInt;

CLinearGraphics::CLinearGraphics(Controls::IParamViewer& viewer, int statesCount)
    : viewer_(viewer),
      track_(statesCount),
      positionChanged_(viewer.GetPositionChangedEventProvider(), this, &CLinearGraphics::Update),
      reversedChanged_(viewer.GetReversedChangedEventProvider(), this, &CLinearGraphics::Update) {
    thumb_.GetCatalog().SetImagesCount(statesCount);
    // The events report later changes only, so the first position has to be fetched here.
    Update();
}

void CLinearGraphics::Update() {
    track_.SetRatio(static_cast<float>(viewer_.GetPosition()));
    track_.SetReversed(viewer_.IsReversed());
    Invalidate();
}

void CLinearGraphics::SetState(int state) {
    track_.SetState(state);
    thumb_.SetIndex(state);
    Invalidate();
}

CLinearGraphics::CAnchors CLinearGraphics::GetAnchors() const {
    const auto resolve = [](C2DPoint anchor, const C2DSize& size) {
        for (int axis = 0; axis < 2; ++axis) {
            // A size of 21 gives 10, and 20 gives 9. A size of 0 also gives 0, because -1 / 2 is
            // cut towards zero.
            if (anchor[axis] == -1) anchor[axis] = (size[axis] - 1) / 2;
        }
        return anchor;
    };
    return {resolve(trackAnchor_, track_.GetSize()), resolve(thumbAnchor_, thumb_.GetSize())};
}

C2DPoint CLinearGraphics::GetTrackOrigin() const {
    const CAnchors anchors = GetAnchors();
    const int along = GetAxis();
    const int across = !along;
    // The track counts its margins from the end where filling starts. In a vertical one that is
    // the bottom, so the margin at the top is the one after.
    const int firstMargin = along == 0 ? track_.GetMarginBefore() : track_.GetMarginAfter();
    C2DPoint origin;
    // At the first end of its way, the thumb reaches as far back as its anchor. What the margin
    // does not take up moves the track: an anchor at 10 and a margin of 4 put the track at 6.
    origin[along] = LimitToInt(std::max(0LL, 0LL + anchors.thumb[along] - firstMargin));
    // The part with the larger anchor stays at 0 and the other one moves to meet it. With anchors
    // 3 for the track and 8 for the thumb, the track moves by 5.
    origin[across] = std::max(anchors.track[across], anchors.thumb[across]) - anchors.track[across];
    return origin;
}

C2DPoint CLinearGraphics::GetThumbPosition() const {
    const CAnchors anchors = GetAnchors();
    const int along = GetAxis();
    const int across = !along;
    const int firstMargin = along == 0 ? track_.GetMarginBefore() : track_.GetMarginAfter();
    // The last pixel in the range has the index length - 1, hence the extra 1. A track of 101
    // without margins gives 100, so ratio 1 puts the anchor on pixel 100 of the track.
    const float length = static_cast<float>(0LL + track_.GetSize()[along] -
                                            track_.GetMarginBefore() - track_.GetMarginAfter() - 1);
    // Pixel rows grow downwards but the bar fills upwards, so a vertical thumb goes the other way.
    const float ratio = along == 0 ? track_.GetRatio() : 1.0f - track_.GetRatio();
    C2DPoint position;
    position[along] = LimitToInt(0LL + LimitToInt(length * ratio + 0.5f) - anchors.thumb[along] +
                                 firstMargin + GetTrackOrigin()[along]);
    position[across] =
        std::max(anchors.track[across], anchors.thumb[across]) - anchors.thumb[across];
    return position;
}

int CLinearGraphics::GetOverhang() const {
    const int along = GetAxis();
    const int thumb = thumb_.GetSize()[along];
    // A thumb without length needs no room, wherever its anchor was set.
    if (thumb == 0) return 0;
    const int anchor = GetAnchors().thumb[along];
    return LimitToInt(std::min(0LL, 0LL + track_.GetMarginAfter() - thumb + 1 + anchor) +
                      std::min(0LL, 0LL + track_.GetMarginBefore() - anchor));
}

C2DSize CLinearGraphics::GetContentSize() const {
    const CAnchors anchors = GetAnchors();
    const int along = GetAxis();
    const int across = !along;
    C2DSize size = track_.GetSize();
    size[along] = LimitToInt(0LL + size[along] - GetOverhang());
    // The largest part behind the anchor line plus the largest part before it. A track of 10 with
    // anchor 4 and a thumb of 20 with anchor 9 need max(11, 6) + max(4, 9) = 20.
    size[across] = std::max(thumb_.GetSize()[across] - anchors.thumb[across],
                            track_.GetSize()[across] - anchors.track[across]) +
                   std::max(anchors.track[across], anchors.thumb[across]);
    return size;
}

void CLinearGraphics::FitSizeToImages() {
    // Both parts need their new sizes before GetContentSize reads them. SetSize then finds the
    // same track length again, unless a limit was hit.
    thumb_.SetSize(thumb_.GetCatalog().GetLargestImageSize());
    track_.UpdateSize();
    SetSize(GetContentSize());
}

void CLinearGraphics::SetSize(const C2DSize& size) {
    C2DGraphicsBase::SetSize(size);
    C2DSize track = track_.GetSize();
    // The overhang is 0 or negative: a size of 112 and an overhang of -12 leave a track of 100.
    // The track keeps its size across the axis.
    track[GetAxis()] = LimitToInt(0LL + size[GetAxis()] + GetOverhang());
    track_.SetSize(track);
}

void CLinearGraphics::Draw(Graphics::IDrawSurface& surface,
                           const Graphics::ISimple2DRegion* /*area*/) {
    const auto drawAt = [&](Graphics::I2DDrawer& drawer, C2DPoint place) {
        surface.OffsetOrigin(place);
        drawer.Draw(surface, nullptr);
        place.Negate();
        surface.OffsetOrigin(place);
    };
    // The thumb comes second so that it lies on top of the track.
    drawAt(track_, GetTrackOrigin());
    drawAt(thumb_, GetThumbPosition());
}

bool CLinearGraphics::HitTest(const C2DPoint& point) const {
    return track_.HitTest(point - GetTrackOrigin()) || thumb_.HitTest(point - GetThumbPosition());
}

bool CLinearGraphics::IsTransparent() const {
    // The object is opaque only if an opaque track starts at its corner and fills it. The thumb
    // does not matter, since such a track lies behind it.
    const C2DSize rest = GetSize() - track_.GetSize();
    return track_.IsTransparent() || GetTrackOrigin() != C2DPoint() || rest.GetWidth() > 0 ||
           rest.GetHeight() > 0;
}

}  // namespace Orvel::DataModel::GUIWidgets
