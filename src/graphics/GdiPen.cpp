/*
 * Draws lines, points and outlines with the pen that is selected in a device context. The context
 * is the source of truth: colour and style are read back from it, and a change of either creates a
 * new pen that keeps the other. The handles in `pen_` and `savedPens_` only keep those pens alive
 * while the context or one of its saved states refers to them. Antialiased drawing goes through
 * the rasterizer, which gets the pen's colour but not its style.
 */
#include "graphics/GdiPen.h"

#include "graphics/DIBPixels.h"
#include "graphics/Rasterizer.h"
#include "graphics/Rectangle.h"

#include <algorithm>

namespace Orvel::Graphics {

namespace {

/// Returns a solid black pen if the context has none.
LOGPEN GetCurrentPen(HDC dc) {
    LOGPEN pen{PS_SOLID, RGB(0, 0, 0)};
    GetObject(GetCurrentObject(dc, OBJ_PEN), &pen);
    return pen;
}

// A negative style turns into a huge unsigned number, so -1 becomes solid just like 5 (PS_NULL) or
// anything else above 4.
int ToStyle(UINT style) { return static_cast<int>(style > PS_DASHDOTDOT ? PS_SOLID : style); }

/// Accesses the pixels of a device context. Coordinates are relative to the context's origin.
struct CGdiPixels {
    DWORD Read(int x, int y) const { return GetPixel(dc, x, y); }
    void Write(int x, int y, DWORD pixel) const { SetPixel(dc, x, y, pixel); }
    static DWORD Blend(DWORD pixel, DWORD color, DWORD weight) {
        return BlendBytes(pixel, color, weight);
    }

    HDC dc;
};

CPlotContext<CGdiPixels> GetPlotContext(HDC dc) {
    RECT clip{};
    GetClipBox(dc, &clip);
    // The right and bottom edges of a clip box lie just outside it, so a box from 0 to 100 gives
    // 99 as the last column.
    return {{dc},
            GetCurrentPen(dc).lopnColor,
            {clip.left, std::max(clip.right - 1, 0), clip.top, std::max(clip.bottom - 1, 0)}};
}

}  // namespace

CColor CPen::GetCurrentColor() const { return FromColorRef(GetCurrentPen(dc_).lopnColor); }

int CPen::GetCurrentStyle() const { return ToStyle(GetCurrentPen(dc_).lopnStyle); }

void CPen::SetColor(const CColor& color) {
    // Compares with the pen in the context and not with a stored colour, so this stays right after
    // the context has gone back to an earlier pen.
    if (color != GetCurrentColor()) UpdatePen(GetCurrentStyle(), color);
}

void CPen::SetStyle(int style) {
    if (ToStyle(style) != GetCurrentStyle()) UpdatePen(ToStyle(style), GetCurrentColor());
}

void CPen::UpdatePen(int style, const CColor& color) {
    const LOGPEN description{static_cast<UINT>(style), ToColorRef(color)};
    const CPenHandle pen(CreatePenIndirect(&description));
    // Select the new pen first: the assignment below may delete the old one, which the context
    // must no longer use by then.
    SelectObject(dc_, pen.Get());
    pen_ = pen;
}

// Call this after the context's own state has been restored, since replacing `pen_` may delete the
// pen that was selected until then.
void CPen::RestorePen() {
    if (savedPens_.empty()) {
        pen_ = CPenHandle();
    } else {
        pen_ = savedPens_.back();
        savedPens_.pop_back();
    }
}

void CPen::DrawPolylineAntialiased(const C2DFloatPoint* points, int count) {
    RasterizeAntialiasedPolyline(GetPlotContext(dc_), {}, points, count);
}

void CPen::DrawPolyline(const Core::C2DPoint* points, int count) {
    if (count > 0) MoveToEx(dc_, points[0].GetX(), points[0].GetY());
    // Each line starts at the pixel that the previous one left out, so only the end of the last
    // line stays undrawn. A single point draws nothing.
    for (int i = 1; i < count; ++i) LineTo(dc_, points[i].GetX(), points[i].GetY());
}

void CPen::DrawPointsAntialiased(const C2DFloatPoint* points, int count) {
    BlendAntialiasedPoints(GetPlotContext(dc_), {}, points, count);
}

void CPen::DrawPoints(const Core::C2DPoint* points, int count) {
    const COLORREF color = GetCurrentPen(dc_).lopnColor;
    for (int i = 0; i < count; ++i) SetPixel(dc_, points[i].GetX(), points[i].GetY(), color);
}

void CPen::DrawRectangle(const Core::C2DRectangle& rectangle) {
    // `Rectangle` also fills the inside with the selected brush; the null brush leaves only the
    // outline.
    const HGDIOBJ brush = SelectObject(dc_, GetStockObject(NULL_BRUSH));
    const auto [left, top, right, bottom] = ToRect(rectangle);
    Rectangle(dc_, left, top, right, bottom);
    SelectObject(dc_, brush);
}

}  // namespace Orvel::Graphics
