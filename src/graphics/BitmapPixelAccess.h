#pragma once

#include "graphics/Bitmap.h"
#include "graphics/Color.h"
#include "graphics/DrawSurface.h"
#include "graphics/PixelAccess.h"

#include <memory>
#include <utility>

namespace Orvel::Graphics {

/// Accesses the pixels of a bitmap in one of the formats of DIBPixels.h. `offset` is added to each
/// point.
template <class TIterator>
class TDIBPixelAccess : public virtual IRGBPixelAccess {
public:
    explicit TDIBPixelAccess(HBITMAP bitmap, const Core::C2DPoint& offset = {})
        : pixels_(bitmap), offset_(offset) {}

    CColor& GetPixel(CColor& color, const Core::C2DPoint& point) const override {
        const DWORD pixel =
            pixels_.Read(point.GetX() + offset_.GetX(), point.GetY() + offset_.GetY());
        return color = TIterator::Unpack(pixel);
    }
    void SetPixel(const Core::C2DPoint& point, const CColor& color) override {
        pixels_.Write(point.GetX() + offset_.GetX(), point.GetY() + offset_.GetY(),
                      TIterator::Pack(color));
    }

private:
    const TIterator pixels_;
    const Core::C2DPoint offset_;
};

/// Accesses the pixels of the bitmap that is selected into a device context.
class CPixelAccess : public virtual IRGBPixelAccess {
public:
    explicit CPixelAccess(HDC dc) : dc_(dc) {}

    CColor& GetPixel(CColor& color, const Core::C2DPoint& point) const override {
        return color = FromColorRef(::GetPixel(dc_, point.GetX(), point.GetY()));
    }
    void SetPixel(const Core::C2DPoint& point, const CColor& color) override {
        ::SetPixel(dc_, point.GetX(), point.GetY(), ToColorRef(color));
    }

private:
    const HDC dc_;
};

/// Accesses the pixels of a bitmap of any depth.
class CSysBitmapPixelAccess : public CPixelAccess {
public:
    explicit CSysBitmapPixelAccess(const IBitmap& bitmap)
        : CSysBitmapPixelAccess(bitmap.CreateSurface(nullptr)) {}

private:
    explicit CSysBitmapPixelAccess(std::unique_ptr<IDrawSurface> surface)
        : CPixelAccess(surface->GetDC()), surface_(std::move(surface)) {}

    const std::unique_ptr<IDrawSurface> surface_;
};

}  // namespace Orvel::Graphics
