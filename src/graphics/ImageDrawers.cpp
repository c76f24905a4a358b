#include "graphics/ImageDrawers.h"

#include "core/Numbers.h"
#include "graphics/DrawSurface.h"
#include "graphics/GdiImage.h"

#include <algorithm>
#include <memory>

namespace Orvel::Graphics {

namespace {

constexpr float kMouseThreshold = 0.2f;

bool IsPictureTransparent(const CImageCatalog& catalog, int index) {
    const CImageElement* const element = catalog.GetElement(index);
    return !element || element->HasAlpha();
}

/// The place of a point in its tile.
int GetRemainder(int value, int length) { return (value % length + length) % length; }

}  // namespace

void CMultiImageDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    const Core::C2DRectangle rectangle = GetPaintRectangle(area);
    catalog_.Draw(index_, surface, rectangle, rectangle.GetPosition());
}

bool CMultiImageDrawer::HitTest(const Core::C2DPoint& point) const {
    return catalog_.HitTest(index_, point, kMouseThreshold, {0, 0});
}

bool CMultiImageDrawer::IsTransparent() const { return IsPictureTransparent(catalog_, index_); }

void CMultiFilmStripDrawer::SetState(int state) {
    if (state == state_) return;
    const bool looksTheSame = catalog_.IsSameImage(state_, state);
    state_ = state;
    if (!looksTheSame) Invalidate();
}

Core::C2DPoint CMultiFilmStripDrawer::GetFrameOffset() const {
    const Core::C2DSize size = catalog_.GetImageSize(state_);
    const long long length = vertical_ ? size.GetHeight() : size.GetWidth();
    const int offset = Core::LimitToInt(length * frame_ / framesCount_);
    return vertical_ ? Core::C2DPoint(0, offset) : Core::C2DPoint(offset, 0);
}

void CMultiFilmStripDrawer::Draw(IDrawSurface& surface, const ISimple2DRegion* area) {
    const Core::C2DRectangle rectangle = GetPaintRectangle(area);
    Core::C2DPoint source = GetFrameOffset();
    source += rectangle.GetPosition();
    catalog_.Draw(state_, surface, {source, rectangle.GetSize()}, rectangle.GetPosition());
}

bool CMultiFilmStripDrawer::HitTest(const Core::C2DPoint& point) const {
    Core::C2DPoint inPicture = GetFrameOffset();
    inPicture += point;
    return catalog_.HitTest(state_, inPicture, kMouseThreshold, {0, 0});
}

bool CMultiFilmStripDrawer::IsTransparent() const { return IsPictureTransparent(catalog_, state_); }

CImageGraphics::CImageGraphics() { catalog_.SetAlphaImage(0, CSharedImage(nullptr), nullptr); }

void CImageGraphics::SetImage(const ISharedImage& image, const ISharedBitmap* mask) {
    catalog_.SetImage(0, image, mask);
    isStretchedStale_ = true;
}

void CImageGraphics::SetAlphaImage(const ISharedImage& image, const ISharedBitmap* mask) {
    catalog_.SetAlphaImage(0, image, mask);
    isStretchedStale_ = true;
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

void CImageGraphics::DrawTiles(IDrawSurface& surface, const Core::C2DRectangle& rectangle) const {
    const Core::C2DSize tile = catalog_.GetImageSize(0);
    if (tile.GetWidth() < 1 || tile.GetHeight() < 1) return;

    // A skin may make its widget as wide as numbers go.
    const Core::C2DRectangle visible = Intersection(rectangle, surface.GetClipRectangle());
    int height = 0;
    for (int y = visible.GetY(); y < visible.GetBottom(); y += height) {
        const int sourceY = GetRemainder(y, tile.GetHeight());
        height = std::min(visible.GetBottom() - y, tile.GetHeight() - sourceY);
        int width = 0;
        for (int x = visible.GetX(); x < visible.GetRight(); x += width) {
            const int sourceX = GetRemainder(x, tile.GetWidth());
            width = std::min(visible.GetRight() - x, tile.GetWidth() - sourceX);
            catalog_.Draw(0, surface, {sourceX, sourceY, width, height}, {x, y});
        }
    }
}

void CImageGraphics::DrawStretched(IDrawSurface& surface, const Core::C2DRectangle& rectangle) {
    if (catalog_.GetImageSize(0) == Core::C2DSize()) return;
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
    if (tile.GetWidth() < 1 || tile.GetHeight() < 1) return false;
    return catalog_.HitTest(0, {point.GetX() % tile.GetWidth(), point.GetY() % tile.GetHeight()},
                            kMouseThreshold, {0, 0});
}

bool CImageGraphics::IsTransparent() const { return IsPictureTransparent(catalog_, 0); }

}  // namespace Orvel::Graphics
