#pragma once

#include "graphics/ImageDrawers.h"
#include "gui/LightWidget.h"

#include <array>

namespace Orvel::DataModel::GUIWidgets {

/// A frame of any size: the corners keep their size, while the edges and the centre fill the rest.
/// After new pictures are set, `SetSize` must be called to lay them out.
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
    /// Sets how the edges and the centre fill their places: a mode of `CImageGraphics`.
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

/// A frame around other widgets. It ignores the mouse.
class CGUIImageGroupBox : public GUI::CLightWidget {
public:
    CGUIImageGroupBox() { SetMouseSensitive(false); }

    CImageGroupBoxGraphics* GetGraphics() override { return &graphics_; }

private:
    CImageGroupBoxGraphics graphics_;
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
