#pragma once

#include "graphics/GdiHandle.h"
#include "graphics/MemorySurface.h"
#include "graphics/Offscreen.h"

namespace Orvel::Graphics {

/// An offscreen buffer in a bitmap of the platform.
class COffscreen : public virtual IOffscreen {
public:
    /// Replaces the current bitmap by another one, which may be null, and takes ownership of it.
    void SetHandle(HBITMAP bitmap) { handle_ = CBitmapHandle(bitmap); }

    HBITMAP GetHandle() const override { return handle_.Get(); }
    Core::C2DSize GetSize() const override { return GetBitmapSize(GetHandle()); }
    std::unique_ptr<IDrawSurface> CreateSurface(IDrawSurface* compatibleWith) const override;

private:
    CBitmapHandle handle_;
};

/// An offscreen buffer that creates its own bitmap, or none if the size is empty.
class CDDBOffscreen : public COffscreen {
public:
    /// The bitmap is compatible with the surface or, if that is null, with the screen.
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
