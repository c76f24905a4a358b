#pragma once

#include "core/Geometry.h"
#include "graphics/Bitmap.h"
#include "graphics/Image.h"

#include <memory>
#include <vector>

namespace Orvel::Graphics {

class IDrawSurface;

/// A picture, and the mask of the area that reacts to the mouse. Shares the bitmaps of both.
class CImageElement {
public:
    /// If the mask is null, the whole picture reacts to the mouse.
    CImageElement(const ISharedImage& image, const ISharedBitmap* mask);
    virtual ~CImageElement() = default;

    const ISharedImage& GetImage() const { return *image_; }
    const ISharedBitmap* GetMask() const { return mask_.get(); }

    virtual void Draw(IDrawSurface& surface, const Core::C2DRectangle& source,
                      const Core::C2DPoint& destination) const = 0;
    virtual void Draw(IDrawSurface& surface, const Core::C2DPoint& destination) const = 0;
    virtual bool HasAlpha() const = 0;

private:
    const std::unique_ptr<ISharedImage> image_;
    const std::unique_ptr<ISharedBitmap> mask_;
};

class CNormalImageElement : public CImageElement {
public:
    using CImageElement::CImageElement;

    void Draw(IDrawSurface& surface, const Core::C2DRectangle& source,
              const Core::C2DPoint& destination) const override;
    void Draw(IDrawSurface& surface, const Core::C2DPoint& destination) const override;
    bool HasAlpha() const override { return false; }
};

/// A picture that is blended with its own alpha, and with one value for the whole picture.
class CAlphaImageElement : public CImageElement {
public:
    CAlphaImageElement(const ISharedImage& image, const ISharedBitmap* mask,
                       unsigned char alpha = 255)
        : CImageElement(image, mask), alpha_(alpha) {}

    void Draw(IDrawSurface& surface, const Core::C2DRectangle& source,
              const Core::C2DPoint& destination) const override;
    void Draw(IDrawSurface& surface, const Core::C2DPoint& destination) const override;
    bool HasAlpha() const override { return true; }

private:
    const unsigned char alpha_;
};

/// Numbered pictures, such as the states of a button. Numbers without a picture are allowed, and
/// draw nothing.
class CImageCatalog {
public:
    explicit CImageCatalog(int count) { SetImagesCount(count); }
    virtual ~CImageCatalog() = default;

    void SetImagesCount(int count);
    void SetImage(int index, const ISharedImage& image, const ISharedBitmap* mask);
    void SetAlphaImage(int index, const ISharedImage& image, const ISharedBitmap* mask);

    /// Returns null if this number has no picture.
    const CImageElement* GetElement(int index) const;
    Core::C2DSize GetImageSize(int index) const;
    /// Returns the width of the widest picture and the height of the highest.
    Core::C2DSize GetLargestImageSize() const;
    bool IsSameImage(int first, int second) const;
    /// Returns whether this number has an opaque picture that is at least as large as the given
    /// size.
    bool Covers(int index, const Core::C2DSize& size) const;

    /// Draws the part of the picture inside the source rectangle, with its top-left corner at the
    /// destination. The source is relative to the picture, the destination to the surface's origin.
    void Draw(int index, IDrawSurface& surface, const Core::C2DRectangle& source,
              const Core::C2DPoint& destination) const;
    /// Returns whether the picture, moved by the offset, reacts to the mouse at this point. If it
    /// has a mask, it reacts only where the brightness of the mask, from 0 to 1, exceeds the
    /// threshold.
    bool HitTest(int index, const Core::C2DPoint& point, float threshold,
                 const Core::C2DPoint& offset) const;

private:
    void SetElement(int index, std::unique_ptr<CImageElement> element);

    std::vector<std::unique_ptr<CImageElement>> elements_;
};

/// A catalog that is empty at first. Its owner sets the number of pictures later.
class CDynamicImageCatalog : public CImageCatalog {
public:
    CDynamicImageCatalog() : CImageCatalog(0) {}
};

}  // namespace Orvel::Graphics
