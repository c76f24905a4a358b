/*
 * Draws a bar by cutting it into four bands along its axis: the two margins, and the filled and
 * the empty part between them. GetBands alone decides where they lie, and drawing and hit testing
 * both follow it, so that a click meets the picture that is visible there. Reversing leaves the
 * bands in place and swaps the pictures in GetImages.
 */
#include "datamodel/widgets/LinearTrackDrawer.h"

#include "core/Numbers.h"

#include <algorithm>

namespace Orvel::DataModel::GUIWidgets {

using Core::C2DRectangle;
using Core::C2DSize;

std::array<CMultiBitmapLinearDrawer::CBand, 4> CMultiBitmapLinearDrawer::GetBands() const {
    const long long whole = GetSize()[GetAxis()];
    // Margins wider than the bar leave a range of 0 instead of a negative one.
    const long long length = std::max(whole - marginBefore_ - marginAfter_, 0LL);
    const long long filled = Core::LimitToInt(static_cast<float>(length) * ratio_ + 0.5f);
    // A margin has no ratio of its own: the one at the start counts as filled as soon as the ratio
    // is not 0, the other one only at exactly 1.
    const bool isStartFilled = ratio_ != 0.0f;
    const bool isFull = ratio_ == 1.0f;
    if (horizontal_) {
        const long long end = marginBefore_ + filled;
        return {{{0, marginBefore_, isStartFilled},
                 {marginBefore_, end, true},
                 {end, marginBefore_ + length, false},
                 {whole - marginAfter_, whole, isFull}}};
    }
    // The order is from the top, so the empty part comes first. With a size of 100, margins of 10
    // and ratio 0.25, filled is 20 and the bands meet at 10, 70 and 90.
    const long long end = marginAfter_ + length - filled;
    return {{{0, marginAfter_, isFull},
             {marginAfter_, end, false},
             {end, marginAfter_ + length, true},
             {whole - marginBefore_, whole, isStartFilled}}};
}

void CMultiBitmapLinearDrawer::Draw(Graphics::IDrawSurface& surface,
                                    const Graphics::ISimple2DRegion* area) {
    const C2DRectangle painted = GetPaintRectangle(area);
    for (const CBand& band : GetBands()) {
        Core::C2DPoint corner;
        C2DSize size = GetSize();
        corner[GetAxis()] = Core::LimitToInt(band.begin);
        size[GetAxis()] = Core::LimitToInt(band.end - band.begin);
        const C2DRectangle part = Intersection(painted, {corner, size});
        if (part.GetSize().IsEmpty()) continue;
        // Both pictures are as large as the bar, so the same rectangle serves as source and target
        // and the bands join without a shift.
        GetImages(band.isFilled).Draw(state_, surface, part, part.GetPosition());
    }
}

bool CMultiBitmapLinearDrawer::HitTest(const Core::C2DPoint& point) const {
    const int place = point[GetAxis()];
    const auto bands = GetBands();
    // The end is exclusive, so an empty band is never found, and a place outside the bar finds
    // none.
    const auto found = std::ranges::find_if(
        bands, [&](const CBand& band) { return place >= band.begin && place < band.end; });
    return found != bands.end() && GetImages(found->isFilled).HitTest(state_, point, 0.2f, {0, 0});
}

bool CMultiBitmapLinearDrawer::IsTransparent() const {
    // Both pictures have to cover the bar, whatever the ratio is now, as either can become
    // visible.
    return !track_.Covers(state_, GetSize()) || !selected_.Covers(state_, GetSize());
}

C2DSize CMultiBitmapLinearDrawer::GetNaturalSize() const {
    const C2DSize track = track_.GetLargestImageSize();
    const C2DSize selected = selected_.GetLargestImageSize();
    return {std::max(track.GetWidth(), selected.GetWidth()),
            std::max(track.GetHeight(), selected.GetHeight())};
}

}  // namespace Orvel::DataModel::GUIWidgets
