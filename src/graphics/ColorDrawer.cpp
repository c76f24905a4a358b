/*
 * Fills the area to be painted; the colour is set first because FillRectangle uses it.
 */
#include "graphics/ColorDrawer.h"

#include "graphics/DrawSurface.h"

namespace Orvel::Graphics {

void CColorDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    surface.SetBackgroundColor(color_);
    surface.FillRectangle(GetPaintRectangle(area));
}

}  // namespace Orvel::Graphics
