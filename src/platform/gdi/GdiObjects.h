#pragma once

#include "platform/gdi/Gdi.h"

#include <cstdlib>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

// What lies behind the handles of Gdi.h, for the platform's own drawing.

namespace Platform {

/// Gives a new object to the caller, until that deletes it.
template <class TObject>
TObject* ToHandle(const std::shared_ptr<TObject>& object) {
    if (object) object->HoldSelf();
    return object.get();
}

class CBitmapObject : public CGdiBitmap {
public:
    /// Without any pixels.
    CBitmapObject() = default;

    /// All pixels are 0. Null for a size below 1 or above 2^26 pixels, or without the memory.
    static std::shared_ptr<CBitmapObject> Create(const BITMAPINFO& info);

    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    int GetBitsPerPixel() const { return bitsPerPixel_; }
    int GetRowBytes() const { return rowBytes_; }
    RECT GetBounds() const { return {0, 0, width_, height_}; }

    /// Rows count from the top, and lie in memory from the bottom.
    BYTE* GetRow(int y) { return pixels_.get() + std::size_t(height_ - 1 - y) * rowBytes_; }
    const BYTE* GetRow(int y) const { return const_cast<CBitmapObject*>(this)->GetRow(y); }

    /// What pixels of 1 and 8 bits stand for, as the words of GdiPixels.h.
    const std::vector<DWORD>& GetColors() const { return colors_; }
    /// Whether 8 bits are the level of a grey.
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
    /// None is empty, and no two of them overlap.
    std::vector<RECT> rectangles;
};

/// All that SaveDC keeps.
struct CContextState {
    std::shared_ptr<CBitmapObject> bitmap;
    std::shared_ptr<CPenObject> pen;
    std::shared_ptr<CBrushObject> brush;
    std::shared_ptr<CGdiFont> font;
    COLORREF textColor = RGB(0, 0, 0);
    COLORREF backgroundColor = RGB(255, 255, 255);
    int backgroundMode = OPAQUE;
    int stretchMode = COLORONCOLOR;
    /// The pixel of the bitmap that callers know as (0, 0).
    POINT origin{};
    /// Where the next line starts, as callers know it, and how far its dashes are.
    POINT position{};
    int dashPosition = 0;
    /// In pixels of the bitmap, whose bounds always limit drawing; none is no further limit.
    std::optional<std::vector<RECT>> clip;
};

class CDeviceContext {
public:
    explicit CDeviceContext(CContextState state) : state(std::move(state)) {}

    CContextState state;
    std::vector<CContextState> saved;
    /// Null when the bitmap is no window's, and what of that may be drawn on.
    HWND window = nullptr;
    std::vector<RECT> area;
    CObjectCounter counter;
};

}  // namespace Platform
