#pragma once

#include "core/Geometry.h"
#include "graphics/Color.h"

#include <memory>

namespace Orvel::Graphics {

class IBitmap;
class IDrawSurface;
class IImage;
class ISharedBitmap;
class ISharedImage;

// These functions draw the part of the image inside `source`. The top left corner of this part is
// drawn at `destination`, even if `source` begins left of or above the image.
void DrawImageRegion(const IImage& image, IDrawSurface& surface, const Core::C2DRectangle& source,
                     const Core::C2DPoint& destination);
void DrawImageRegionAlpha(const IImage& image, IDrawSurface& surface,
                          const Core::C2DRectangle& source, const Core::C2DPoint& destination,
                          unsigned char alpha);

void DrawImageAt(const IImage& image, IDrawSurface& surface, const Core::C2DPoint& destination);
void DrawImageAlphaAt(const IImage& image, IDrawSurface& surface, const Core::C2DPoint& destination,
                      unsigned char alpha);

void DrawImageIntoBitmap(const IImage& image, IBitmap& bitmap, const Core::C2DPoint& destination);
void DrawImageAlphaIntoBitmap(const IImage& image, IBitmap& bitmap,
                              const Core::C2DPoint& destination);

/// Returns black for points outside the bitmap.
CColor GetPixelColor(const IBitmap& bitmap, const Core::C2DPoint& point);

// The following functions return null if there is no memory for the result.

/// Returns a 1-bit mask: white where the image is at least half opaque, black elsewhere.
std::unique_ptr<ISharedBitmap> CreateAlphaMask(const IImage& image);
/// Returns the image with the luminance of the mask as its alpha. Parts outside the mask become
/// transparent.
std::unique_ptr<ISharedImage> ApplyLuminanceMask(const IImage& image, const IImage& mask);
/// Like `ApplyLuminanceMask`, but for two 32-bit bitmaps of the same size.
std::unique_ptr<ISharedBitmap> MultiplyByLuminance(const IBitmap& colors, const IBitmap& mask);

}  // namespace Orvel::Graphics
