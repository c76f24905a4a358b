/*
 * Draws images, whole or in part, onto surfaces and into bitmaps, and derives masks and masked
 * pictures from them. Drawing into a bitmap goes through a temporary surface made by `DrawInto`,
 * which then calls the same functions that serve ordinary surfaces. The mask functions first
 * render their images into 32-bit bitmaps and then work directly on the pixel words.
 */
#include "graphics/ImageUtilities.h"

#include "graphics/DIBPixels.h"
#include "graphics/DrawSurface.h"
#include "graphics/GdiBitmap.h"
#include "graphics/Image.h"
#include "graphics/PixelAccess.h"
#include "graphics/Pixels32.h"

#include <memory>

namespace Orvel::Graphics {

namespace {

/// Returns the part of the source rectangle that lies inside the image.
Core::C2DRectangle GetVisible(const IImage& image, const Core::C2DRectangle& source) {
    return Intersection(source, {{0, 0}, image.GetSize()});
}

// Does nothing if the bitmap gives no surface, so callers see no error. The surface is destroyed
// before the return, so pixels are read only after drawing has ended.
template <class TDraw>
void DrawInto(const IBitmap& bitmap, TDraw draw) {
    const std::unique_ptr<IDrawSurface> surface = bitmap.CreateSurface(nullptr);
    if (surface) draw(*surface);
}

}  // namespace

void DrawImageRegion(const IImage& image, IDrawSurface& surface, const Core::C2DRectangle& source,
                     const Core::C2DPoint& destination) {
    const Core::C2DRectangle visible = GetVisible(image, source);
    surface.DrawImage(image, visible.GetPosition(), destination, visible.GetSize());
}

void DrawImageRegionAlpha(const IImage& image, IDrawSurface& surface,
                          const Core::C2DRectangle& source, const Core::C2DPoint& destination,
                          unsigned char alpha) {
    const Core::C2DRectangle visible = GetVisible(image, source);
    surface.DrawImageAlpha(image, visible.GetPosition(), destination, visible.GetSize(), alpha);
}

void DrawImageAt(const IImage& image, IDrawSurface& surface, const Core::C2DPoint& destination) {
    surface.DrawImage(image, {0, 0}, destination, image.GetSize());
}

void DrawImageAlphaAt(const IImage& image, IDrawSurface& surface, const Core::C2DPoint& destination,
                      unsigned char alpha) {
    surface.DrawImageAlpha(image, {0, 0}, destination, image.GetSize(), alpha);
}

void DrawImageIntoBitmap(const IImage& image, IBitmap& bitmap, const Core::C2DPoint& destination) {
    DrawInto(bitmap, [&](IDrawSurface& surface) { DrawImageAt(image, surface, destination); });
}

void DrawImageAlphaIntoBitmap(const IImage& image, IBitmap& bitmap,
                              const Core::C2DPoint& destination) {
    DrawInto(bitmap,
             [&](IDrawSurface& surface) { DrawImageAlphaAt(image, surface, destination, 255); });
}

CColor GetPixelColor(const IBitmap& bitmap, const Core::C2DPoint& point) {
    CColor color;
    // Pixel access requires points inside the bitmap, so others must leave here with the default
    // colour.
    if (!point.IsInside({{0, 0}, bitmap.GetSize()})) return color;
    const std::unique_ptr<IRGBPixelAccess> access = bitmap.CreatePixelAccess();
    return access ? access->GetPixel(color, point) : color;
}

std::unique_ptr<ISharedBitmap> CreateAlphaMask(const IImage& image) {
    CDIBBitmap levels(image.GetSize(), 32);
    auto mask = std::make_unique<CDIBBitmap>(image.GetSize(), 1);
    if (!levels.GetBits() || !mask->GetBits()) return nullptr;

    DrawImageAlphaIntoBitmap(image, levels, {0, 0});
    for (DWORD& pixel : GetPixels32(levels.GetHandle())) {
        // Copies the alpha into all three colour channels as an opaque grey: alpha 0x80 becomes
        // 0xFF808080. The product cannot carry between channels, since alpha is at most 0xFF.
        pixel = 0xFF000000 | (pixel >> 24) * 0x010101;
    }
    // There is no threshold in this function: the greys become black or white when they are drawn
    // on the 1-bit bitmap.
    DrawInto(*mask, [&](IDrawSurface& surface) {
        surface.DrawBitmap(levels, {0, 0}, {0, 0}, levels.GetSize());
    });
    return mask;
}

std::unique_ptr<ISharedImage> ApplyLuminanceMask(const IImage& image, const IImage& mask) {
    CDIBBitmap colors(image.GetSize(), 32);
    // Takes the size of the image, not of the mask, so that both bitmaps have equally many pixels.
    // A larger mask is cut off.
    CDIBBitmap levels(image.GetSize(), 32);
    DrawImageIntoBitmap(image, colors, {0, 0});
    DrawImageIntoBitmap(mask, levels, {0, 0});
    const std::unique_ptr<ISharedBitmap> masked = MultiplyByLuminance(colors, levels);
    return masked ? masked->CreateImage() : nullptr;
}

std::unique_ptr<ISharedBitmap> MultiplyByLuminance(const IBitmap& colors, const IBitmap& mask) {
    auto result = std::make_unique<CDIBBitmap>(colors.GetSize(), 32);
    const std::span<const DWORD> from = GetPixels32(colors.GetHandle());
    const std::span<const DWORD> levels = GetPixels32(mask.GetHandle());
    const std::span<DWORD> to = GetPixels32(result->GetHandle());
    // Also catches bitmaps without accessible pixels, whose spans are empty, so
    // `ApplyLuminanceMask` needs no checks of its own. The loop relies on `levels` being at least
    // as long as `to`.
    if (to.empty() || from.size() != to.size() || levels.size() < to.size()) return nullptr;

    for (std::size_t i = 0; i < to.size(); ++i) {
        // The source's own alpha is dropped. With luminance 128, 0x00FF8040 becomes 0x80804020:
        // green, for example, is 128 * 128 / 255, rounded down to 64.
        to[i] = Premultiply(from[i], CDIB32BGRIterator::Unpack(levels[i]).GetLuminance());
    }
    return result;
}

}  // namespace Orvel::Graphics
