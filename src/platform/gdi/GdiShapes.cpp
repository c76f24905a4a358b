#include "platform/gdi/GdiPixels.h"

#include <array>
#include <cmath>
#include <cstdlib>
#include <numeric>
#include <span>

using namespace Platform;

namespace {

constexpr RECT kPixel{0, 0, 1, 1};

/// The lengths of the dashes and of the gaps after them; empty for a solid line.
std::span<const int> GetDashes(UINT style) {
    static constexpr std::array kDots{2, 2};
    static constexpr std::array kDashes{6, 3, 2, 3, 2, 3};
    switch (style) {
        case PS_DASH:
            return std::span(kDashes).first(2);
        case PS_DOT:
            return kDots;
        case PS_DASHDOT:
            return std::span(kDashes).first(4);
        case PS_DASHDOTDOT:
            return kDashes;
        default:
            return {};
    }
}

/// Computes which pixels of a line are in a gap between dashes.
class CDashes {
public:
    explicit CDashes(UINT style)
        : lengths_(GetDashes(style)), period_(std::reduce(lengths_.begin(), lengths_.end())) {}

    bool IsGap(LONGLONG position) const {
        if (period_ == 0) return false;
        int rest = static_cast<int>(position % period_);
        std::size_t index = 0;
        while (rest >= lengths_[index]) rest -= lengths_[index++];
        return index % 2 == 1;
    }

    int Advance(int position, LONGLONG distance) const {
        return period_ == 0 ? 0 : static_cast<int>((position + distance) % period_);
    }

private:
    std::span<const int> lengths_;
    int period_;
};

/// Draws a line without its end point, and updates `dashPosition`.
void DrawLine(const CContextState& state, const POINT& from, const POINT& to, int& dashPosition) {
    const LONGLONG width = LONGLONG{to.x} - from.x;
    const LONGLONG height = LONGLONG{to.y} - from.y;
    const LONGLONG length = std::max(std::abs(width), std::abs(height));
    const LONGLONG x = LONGLONG{from.x} + state.origin.x;
    const LONGLONG y = LONGLONG{from.y} + state.origin.y;

    // Skip invisible pixels: a line may be billions of pixels long.
    LONGLONG first = 0;
    LONGLONG end = length;
    const auto limit = [&](LONGLONG start, LONGLONG distance, LONGLONG low, LONGLONG high) {
        if (std::abs(distance) != length) return;
        first = std::max(first, distance > 0 ? low - start : start - high + 1);
        end = std::min(end, distance > 0 ? high - start : start - low + 1);
    };
    const RECT box = GetVisibleBox(state);
    limit(x, width, box.left, box.right);
    limit(y, height, box.top, box.bottom);

    const CDashes dashes(state.pen->description.lopnStyle);
    const DWORD line = ToWord(state.pen->description.lopnColor);
    const DWORD gap = ToWord(state.backgroundColor);
    for (LONGLONG i = first; i < end; ++i) {
        const bool isGap = dashes.IsGap(dashPosition + i);
        if (isGap && state.backgroundMode != OPAQUE) continue;
        const auto along = [i, length](LONGLONG distance) {
            return static_cast<LONGLONG>(std::floor(double(i) * distance / length + 0.5));
        };
        ForEachRun(state, Offset(kPixel, x + along(width), y + along(height)),
                   [&](int left, int top, int count) {
                       WritePixels(*state.bitmap, left, top, count, isGap ? &gap : &line);
                   });
    }
    dashPosition = dashes.Advance(dashPosition, length);
}

}  // namespace

COLORREF GetPixel(HDC dc, int x, int y) {
    COLORREF color = CLR_INVALID;
    if (!dc) return color;
    const CContextState& state = dc->state;
    ForEachRun(state, ToPixels(state, Offset(kPixel, x, y)), [&](int left, int top, int count) {
        DWORD word;
        ReadPixels(*state.bitmap, left, top, count, &word);
        color = ToColor(word);
    });
    return color;
}

BOOL SetPixel(HDC dc, int x, int y, COLORREF color) {
    if (!dc) return FALSE;
    FillColor(dc->state, Offset(kPixel, x, y), color);
    return TRUE;
}

BOOL MoveToEx(HDC dc, int x, int y) {
    if (!dc) return FALSE;
    dc->state.position = {x, y};
    dc->state.dashPosition = 0;
    return TRUE;
}

BOOL LineTo(HDC dc, int x, int y) {
    if (!dc) return FALSE;
    CContextState& state = dc->state;
    DrawLine(state, state.position, {x, y}, state.dashPosition);
    state.position = {x, y};
    return TRUE;
}

BOOL Polyline(HDC dc, const POINT* points, int count) {
    if (!dc) return FALSE;
    int dashPosition = 0;
    for (int i = 1; i < count; ++i) DrawLine(dc->state, points[i - 1], points[i], dashPosition);
    return TRUE;
}

BOOL Rectangle(HDC dc, int left, int top, int right, int bottom) {
    const RECT rectangle{left, top, right, bottom};
    if (!dc) return FALSE;
    if (IsEmpty(rectangle)) return TRUE;
    if (const auto& color = dc->state.brush->color) FillColor(dc->state, rectangle, *color);

    const LONG lastX = right - 1;
    const LONG lastY = bottom - 1;
    // A single pixel has no sides to draw.
    if (left == lastX && top == lastY) {
        return SetPixel(dc, left, top, dc->state.pen->description.lopnColor);
    }
    const POINT corners[]{{left, top}, {lastX, top}, {lastX, lastY}, {left, lastY}, {left, top}};
    return Polyline(dc, corners, 5);
}

BOOL FillRect(HDC dc, const RECT* rectangle, HBRUSH brush) {
    if (!dc || !brush) return FALSE;
    if (const auto& color = static_cast<CBrushObject*>(brush)->color) {
        FillColor(dc->state, *rectangle, *color);
    }
    return TRUE;
}
