#include "core/Numbers.h"
#include "graphics/Bitmap.h"
#include "graphics/Font.h"
#include "graphics/GdiSurface.h"
#include "graphics/Rectangle.h"
#include "graphics/TextFormat.h"
#include "platform/gdi/GdiText.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>

namespace Orvel::Graphics {

using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;

namespace {

int GetLength(const char* text) { return Core::LimitToInt(std::strlen(text)); }

UINT GetPlatformFormat(const CTextFormat& format) {
    const auto choose = [](int alignment, UINT center, UINT end) {
        return alignment == 1 ? center : alignment == 2 ? end : 0;
    };
    return choose(format.vertical, DT_VCENTER, DT_BOTTOM) |
           choose(format.horizontal, DT_CENTER, DT_RIGHT) |
           (format.singleLine ? DT_SINGLELINE : 0) | (format.wordBreak ? DT_WORDBREAK : 0);
}

/// The rotation of the context's text, counter-clockwise.
struct CDirection {
    explicit CDirection(HDC dc) {
        LOGFONTA font{};
        GetObject(GetCurrentObject(dc, OBJ_FONT), &font);
        const auto angle = static_cast<float>(font.lfEscapement * 0.1 * std::numbers::pi / 180);
        isTurned = font.lfEscapement != 0;
        sine = std::sin(angle);
        cosine = std::cos(angle);
    }

    bool isTurned;
    float sine;
    float cosine;
};

/// Returns the size of the text as if it were not rotated.
SIZE GetExtent(HDC dc, const char* text) {
    SIZE size{};
    GetTextExtentPoint32A(dc, text, GetLength(text), &size);
    return size;
}

/// Returns the position at which a rotated text must start so that its bounding box has the same
/// top-left corner as the rectangle.
C2DPoint GetTurnedStart(const CDirection& direction, const SIZE& size,
                        const C2DRectangle& rectangle) {
    // `left` and `above` are how far the text extends beyond its start.
    const auto width = static_cast<float>(size.cx);
    const auto height = static_cast<float>(size.cy);
    const float left =
        std::max(-width * direction.cosine, 0.0F) + std::max(-height * direction.sine, 0.0F);
    const float above =
        std::max(width * direction.sine, 0.0F) + std::max(-height * direction.cosine, 0.0F);
    return rectangle.GetPosition() + C2DPoint(Core::ToInt(left + 0.5F), Core::ToInt(above + 0.5F));
}

}  // namespace

void CDrawSurface::DrawTextAt(const char* text, const C2DPoint& position) {
    if (text) TextOutA(dc_, position.GetX(), position.GetY(), text, GetLength(text));
}

void CDrawSurface::DrawTextInRectangle(const char* text, const C2DRectangle& rectangle,
                                       const CTextFormat& format) {
    if (!text) return;
    if (const CDirection direction(dc_); direction.isTurned) {
        return DrawTurnedText(text, GetTurnedStart(direction, GetExtent(dc_, text), rectangle),
                              rectangle);
    }
    RECT rect = ToRect(rectangle);
    DrawTextA(dc_, text, GetLength(text), &rect, GetPlatformFormat(format));
}

void CDrawSurface::DrawTurnedText(const char* text, const C2DPoint& start,
                                  const C2DRectangle& rectangle) {
    const IBitmap* const bitmap = GetBitmap();
    const bool isCut = bitmap && bitmap->GetBitsPerPixel() == 32;
    const int level = SaveDC(dc_);
    if (isCut) IntersectClip(rectangle);
    DrawTextAt(text, start);
    RestoreDC(dc_, level);
}

void CDrawSurface::SetFont(const IFont& font) { SelectObject(dc_, font.GetHandle()); }

void CDrawSurface::SetTransparentBackground(bool transparent) {
    SetBkMode(dc_, transparent ? TRANSPARENT : OPAQUE);
}

C2DSize CDrawSurface::GetTextSize(const char* text) {
    if (!text) return {};
    const SIZE size = GetExtent(dc_, text);
    const CDirection direction(dc_);
    if (!direction.isTurned) return {size.cx, size.cy};

    const float sine = std::abs(direction.sine);
    const float cosine = std::abs(direction.cosine);
    const auto width = static_cast<float>(size.cx);
    const auto height = static_cast<float>(size.cy);
    return {Core::ToInt(height * sine + width * cosine + 0.5F),
            Core::ToInt(height * cosine + width * sine + 0.5F)};
}

C2DSize CDrawSurface::GetTextRectangle(const char* text, const CTextFormat& format, int width) {
    if (!text || format.singleLine || CDirection(dc_).isTurned) return GetTextSize(text);
    RECT rect{0, 0, width, 0};
    DrawTextA(dc_, text, GetLength(text), &rect, GetPlatformFormat(format) | DT_CALCRECT);
    return {rect.right, rect.bottom};
}

}  // namespace Orvel::Graphics
