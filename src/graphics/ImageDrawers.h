#pragma once

#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"
#include "graphics/ImageCatalog.h"

#include <algorithm>
#include <memory>

namespace Orvel::Graphics {

// Drawers for the pictures of skins. Owners who fill a catalog then call `Invalidate`.

/// Shows one of several pictures.
class CMultiImageDrawer : public C2DGraphicsBase {
public:
    CDynamicImageCatalog& GetCatalog() { return catalog_; }
    void SetIndex(int index) { Set(index_, index); }

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

private:
    CDynamicImageCatalog catalog_;
    int index_ = 0;
};

/// Shows one frame of a picture that is made of equal ones, at its corner.
class CMultiFilmStripDrawer : public C2DGraphicsBase {
public:
    CDynamicImageCatalog& GetCatalog() { return catalog_; }
    /// Below 1 counts as 1.
    void SetFramesCount(int count) { Set(framesCount_, std::max(count, 1)); }
    /// One above the other, or else side by side.
    void SetVertical(bool vertical) { Set(vertical_, vertical); }
    void SetFrame(int frame) { Set(frame_, frame); }
    /// Chooses the picture: widgets have one for each of their states.
    void SetState(int state);
    /// That of the largest picture.
    Core::C2DSize GetLargestFrameSize() const {
        return GetFrameSize(catalog_.GetLargestImageSize());
    }

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

private:
    Core::C2DSize GetFrameSize(Core::C2DSize pictureSize) const {
        pictureSize[vertical_] /= framesCount_;
        return pictureSize;
    }
    /// Where the frame begins in the picture.
    Core::C2DPoint GetFrameOffset() const;

    CDynamicImageCatalog catalog_;
    int framesCount_ = 1;
    bool vertical_ = true;
    int state_ = 0;
    int frame_ = 0;
};

/// Shows one picture as it is, as tiles, or stretched to the drawer's size.
class CImageGraphics : public C2DGraphicsBase {
public:
    enum EMode { kNormal = 0, kRepeat = 1, kStretch = 2 };

    CImageGraphics();

    void SetImage(const ISharedImage& image, const ISharedBitmap* mask);
    void SetAlphaImage(const ISharedImage& image, const ISharedBitmap* mask);
    Core::C2DSize GetImageSize() const { return catalog_.GetImageSize(0); }
    void AdjustSizeToImage() { SetSize(GetImageSize()); }
    /// False when the drawer is larger than what it shows.
    bool IsFilled() const;
    void SetMode(int mode) { Set(mode_, mode); }

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

private:
    void ShowNewImage();
    /// The picture, or many of a small one.
    const CImageElement& GetTile();
    void DrawTiles(IDrawSurface& surface, const Core::C2DRectangle& rectangle);
    void DrawStretched(IDrawSurface& surface, const Core::C2DRectangle& rectangle);
    void UpdateStretched();

    CImageCatalog catalog_{1};
    int mode_ = kNormal;
    std::unique_ptr<const CImageElement> tile_;  // made when needed
    CDIBBitmap stretched_{{0, 0}, 32};  // the picture at the drawer's size, scaled only once
    bool isStretchedStale_ = false;
};

}  // namespace Orvel::Graphics
