#include "gui/WidgetDrawer.h"

#include "graphics/DrawSurface.h"
#include "gui/WidgetIterator.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <cmath>

namespace Orvel::GUI {

using Core::C2DPoint;
using Core::C2DRectangle;
using Graphics::IDrawSurface;
using Graphics::ISimple2DRegion;

namespace {

void Print(const IWidget& widget, const IDrawSurface& surface) {
    SendMessageA(widget.GetHandle(), WM_PRINT, reinterpret_cast<WPARAM>(surface.GetDC()),
                 PRF_CHECKVISIBLE | PRF_NONCLIENT | PRF_CLIENT | PRF_ERASEBKGND);
}

void DrawWithChildren(IWidget& widget, IDrawSurface& surface, const ISimple2DRegion& region);

/// `region` is in the coordinates of the child's parent.
void DrawChild(IWidget& child, IDrawSurface& surface, const ISimple2DRegion& region) {
    if (!child.IsVisible()) return;
    const C2DPoint position = child.GetPosition();
    const auto part = Graphics::CutRegion(region, {position, child.GetSize()});
    if (part->IsEmpty()) return;
    surface.OffsetOrigin(position);
    DrawWithChildren(child, surface, *part);
    surface.OffsetOrigin(C2DPoint() - position);
}

void DrawWithChildren(IWidget& widget, IDrawSurface& surface, const ISimple2DRegion& region) {
    widget.GetDrawer()->Draw(surface, &region);
    const auto inside = region.Clone();
    inside->Intersect(widget.GetClientArea());  // children do not cover the scroll bars
    CWidgetIterator children(widget);
    for (children.MoveToLast(); !children.IsAtEnd(); children.MovePrevious()) {
        DrawChild(children.GetCurrent(), surface, *inside);
    }
}

/// Paints the parent and the siblings below the widget.
void DrawBackground(IWidget& widget, IWidget& parent, IDrawSurface& surface,
                    const ISimple2DRegion& region) {
    const C2DPoint position = widget.GetPosition();
    const auto area = region.Clone();
    area->Offset(position);
    surface.SaveState();
    surface.OffsetOrigin(C2DPoint() - position);
    DrawWidgetTree(parent, surface, *area);
    CWidgetIterator siblings(parent);
    for (siblings.MoveToLast(); !siblings.IsAtEnd(); siblings.MovePrevious()) {
        if (&siblings.GetCurrent() == &widget) break;
        DrawChild(siblings.GetCurrent(), surface, *area);
    }
    surface.RestoreState();
}

}  // namespace

void CWidgetDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    if (!owner_.IsVisible()) return;
    const C2DRectangle bounds({}, owner_.GetSize());
    const C2DRectangle part = area ? area->GetBoundingBox() : bounds;
    const auto alpha = static_cast<unsigned char>(std::lround(owner_.GetOpacity() * 255));
    surface.SaveState();
    surface.IntersectClip(part);
    if (alpha == 255) {
        Print(owner_, surface);
    } else {
        if (!picture_ || picture_->GetSize() != bounds.GetSize()) {
            picture_ = std::make_unique<Graphics::CDIBBitmap>(bounds.GetSize(), 32);
        }
        // Null if the widget is larger than any bitmap can be.
        if (const auto pictureSurface = picture_->CreateSurface(&surface)) {
            picture_->Clear();
            pictureSurface->IntersectClip(part);
            Print(owner_, *pictureSurface);
            surface.DrawBitmapAlpha(*picture_, {}, {}, bounds.GetSize(), alpha);
        }
    }
    surface.RestoreState();
}

bool CWidgetDrawer::HitTest(const C2DPoint& point) const {
    if (!owner_.IsCreated()) return false;
    const C2DPoint onScreen = ClientToScreen(owner_.GetHandle(), point);
    const LRESULT hit = SendMessageA(owner_.GetHandle(), WM_NCHITTEST, 0,
                                     MAKELPARAM(onScreen.GetX(), onScreen.GetY()));
    return hit != HTERROR && hit != HTTRANSPARENT && hit != HTNOWHERE;
}

void CWidgetDrawer::OnOpacityChanged() {
    if (owner_.GetOpacity() == 1) picture_.reset();
}

void DrawWidgetTree(IWidget& widget, IDrawSurface& surface, const ISimple2DRegion& region) {
    if (widget.IsTransparent()) {
        if (IWidget* const parent = widget.GetParentWidget()) {
            DrawBackground(widget, *parent, surface, region);
        }
    }
    widget.GetDrawer()->Draw(surface, &region);
}

}  // namespace Orvel::GUI
