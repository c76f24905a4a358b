/*
 * Draws lines, fills and pictures on a device context. Lines and points go to the `CPen` member,
 * which works on the same context, while images, bitmaps and offscreen buffers end in `Copy`,
 * `Blend` or `Stretch`. These three select the source bitmap into a temporary `CSourceContext` and
 * transfer the pixels from there. Origin, clip and text colours are kept in the context itself, so
 * `SaveState` and `RestoreState` cover them with one call each and must be used in pairs.
 */
#include "graphics/GdiSurface.h"

#include "graphics/Bitmap.h"
#include "graphics/FloatPoint.h"
#include "graphics/Image.h"
#include "graphics/Offscreen.h"
#include "graphics/Rectangle.h"

#include <algorithm>
#include <utility>

namespace Orvel::Graphics {

using Core::C2DPoint;
using Core::C2DRectangle;
using Core::C2DSize;

namespace {

/// A context to copy a bitmap from.
class CSourceContext {
public:
    // GDI allows a bitmap in only one context at a time, so the bitmap must not be selected
    // elsewhere while this object exists.
    CSourceContext(HDC compatibleWith, HBITMAP bitmap)
        : dc_(CreateCompatibleDC(compatibleWith)), previous_(SelectObject(dc_, bitmap)) {}
    ~CSourceContext() {
        // Takes the bitmap out before the context is deleted, so that it can be selected elsewhere
        // or deleted afterwards.
        SelectObject(dc_, previous_);
        DeleteDC(dc_);
    }
    CSourceContext(const CSourceContext&) = delete;
    CSourceContext& operator=(const CSourceContext&) = delete;

