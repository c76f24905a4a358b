#include "graphics/ImageDrawers.h"

#include "core/Change.h"
#include "core/Numbers.h"
#include "graphics/DrawSurface.h"
#include "graphics/GdiImage.h"
#include "graphics/ImageUtilities.h"

#include <algorithm>
#include <memory>

namespace Orvel::Graphics {

namespace {

constexpr float kMouseThreshold = 0.2f;

/// Returns the position within a tile. The value may be negative.
int GetRemainder(int value, int length) { return (value % length + length) % length; }

/// Drawing one tile takes as long as copying some thousand pixels. So copies of a small picture are
/// first combined into a larger tile, of about this width and height.
constexpr int kTileLength = 128;

int GetTileLength(int pictureLength) {
    return pictureLength * std::max(kTileLength / pictureLength, 1);
}

/// Returns an image of this size that is filled with copies of the given one, or null if there is
/// not enough memory.
std::unique_ptr<ISharedImage> RepeatImage(const IImage& image, const Core::C2DSize& size) {
    const CDIBBitmap bitmap(size, 32);
    const std::unique_ptr<IDrawSurface> surface = bitmap.CreateSurface(nullptr);
    if (!surface) return nullptr;
    DrawImageAt(image, *surface, {0, 0});
    for (int width = image.GetSize().GetWidth(); width < size.GetWidth(); width *= 2) {
        surface->DrawBitmap(bitmap, {0, 0}, {width, 0}, size);
    }
    for (int height = image.GetSize().GetHeight(); height < size.GetHeight(); height *= 2) {
        surface->DrawBitmap(bitmap, {0, 0}, {0, height}, size);
    }
    return bitmap.CreateImage();
}

}  // namespace

void CMultiImageDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    const Core::C2DRectangle rectangle = GetPaintRectangle(area);
    catalog_.Draw(index_, surface, rectangle, rectangle.GetPosition());
}

bool CMultiImageDrawer::HitTest(const Core::C2DPoint& point) const {
    return catalog_.HitTest(index_, point, kMouseThreshold, {0, 0});
}

bool CMultiImageDrawer::IsTransparent() const { return !catalog_.Covers(index_, GetSize()); }

void CMultiFilmStripDrawer::SetState(int state) {
    const bool looksTheSame = catalog_.IsSameImage(state_, state);
    if (Core::Change(state_, state) && !looksTheSame) Invalidate();
}

Core::C2DPoint CMultiFilmStripDrawer::GetFrameOffset() const {
    const Core::C2DSize size = catalog_.GetImageSize(state_);
    const long long length = vertical_ ? size.GetHeight() : size.GetWidth();
    const int offset = Core::LimitToInt(length * frame_ / framesCount_);
    return vertical_ ? Core::C2DPoint(0, offset) : Core::C2DPoint(offset, 0);
}

void CMultiFilmStripDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    const Core::C2DRectangle frame({}, GetFrameSize(catalog_.GetImageSize(state_)));
    const Core::C2DRectangle rectangle = Intersection(GetPaintRectangle(area), frame);
    if (rectangle.GetSize().IsEmpty()) return;
    const Core::C2DPoint corner = rectangle.GetPosition();
    catalog_.Draw(state_, surface, {GetFrameOffset() + corner, rectangle.GetSize()}, corner);
}

bool CMultiFilmStripDrawer::HitTest(const Core::C2DPoint& point) const {
    const Core::C2DSize frame = GetFrameSize(catalog_.GetImageSize(state_));
    return point.IsInside({{}, frame}) &&
           catalog_.HitTest(state_, GetFrameOffset() + point, kMouseThreshold, {0, 0});
}

bool CMultiFilmStripDrawer::IsTransparent() const {
    Core::C2DSize strip = GetSize();
    strip[vertical_] = Core::LimitToInt(1LL * strip[vertical_] * framesCount_);
    return !catalog_.Covers(state_, strip);
}

CImageGraphics::CImageGraphics() { catalog_.SetAlphaImage(0, CSharedImage(nullptr), nullptr); }

void CImageGraphics::SetImage(const ISharedImage& image, const ISharedBitmap* mask) {
    catalog_.SetImage(0, image, mask);
    ShowNewImage();
}

