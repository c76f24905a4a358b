#include "graphics/ImageCatalog.h"

#include "graphics/ImageUtilities.h"

#include <algorithm>
#include <utility>

namespace Orvel::Graphics {

CImageElement::CImageElement(const ISharedImage& image, const ISharedBitmap* mask)
    : image_(image.Clone()), mask_(mask ? mask->Clone() : nullptr) {}

void CNormalImageElement::Draw(IDrawSurface& surface, const Core::C2DRectangle& source,
                               const Core::C2DPoint& destination) const {
    DrawImageRegion(GetImage(), surface, source, destination);
}

void CNormalImageElement::Draw(IDrawSurface& surface, const Core::C2DPoint& destination) const {
    DrawImageAt(GetImage(), surface, destination);
}

void CAlphaImageElement::Draw(IDrawSurface& surface, const Core::C2DRectangle& source,
                              const Core::C2DPoint& destination) const {
    DrawImageRegionAlpha(GetImage(), surface, source, destination, alpha_);
}

void CAlphaImageElement::Draw(IDrawSurface& surface, const Core::C2DPoint& destination) const {
    DrawImageAlphaAt(GetImage(), surface, destination, alpha_);
}

void CImageCatalog::SetImagesCount(int count) { elements_.resize(std::max(count, 0)); }

void CImageCatalog::SetImage(int index, const ISharedImage& image, const ISharedBitmap* mask) {
    SetElement(index, std::make_unique<CNormalImageElement>(image, mask));
}

void CImageCatalog::SetAlphaImage(int index, const ISharedImage& image, const ISharedBitmap* mask) {
    SetElement(index, std::make_unique<CAlphaImageElement>(image, mask));
}

void CImageCatalog::SetElement(int index, std::unique_ptr<CImageElement> element) {
    if (index >= 0 && index < std::ssize(elements_)) elements_[index] = std::move(element);
}

const CImageElement* CImageCatalog::GetElement(int index) const {
    return index >= 0 && index < std::ssize(elements_) ? elements_[index].get() : nullptr;
}

Core::C2DSize CImageCatalog::GetImageSize(int index) const {
    const CImageElement* const element = GetElement(index);
    return element ? element->GetImage().GetSize() : Core::C2DSize();
}

Core::C2DSize CImageCatalog::GetLargestImageSize() const {
    Core::C2DSize largest;
    for (int i = 0; i < static_cast<int>(elements_.size()); ++i) {
        const Core::C2DSize size = GetImageSize(i);
        for (int axis = 0; axis < 2; ++axis) largest[axis] = std::max(largest[axis], size[axis]);
    }
    return largest;
}

bool CImageCatalog::IsSameImage(int first, int second) const {
    const CImageElement* const a = GetElement(first);
    const CImageElement* const b = GetElement(second);
    return a && b && a->GetImage().GetHandle() == b->GetImage().GetHandle();
}

bool CImageCatalog::Covers(int index, const Core::C2DSize& size) const {
    const CImageElement* const element = GetElement(index);
    const Core::C2DSize picture = GetImageSize(index);
    return element && !element->HasAlpha() && picture.GetWidth() >= size.GetWidth() &&
           picture.GetHeight() >= size.GetHeight();
}

void CImageCatalog::Draw(int index, IDrawSurface& surface, const Core::C2DRectangle& source,
                         const Core::C2DPoint& destination) const {
    if (const CImageElement* const element = GetElement(index)) {
        element->Draw(surface, source, destination);
    }
}

bool CImageCatalog::HitTest(int index, const Core::C2DPoint& point, float threshold,
                            const Core::C2DPoint& offset) const {
    const CImageElement* const element = GetElement(index);
    if (!element) return false;

    const Core::C2DPoint inPicture = point - offset;
    const ISharedBitmap* const mask = element->GetMask();
    if (!mask) return inPicture.IsInside({{0, 0}, element->GetImage().GetSize()});
    if (!inPicture.IsInside({{0, 0}, mask->GetSize()})) return false;
    // Computed in floats, so that a level of 51 (of 255) is just above a threshold of 0.2.
    const float brightness =
        static_cast<float>(GetPixelColor(*mask, inPicture).GetLuminance()) * 0.003921569f;
    return brightness > threshold;
}

}  // namespace Orvel::Graphics
