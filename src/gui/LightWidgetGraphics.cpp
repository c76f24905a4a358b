/*
 * Paints a light widget and then its children over it, each child through its own recursive
 * graphics, so a draw walks down the tree with the area cut down on the way. The size is kept by
 * the widget's own graphics. `Draw` paints straight to the surface, or through a bitmap when the
 * widget is buffered or has an opacity below 1. A buffered bitmap is reused until `Invalidate`, a
 * new size or a switch of the buffering makes it stale, while an unbuffered one is filled again at
 * each draw.
 */
#include "gui/LightWidgetGraphics.h"

#include "core/Change.h"
#include "graphics/DrawSurface.h"
#include "graphics/Region.h"
#include "gui/interfaces/LightWidget.h"

#include <algorithm>
#include <optional>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;
using Graphics::CSimple2DRegion;
using Graphics::IDrawSurface;
using Graphics::ISimple2DRegion;

Core::C2DSize CLightWidgetGraphics::GetSize() const { return owner_.GetGraphics()->GetSize(); }

Core::IEventProvider& CLightWidgetGraphics::GetSizeChangedEventProvider() {
    return owner_.GetGraphics()->GetSizeChangedEventProvider();
}

void CLightWidgetGraphics::SetSize(const Core::C2DSize& size) {
    owner_.GetGraphics()->SetSize(size);
}

// A hidden widget draws nothing, so what lies behind it must still be painted.
bool CLightWidgetGraphics::IsTransparent() const {
    return !owner_.IsShown() || owner_.IsTransparent();
}

void CLightWidgetGraphics::Invalidate(const C2DRectangle& rectangle) {
    // Set before the notification, so that a listener that draws at once does not get the old
    // picture.
    stale_ = true;
    changed_.Notify(rectangle);
}

void CLightWidgetGraphics::SetBuffered(bool buffered) {
    if (!Core::Change(buffered_, buffered)) return;
    // The picture may be incomplete: without a buffer, only the visible parts of a translucent
    // widget are drawn into it.
    stale_ = true;
    if (!buffered) picture_.reset();
}

void CLightWidgetGraphics::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    // Adding 0.5 rounds to the nearest step: an opacity of 0.5 gives 127.5 + 0.5 = 128.
    const int alpha = std::clamp(Core::LimitToInt(owner_.GetOpacity() * 255.0 + 0.5), 0, 255);
    if (!owner_.IsShown() || alpha == 0) return;
    const C2DRectangle bounds({}, GetSize());
    std::optional<CSimple2DRegion> whole;
    const ISimple2DRegion& visible = area ? *area : whole.emplace(bounds);
    surface.SaveState();
    surface.IntersectClip(visible.GetBoundingBox());
    // If the bitmap has no surface, the content is drawn directly, without alpha.
    if ((!buffered_ && alpha == 255) || !UpdatePicture(surface, visible)) {
        DrawContent(surface, visible);
    } else {
        // The bitmap shares the widget's origin, so one corner serves as source and target. If the
        // area spans x 80 to 120 of a widget 100 wide, x 80 to 100 is copied.
        const C2DRectangle part = visible.GetIntersectionBoundingBox(bounds);
        const C2DPoint corner = part.GetPosition();
        if (owner_.IsTransparent()) {
            surface.DrawBitmapAlpha(*picture_, corner, corner, part.GetSize(),
                                    static_cast<unsigned char>(alpha));
        } else {
            surface.DrawBitmap(*picture_, corner, corner, part.GetSize());
        }
    }
    surface.RestoreState();
}

bool CLightWidgetGraphics::UpdatePicture(IDrawSurface& surface, const ISimple2DRegion& visible) {
    const Core::C2DSize size = GetSize();
    if (!picture_ || picture_->GetSize() != size) {
        picture_ = std::make_unique<Graphics::CDIBBitmap>(size, 32);
        stale_ = true;
    }
    if (buffered_ && !stale_) return true;
    const auto pictureSurface = picture_->CreateSurface(&surface);
    if (!pictureSurface) return false;
    picture_->Clear();
    // Reset before drawing, so that an `Invalidate` during `DrawContent` still counts.
    stale_ = false;
    // A buffered picture must be complete, since later draws may show other parts of it.
    if (buffered_) {
        DrawContent(*pictureSurface, CSimple2DRegion({{}, size}));
    } else {
        pictureSurface->IntersectClip(visible.GetBoundingBox());
        DrawContent(*pictureSurface, visible);
    }
    return true;
}

void CLightWidgetGraphics::DrawContent(IDrawSurface& surface, const ISimple2DRegion& area) {
    owner_.GetGraphics()->Draw(surface, &area);
    const auto children = owner_.CreateChildrenIterator();
    for (children->MoveToBegin(); !children->IsAtEnd(); children->MoveNext()) {
        ILightWidget& child = children->GetCurrent();
        if (!child.IsShown()) continue;
        const C2DPoint position = child.GetPosition();
        const auto part = Graphics::CutRegion(area, {position, child.GetSize()});
        if (part->IsEmpty()) continue;
        surface.OffsetOrigin(position);
        child.GetRecursiveGraphics()->Draw(surface, part.get());
        // Undoes the shift by the stored position, even if the child has moved while drawing, so
        // the next child starts from the parent's origin.
        surface.OffsetOrigin(C2DPoint() - position);
    }
}

bool CLightWidgetGraphics::HitTest(const C2DPoint& point) const {
    if (owner_.GetGraphics()->HitTest(point)) return true;
    const auto children = owner_.CreateChildrenIterator();
    for (children->MoveToBegin(); !children->IsAtEnd(); children->MoveNext()) {
        ILightWidget& child = children->GetCurrent();
        if (child.GetRecursiveGraphics()->HitTest(point - child.GetPosition())) return true;
    }
    return false;
}

}  // namespace Orvel::GUI
