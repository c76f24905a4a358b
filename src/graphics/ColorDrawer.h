/*
 * Paints one colour and gives the same mouse answer for its whole area.
 */
#pragma once

#include "graphics/GraphicsBase.h"

namespace Orvel::Graphics {

/// A plain coloured area.
class CColorDrawer : public C2DGraphicsBase {
public:
    CColorDrawer(const CColor& color, bool catchesMouse)
        : color_(color), catchesMouse_(catchesMouse) {}

    void SetColor(const CColor& color) { Set(color_, color); }

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& /*point*/) const override { return catchesMouse_; }
    // CColor has no alpha, so the fill hides what lies behind it.
    bool IsTransparent() const override { return false; }

private:
    CColor color_;
    const bool catchesMouse_;
};

}  // namespace Orvel::Graphics
