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

// These draw the part of the image that the source covers. A source that begins left of or above
// the image does not move the destination.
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

/// Black outside the bitmap.
CColor GetPixelColor(const IBitmap& bitmap, const Core::C2DPoint& point);

// These give null when there is no memory for the result.

/// White where the image is opaque and black where it is not, in 1 bit.
std::unique_ptr<ISharedBitmap> CreateAlphaMask(const IImage& image);
/// The image, as transparent as the mask is dark. Beyond the mask's edges nothing remains.
std::unique_ptr<ISharedImage> ApplyLuminanceMask(const IImage& image, const IImage& mask);
/// The same for two 32-bit bitmaps of one size.
std::unique_ptr<ISharedBitmap> MultiplyByLuminance(const IBitmap& colors, const IBitmap& mask);

}  // namespace Orvel::Graphics
