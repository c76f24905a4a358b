#pragma once

#include "platform/Gdi.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

// What lies behind the handles of Gdi.h, for the platform's own drawing.

namespace Platform {

/// Gives a new object to the caller, as long as that does not delete it.
template <class TObject>
TObject* ToHandle(const std::shared_ptr<TObject>& object) {
    if (object) object->HoldSelf();
    return object.get();
}

class CBitmap : public CGdiBitmap {
public:
    /// All pixels are 0. Null for a size below 1 or above 2^26 pixels, or without the memory.
    static std::shared_ptr<CBitmap> Create(int width, int height, int bitsPerPixel);

    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    int GetBitsPerPixel() const { return bitsPerPixel_; }
    int GetRowBytes() const { return rowBytes_; }
    RECT GetBounds() const { return {0, 0, width_, height_}; }

    /// Rows count from the top, and lie in memory from the bottom.
    BYTE* GetRow(int y) { return pixels_.get() + std::size_t(height_ - 1 - y) * rowBytes_; }
    const BYTE* GetRow(int y) const { return const_cast<CBitmap*>(this)->GetRow(y); }

    /// The colours that pixels of 1 and 8 bits stand for.
    std::vector<RGBQUAD> colors;
    bool hidesPixels = false;

private:
    struct CFree {
        void operator()(BYTE* memory) const { std::free(memory); }
    };

    int width_ = 0;
    int height_ = 0;
    int bitsPerPixel_ = 0;
    int rowBytes_ = 0;
    std::unique_ptr<BYTE[], CFree> pixels_;
};

class CPen : public CGdiPen {
public:
    explicit CPen(const LOGPEN& description) : description(description) {}

    const LOGPEN description;
};

class CBrush : public CGdiBrush {
public:
    explicit CBrush(std::optional<COLORREF> color) : color(color) {}

    /// The null brush has none.
    const std::optional<COLORREF> color;
};

class CRegion : public CGdiRegion {
public:
    explicit CRegion(std::vector<RECT> rectangles) : rectangles(std::move(rectangles)) {}

    /// None is empty and no two of them overlap.
    std::vector<RECT> rectangles;
};

/// All that SaveDC keeps.
struct CContextState {
    std::shared_ptr<CBitmap> bitmap;
    std::shared_ptr<CPen> pen;
    std::shared_ptr<CBrush> brush;
    std::shared_ptr<CGdiFont> font;
    COLORREF textColor = RGB(0, 0, 0);
    COLORREF backgroundColor = RGB(255, 255, 255);
    int backgroundMode = OPAQUE;
    int stretchMode = COLORONCOLOR;
    /// The pixel of the bitmap that callers know as (0, 0).
    POINT origin{};
    /// Where the next line starts, for the caller.
    POINT position{};
    /// In pixels of the bitmap, which limits drawing as well; none is no other limit.
    std::optional<std::vector<RECT>> clip;
};

class CDeviceContext {
public:
    CContextState state;
    std::vector<CContextState> saved;
};

constexpr int LimitToInt(LONGLONG value) {
    return static_cast<int>(std::clamp<LONGLONG>(value, INT32_MIN, INT32_MAX));
}

constexpr RECT Offset(const RECT& rectangle, LONGLONG x, LONGLONG y) {
    return {LimitToInt(rectangle.left + x), LimitToInt(rectangle.top + y),
            LimitToInt(rectangle.right + x), LimitToInt(rectangle.bottom + y)};
}

constexpr RECT Intersect(const RECT& a, const RECT& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
            std::min(a.bottom, b.bottom)};
}

constexpr bool IsEmpty(const RECT& rectangle) {
    return rectangle.left >= rectangle.right || rectangle.top >= rectangle.bottom;
}

/// Calls `draw` with each part of the caller's rectangle that can be drawn on, in pixels of the
/// bitmap. The parts do not overlap.
template <class TDraw>
void ForEachVisiblePart(const CContextState& state, const RECT& rectangle, TDraw draw) {
    const RECT limit =
        Intersect(Offset(rectangle, state.origin.x, state.origin.y), state.bitmap->GetBounds());
    if (IsEmpty(limit)) return;
    if (!state.clip) return draw(limit);
    for (const RECT& clip : *state.clip) {
        const RECT part = Intersect(limit, clip);
        if (!IsEmpty(part)) draw(part);
    }
}

/// Fills the caller's rectangle; on 32 bits it becomes opaque.
void FillColor(const CContextState& state, const RECT& rectangle, COLORREF color);

/// How much of each pixel is covered, 0 to 255; the rows come from the top.
struct CCoverage {
    const BYTE* values;
    int width;
    int height;
    /// From one row to the next.
    int rowBytes;
};

/// Blends a colour into the bitmap where it is covered, with the caller's (x, y) at the top left.
/// On 32 bits the alpha rises with the coverage.
void BlendCoverage(const CContextState& state, int x, int y, const CCoverage& coverage,
                   COLORREF color);

}  // namespace Platform
