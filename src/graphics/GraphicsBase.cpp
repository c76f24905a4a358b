#include "graphics/GraphicsBase.h"

#include "graphics/DrawSurface.h"
#include "graphics/Region.h"

#include <algorithm>

namespace Orvel::Graphics {

void C2DGraphicsBase::SetSize(const Core::C2DSize& size) {
    if (size == size_) return;
    size_ = {std::max(size.GetWidth(), 0), std::max(size.GetHeight(), 0)};
    sizeChanged_.Notify();
}

void C2DGraphicsBase::Invalidate() { InvalidateRect(GetBounds()); }

Core::C2DRectangle C2DGraphicsBase::GetPaintRectangle(const ISimple2DRegion* area) const {
    return area ? area->GetBoundingBox() : GetBounds();
}

void C2DRectangleGraphics::Draw(IDrawSurface& surface, const ISimple2DRegion*) {
    if (GetSize() == Core::C2DSize()) return;
    surface.SetTransparentBackground(true);
    surface.SetColor(color_);
    surface.SetPenStyle(penStyle_);
    surface.DrawRectangle(GetBounds());
}

}  // namespace Orvel::Graphics
