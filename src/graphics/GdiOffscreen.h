#pragma once

#include "graphics/GdiHandle.h"
#include "graphics/MemorySurface.h"
#include "graphics/Offscreen.h"

namespace Orvel::Graphics {

/// An offscreen on a bitmap of the platform.
class COffscreen : public virtual IOffscreen {
public:
    /// Lets the bitmap go and takes this one, which may be null.
    void SetHandle(HBITMAP bitmap) { handle_ = CBitmapHandle(bitmap); }

    HBITMAP GetHandle() const override { return handle_.Get(); }
    Core::C2DSize GetSize() const override { return GetBitmapSize(GetHandle()); }
    std::unique_ptr<IDrawSurface> CreateSurface(IDrawSurface* compatibleWith) const override;

private:
    CBitmapHandle handle_;
};

/// An offscreen with a bitmap of its own, or none when it is empty.
class CDDBOffscreen : public COffscreen {
public:
    /// In the format of the surface, or of the screen.
    explicit CDDBOffscreen(const Core::C2DSize& size, IDrawSurface* compatibleWith = nullptr);
};

class COffscreenSurface : public CMemorySurface {
public:
    COffscreenSurface(HBITMAP bitmap, HDC compatibleWith)
        : CMemorySurface(CreateCompatibleDC(compatibleWith)) {
        SetPreviousBitmap(SelectObject(GetDC(), bitmap));
    }
};

}  // namespace Orvel::Graphics
