#pragma once

#include "platform/gdi/Gdi.h"

#include <cstdlib>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

// The objects behind the handles of Gdi.h, for use inside `platform/`.

namespace Platform {

/// Returns a handle that keeps the new object alive until the caller deletes it.
template <class TObject>
TObject* ToHandle(const std::shared_ptr<TObject>& object) {
    if (object) object->HoldSelf();
    return object.get();
}

class CBitmapObject : public CGdiBitmap {
public:
    /// Creates a bitmap without pixels.
    CBitmapObject() = default;

    /// Creates a bitmap with all pixels 0. Returns null if a side is below 1, if there are more
    /// than 2^26 pixels, or if there is not enough memory.
    static std::shared_ptr<CBitmapObject> Create(const BITMAPINFO& info);

    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    int GetBitsPerPixel() const { return bitsPerPixel_; }
    int GetRowBytes() const { return rowBytes_; }
    RECT GetBounds() const { return {0, 0, width_, height_}; }

    /// Row 0 is the top row, which is the last one in memory.
    BYTE* GetRow(int y) { return pixels_.get() + std::size_t(height_ - 1 - y) * rowBytes_; }
    const BYTE* GetRow(int y) const { return const_cast<CBitmapObject*>(this)->GetRow(y); }

    /// The colour table for pixels of 1 and 8 bits, in the format of GdiPixels.h.
    const std::vector<DWORD>& GetColors() const { return colors_; }
    /// Whether 8-bit pixels are grey levels.
    bool HasGreyLevels() const { return hasGreyLevels_; }

    bool hidesPixels = false;

private:
    struct CFree {
        void operator()(BYTE* memory) const { std::free(memory); }
    };

    int width_ = 0;
    int height_ = 0;
    int bitsPerPixel_ = 32;
    int rowBytes_ = 0;
    std::vector<DWORD> colors_;
    bool hasGreyLevels_ = false;
    std::unique_ptr<BYTE[], CFree> pixels_;
};

class CPenObject : public CGdiPen {
public:
    explicit CPenObject(const LOGPEN& description) : description(description) {}

    const LOGPEN description;
};

class CBrushObject : public CGdiBrush {
public:
    explicit CBrushObject(std::optional<COLORREF> color) : color(color) {}

    /// The null brush has none.
    const std::optional<COLORREF> color;
};

class CRegionObject : public CGdiRegion {
public:
    /// These are not empty and do not overlap.
    std::vector<RECT> rectangles;
};

/// Everything that SaveDC saves.
struct CContextState {
    std::shared_ptr<CBitmapObject> bitmap;
    std::shared_ptr<CPenObject> pen;
    std::shared_ptr<CBrushObject> brush;
    std::shared_ptr<CGdiFont> font;
    COLORREF textColor = RGB(0, 0, 0);
    COLORREF backgroundColor = RGB(255, 255, 255);
    int backgroundMode = OPAQUE;
    int stretchMode = COLORONCOLOR;
    /// The pixel of the bitmap that has the coordinates (0, 0) for callers.
    POINT origin{};
    /// Where the next line starts, in callers' coordinates, and at which point of the dash pattern.
    POINT position{};
    int dashPosition = 0;
    /// The clip region, in pixels of the bitmap. Without one, only the bitmap's bounds limit
    /// drawing.
    std::optional<std::vector<RECT>> clip;
};

class CDeviceContext {
public:
    explicit CDeviceContext(CContextState state) : state(std::move(state)) {}

    CContextState state;
    std::vector<CContextState> saved;
    /// The window to which the bitmap belongs, or null, and the part of the bitmap that may be
    /// drawn on.
    HWND window = nullptr;
    std::vector<RECT> area;
    CObjectCounter counter;
};

}  // namespace Platform
