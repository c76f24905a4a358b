#pragma once

#include "core/Geometry.h"
#include "graphics/Bitmap.h"
#include "graphics/Image.h"

#include <memory>
#include <vector>

namespace Orvel::Graphics {

class IDrawSurface;

/// A picture, and the mask that tells where it catches the mouse. It shares the bitmaps of both.
class CImageElement {
public:
    /// Without a mask, which may be null, the picture catches the mouse everywhere.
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

/// Blended by its own alpha and by one for the whole.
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

/// Numbered pictures, such as the states of a button. Places may be empty, and a number without a
/// picture does nothing.
class CImageCatalog {
public:
    explicit CImageCatalog(int count) { SetImagesCount(count); }
    virtual ~CImageCatalog() = default;

    void SetImagesCount(int count);
    void SetImage(int index, const ISharedImage& image, const ISharedBitmap* mask);
    void SetAlphaImage(int index, const ISharedImage& image, const ISharedBitmap* mask);

    /// Null when there is none.
    const CImageElement* GetElement(int index) const;
    Core::C2DSize GetImageSize(int index) const;
    /// As wide as the widest picture, and as high as the highest.
    Core::C2DSize GetLargestImageSize() const;
    bool IsSameImage(int first, int second) const;

    /// Shows the part of the picture under the source, which counts from the picture's corner. Its
    /// corner comes to lie at the destination, which counts from the surface's origin.
    void Draw(int index, IDrawSurface& surface, const Core::C2DRectangle& source,
              const Core::C2DPoint& destination) const;
    /// Whether the picture, moved by the offset, catches the mouse at the point: where its mask is
    /// brighter than the threshold, of 1.
    bool HitTest(int index, const Core::C2DPoint& point, float threshold,
                 const Core::C2DPoint& offset) const;

private:
    void SetElement(int index, std::unique_ptr<CImageElement> element);

    std::vector<std::unique_ptr<CImageElement>> elements_;
};

/// Its owner sizes it later.
class CDynamicImageCatalog : public CImageCatalog {
public:
    CDynamicImageCatalog() : CImageCatalog(0) {}
};

}  // namespace Orvel::Graphics