void CImageGraphics::SetAlphaImage(const ISharedImage& image, const ISharedBitmap* mask) {
    catalog_.SetAlphaImage(0, image, mask);
    ShowNewImage();
}

void CImageGraphics::ShowNewImage() {
    tile_.reset();
    isStretchedStale_ = true;
    Invalidate();
}

void CImageGraphics::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    const Core::C2DRectangle rectangle = GetPaintRectangle(area);
    switch (mode_) {
        case kRepeat:
            return DrawTiles(surface, rectangle);
        case kStretch:
            return DrawStretched(surface, rectangle);
        default:
            return catalog_.Draw(0, surface, rectangle, rectangle.GetPosition());
    }
}

const CImageElement& CImageGraphics::GetTile() {
    const CImageElement& single = *catalog_.GetElement(0);
    const Core::C2DSize size = single.GetImage().GetSize();
    const Core::C2DSize tileSize(GetTileLength(size.GetWidth()), GetTileLength(size.GetHeight()));
    if (size == tileSize) return single;
    if (!tile_) {
        const std::unique_ptr<ISharedImage> image = RepeatImage(single.GetImage(), tileSize);
        if (!image) return single;
        if (single.HasAlpha()) {
            tile_ = std::make_unique<CAlphaImageElement>(*image, nullptr);
        } else {
            tile_ = std::make_unique<CNormalImageElement>(*image, nullptr);
        }
    }
    return *tile_;
}

void CImageGraphics::DrawTiles(IDrawSurface& surface, const Core::C2DRectangle& rectangle) {
    if (catalog_.GetImageSize(0).IsEmpty()) return;
    const CImageElement& tile = GetTile();
    const Core::C2DSize size = tile.GetImage().GetSize();

    // Draw only visible tiles: a skin may make its widget as wide as the largest int.
    const Core::C2DRectangle visible = Intersection(rectangle, surface.GetClipRectangle());
    int height = 0;
    for (int y = visible.GetY(); y < visible.GetBottom(); y += height) {
        const int sourceY = GetRemainder(y, size.GetHeight());
        height = std::min(visible.GetBottom() - y, size.GetHeight() - sourceY);
        int width = 0;
        for (int x = visible.GetX(); x < visible.GetRight(); x += width) {
            const int sourceX = GetRemainder(x, size.GetWidth());
            width = std::min(visible.GetRight() - x, size.GetWidth() - sourceX);
            tile.Draw(surface, {sourceX, sourceY, width, height}, {x, y});
        }
    }
}

void CImageGraphics::DrawStretched(IDrawSurface& surface, const Core::C2DRectangle& rectangle) {
    if (catalog_.GetImageSize(0).IsEmpty()) return;
    UpdateStretched();
    const Core::C2DPoint corner = rectangle.GetPosition();
    const Core::C2DSize size = rectangle.GetSize();
    if (IsTransparent()) {
        surface.DrawBitmapAlpha(stretched_, corner, corner, size, 255);
    } else {
        surface.DrawBitmap(stretched_, corner, corner, size);
    }
}

void CImageGraphics::UpdateStretched() {
    if (GetSize() != stretched_.GetSize()) {
        stretched_.SetSize(GetSize());
        isStretchedStale_ = true;
    }
    if (!isStretchedStale_) return;
    const std::unique_ptr<IDrawSurface> surface = stretched_.CreateSurface(nullptr);
    if (!surface) return;
    const ISharedImage& image = catalog_.GetElement(0)->GetImage();
    surface->DrawImageStretched(image, {{0, 0}, image.GetSize()}, {{0, 0}, GetSize()});
    isStretchedStale_ = false;
}

bool CImageGraphics::HitTest(const Core::C2DPoint& point) const {
    if (mode_ == kStretch) return true;
    if (mode_ != kRepeat) return catalog_.HitTest(0, point, kMouseThreshold, {0, 0});
    const Core::C2DSize tile = catalog_.GetImageSize(0);
    if (tile.IsEmpty()) return false;
    return catalog_.HitTest(0, {point.GetX() % tile.GetWidth(), point.GetY() % tile.GetHeight()},
                            kMouseThreshold, {0, 0});
}

bool CImageGraphics::IsTransparent() const {
    return !catalog_.Covers(0, mode_ == kNormal ? GetSize() : Core::C2DSize());
}

}  // namespace Orvel::Graphics
