#pragma once

#include "graphics/GdiBitmap.h"
#include "graphics/GraphicsBase.h"
#include "graphics/ImageCatalog.h"

#include <algorithm>
#include <memory>

namespace Orvel::Graphics {

// Drawers for the pictures of skins. Call `Invalidate` after changing a catalog.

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

/// Shows one frame of a film strip: a picture that consists of equally large frames. The frame is
/// drawn in the drawer's top-left corner.
class CMultiFilmStripDrawer : public C2DGraphicsBase {
public:
    CDynamicImageCatalog& GetCatalog() { return catalog_; }
    /// Numbers below 1 count as 1.
    void SetFramesCount(int count) { Set(framesCount_, std::max(count, 1)); }
    /// True: the frames are stacked vertically. False: they are side by side.
    void SetVertical(bool vertical) { Set(vertical_, vertical); }
    void SetFrame(int frame) { Set(frame_, frame); }
    /// Selects the picture for this state of the widget.
    void SetState(int state);
    /// The size of a frame in the largest picture.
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
    /// The position of the current frame in the picture.
    Core::C2DPoint GetFrameOffset() const;

    CDynamicImageCatalog catalog_;
    int framesCount_ = 1;
    bool vertical_ = true;
    int state_ = 0;
    int frame_ = 0;
};

/// Shows one picture in its own size, repeated as tiles, or stretched to the drawer's size.
class CImageGraphics : public C2DGraphicsBase {
public:
    enum EMode { kNormal = 0, kRepeat = 1, kStretch = 2 };

    CImageGraphics();

    void SetImage(const ISharedImage& image, const ISharedBitmap* mask);
    void SetAlphaImage(const ISharedImage& image, const ISharedBitmap* mask);
    Core::C2DSize GetImageSize() const { return catalog_.GetImageSize(0); }
    void AdjustSizeToImage() { SetSize(GetImageSize()); }
    void SetMode(int mode) { Set(mode_, mode); }

    void Draw(IDrawSurface& surface, const ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

private:
    void ShowNewImage();
    /// Returns the picture or, if it is small, a larger one with many copies of it.
    const CImageElement& GetTile();
    void DrawTiles(IDrawSurface& surface, const Core::C2DRectangle& rectangle);
    void DrawStretched(IDrawSurface& surface, const Core::C2DRectangle& rectangle);
    void UpdateStretched();

    CImageCatalog catalog_{1};
    int mode_ = kNormal;
    std::unique_ptr<const CImageElement> tile_;  // made when needed
    CDIBBitmap stretched_{{0, 0}, 32};           // the picture, scaled to the drawer's size
    bool isStretchedStale_ = false;
};

}  // namespace Orvel::Graphics