    HDC GetDC() const { return dc_; }

private:
    // Must be declared before `previous_`: members are initialised in this order, and
    // `SelectObject` needs the finished context.
    const HDC dc_;
    const HGDIOBJ previous_;
};

}  // namespace

CDrawSurface::~CDrawSurface() {
    // A window's context is only lent and goes back to the window, while a memory context must be
    // deleted. The pen and brush members are destroyed after this body, when the surface has
    // already given up the context.
    if (window_) {
        ReleaseDC(window_, dc_);
    } else {
        DeleteDC(dc_);
    }
}

HDC CDrawSurface::DetachDC() {
    // `CPen` has its own copy of the context handle. Without this reset, lines would still reach
    // the detached context.
    pen_ = CPen(nullptr);
    brush_ = {};
    return std::exchange(dc_, nullptr);
}

void CDrawSurface::SetColor(const CColor& color) {
    pen_.SetColor(color);
    // Text does not use the pen, so its colour is set separately to keep lines and text alike.
    SetTextColor(dc_, ToColorRef(color));
}

void CDrawSurface::SetPenStyle(int style) { pen_.SetStyle(style); }

void CDrawSurface::DrawLineAntialiased(const C2DFloatPoint& from, const C2DFloatPoint& to) {
    const C2DFloatPoint points[]{from, to};
    DrawPolylineAntialiased(points, 2);
}

// The end point is not drawn: a line from (0, 0) to (5, 0) sets the pixels 0 to 4. Lines that
// continue at the end point therefore draw it only once.
void CDrawSurface::DrawLine(const C2DPoint& from, const C2DPoint& to) {
    const C2DPoint points[]{from, to};
    DrawPolyline(points, 2);
}

void CDrawSurface::DrawPolylineAntialiased(const C2DFloatPoint* points, int count) {
    pen_.DrawPolylineAntialiased(points, count);
}

void CDrawSurface::DrawPolyline(const C2DPoint* points, int count) {
    pen_.DrawPolyline(points, count);
}

void CDrawSurface::DrawPointAntialiased(const C2DFloatPoint& point) {
    DrawPointsAntialiased(&point, 1);
}

void CDrawSurface::DrawPoint(const C2DPoint& point) { DrawPoints(&point, 1); }

void CDrawSurface::DrawPointsAntialiased(const C2DFloatPoint* points, int count) {
    pen_.DrawPointsAntialiased(points, count);
}

void CDrawSurface::DrawPoints(const C2DPoint* points, int count) { pen_.DrawPoints(points, count); }

void CDrawSurface::DrawRectangle(const C2DRectangle& rectangle) { pen_.DrawRectangle(rectangle); }

void CDrawSurface::SetBackgroundColor(const CColor& color) {
    const LOGBRUSH description{ToColorRef(color)};
    // The brush is passed to `FillRect` and never selected into the context, so the old one can be
    // replaced without selecting anything else first.
    brush_ = TGdiHandle<Platform::CGdiBrush>(CreateBrushIndirect(&description));
    // Text with an opaque background and the gaps of dashed lines take their colour from the
    // context, not from the brush.
    SetBkColor(dc_, description.lbColor);
}

// Uses the brush of the last `SetBackgroundColor`; before the first such call, the brush is null.
void CDrawSurface::FillRectangle(const C2DRectangle& rectangle) {
    const RECT rect = ToRect(rectangle);
    FillRect(dc_, &rect, brush_.Get());
}

void CDrawSurface::DrawImage(const IImage& image, const C2DPoint& source,
                             const C2DPoint& destination, const C2DSize& size) {
    Copy(image.GetHandle(), source, destination, size);
}

void CDrawSurface::DrawImageAlpha(const IImage& image, const C2DPoint& source,
                                  const C2DPoint& destination, const C2DSize& size,
                                  unsigned char alpha) {
    Blend(image.GetHandle(), source, destination, size, alpha);
}

void CDrawSurface::DrawImageStretched(const IImage& image, const C2DRectangle& source,
                                      const C2DRectangle& destination) {
    Stretch(image.GetHandle(), source, destination);
}

void CDrawSurface::DrawBitmap(const IBitmap& bitmap, const C2DPoint& source,
                              const C2DPoint& destination, const C2DSize& size) {
    Copy(bitmap.GetHandle(), source, destination, size);
}

void CDrawSurface::DrawBitmapAlpha(const IBitmap& bitmap, const C2DPoint& source,
                                   const C2DPoint& destination, const C2DSize& size,
                                   unsigned char alpha) {
    Blend(bitmap.GetHandle(), source, destination, size, alpha);
}

void CDrawSurface::DrawBitmapStretched(const IBitmap& bitmap, const C2DRectangle& source,
                                       const C2DRectangle& destination) {
    Stretch(bitmap.GetHandle(), source, destination);
}

void CDrawSurface::DrawOffscreen(IOffscreen& offscreen, const C2DPoint& destination) {
    // The empty source point is the top left corner, so the whole buffer is copied.
    Copy(offscreen.GetHandle(), {}, destination, offscreen.GetSize());
}

void CDrawSurface::DrawOffscreenAlpha(IOffscreen& offscreen, const C2DPoint& destination,
                                      unsigned char alpha) {
    Blend(offscreen.GetHandle(), {}, destination, offscreen.GetSize(), alpha);
}

void CDrawSurface::DrawOffscreenStretched(IOffscreen& offscreen, const C2DRectangle& destination) {
    Stretch(offscreen.GetHandle(), {C2DPoint(), offscreen.GetSize()}, destination);
}

// The source already has a context with its pixels, so no temporary one is needed. `sourcePoint`
// is relative to the origin of that context.
void CDrawSurface::CopySurface(IDrawSurface& source, const C2DPoint& sourcePoint,
                               const C2DPoint& destination, const C2DSize& size) {
    BitBlt(dc_, destination.GetX(), destination.GetY(), size.GetWidth(), size.GetHeight(),
           source.GetDC(), sourcePoint.GetX(), sourcePoint.GetY());
}

void CDrawSurface::Copy(HBITMAP bitmap, const C2DPoint& source, const C2DPoint& destination,
                        const C2DSize& size) {
    const CSourceContext context(dc_, bitmap);
    BitBlt(dc_, destination.GetX(), destination.GetY(), size.GetWidth(), size.GetHeight(),
           context.GetDC(), source.GetX(), source.GetY());
}

void CDrawSurface::Blend(HBITMAP bitmap, const C2DPoint& source, const C2DPoint& destination,
                         const C2DSize& size, unsigned char alpha) {
    // With 32 bits, the alpha of each pixel counts as well as `alpha`, and GDI expects colours
    // that are already multiplied by it. With other depths, only `alpha` counts: 255 copies the
    // pixels, and 128 mixes them about half and half with the target.
    const BYTE format = DescribeBitmap(bitmap).bmBitsPixel == 32 ? AC_SRC_ALPHA : 0;
    const CSourceContext context(dc_, bitmap);
    AlphaBlend(dc_, destination.GetX(), destination.GetY(), size.GetWidth(), size.GetHeight(),
               context.GetDC(), source.GetX(), source.GetY(), size.GetWidth(), size.GetHeight(),
               {alpha, format});
}

void CDrawSurface::Stretch(HBITMAP bitmap, const C2DRectangle& source,
                           const C2DRectangle& destination) {
    const CSourceContext context(dc_, bitmap);
    // HALFTONE averages source pixels when shrinking, where the default mode would drop or combine
    // whole lines. The old mode is set again below because it belongs to the context and would
    // affect later callers.
    const int previousMode = SetStretchBltMode(dc_, HALFTONE);
    StretchBlt(dc_, destination.GetX(), destination.GetY(), destination.GetWidth(),
               destination.GetHeight(), context.GetDC(), source.GetX(), source.GetY(),
               source.GetWidth(), source.GetHeight());
    SetStretchBltMode(dc_, previousMode);
}

// Offsets add up: after (10, 5) and (3, 0), an origin that began at (0, 0) is (13, 5), and drawing
// at (0, 0) lands there.
void CDrawSurface::OffsetOrigin(const C2DPoint& delta) {
    OffsetViewportOrgEx(dc_, delta.GetX(), delta.GetY());
}

C2DPoint CDrawSurface::GetOrigin() const {
    POINT origin{};
    GetViewportOrgEx(dc_, &origin);
    return {origin.x, origin.y};
}

// The result is relative to the current origin. If the origin moves right by 10, a clip that
// started at 0 starts at -10.
C2DRectangle CDrawSurface::GetClipRectangle() const {
    RECT clip{};
    GetClipBox(dc_, &clip);
    return FromRect(clip);
}

// The clip can only shrink here. To widen it again, call `SaveState` before and `RestoreState`
// after.
void CDrawSurface::IntersectClip(const C2DRectangle& rectangle) {
    const auto [left, top, right, bottom] = ToRect(rectangle);
    IntersectClipRect(dc_, left, top, right, bottom);
}

void CDrawSurface::SaveState() {
    pen_.SavePen();
    savedLevel_ = SaveDC(dc_);
}

void CDrawSurface::RestoreState() {
    // The context must go back to its earlier pen before `RestorePen` lets go of the current one.
    RestoreDC(dc_, savedLevel_);
    pen_.RestorePen();
    // Saved levels are numbered from 1. After two saves the level is 2; the first restore returns
    // to state 2 and leaves 1 for the next. `RestoreDC` takes negative numbers as relative to the
    // current state, so the level must not drop below 0.
    savedLevel_ = std::max(savedLevel_ - 1, 0);
}

}  // namespace Orvel::Graphics
