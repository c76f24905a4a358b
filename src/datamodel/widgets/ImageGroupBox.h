#pragma once

#include "graphics/ImageDrawers.h"
#include "gui/LightWidget.h"

#include <array>

namespace Orvel::DataModel::GUIWidgets {

/// A frame of any size: corners as they are, edges and a centre that fill what is left. Pictures
/// that are set later are laid out by the next `SetSize`.
class CImageGroupBoxGraphics : public Graphics::C2DGraphicsBase {
public:
    enum EPiece {
        kTopLeft,
        kTopRight,
        kBottomLeft,
        kBottomRight,
        kTop,
        kLeft,
        kRight,
        kBottom,
        kCenter,
        kPiecesCount
    };

    CImageGroupBoxGraphics() { SetFillMode(Graphics::CImageGraphics::kRepeat); }

    void SetImage(int piece, const Graphics::ISharedImage& image,
                  const Graphics::ISharedBitmap* mask);
    void SetAlphaImage(int piece, const Graphics::ISharedImage& image,
                       const Graphics::ISharedBitmap* mask);
    /// How edges and centre fill their place, a mode of `CImageGraphics`.
    void SetFillMode(int mode);

    void SetSize(const Core::C2DSize& size) override;
    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

private:
    struct CPiece {
        Graphics::CImageGraphics picture;
        Core::C2DPoint place;
    };

    void PlacePieces();

    std::array<CPiece, kPiecesCount> pieces_;
};

/// A frame around other widgets, through which the mouse goes.
class CGUIImageGroupBox : public GUI::CLightWidget {
public:
    CGUIImageGroupBox() { SetMouseSensitive(false); }

    CImageGroupBoxGraphics* GetGraphics() override { return &graphics_; }

private:
    CImageGroupBoxGraphics graphics_;
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
