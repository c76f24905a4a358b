#pragma once

#include "core/Geometry.h"
#include "platform/gdi/Gdi.h"

namespace Orvel::Graphics {

class C2DFloatPoint;
class CColor;
struct CTextFormat;
class IBitmap;
class IFont;
class IImage;
class IOffscreen;

/// The interface through which everything is drawn. Coordinates are relative to the surface's
/// origin; an alpha of 0 is transparent, 255 opaque.
class IDrawSurface {
public:
    virtual ~IDrawSurface() = default;

    virtual HDC GetDC() const = 0;

    /// The colour of lines, points, frames and text.
    virtual void SetColor(const CColor& color) = 0;
    /// 0 solid, 1 dash, 2 dot, 3 dash-dot, 4 dash-dot-dot.
    virtual void SetPenStyle(int style) = 0;
    virtual void DrawLineAntialiased(const C2DFloatPoint& from, const C2DFloatPoint& to) = 0;
    virtual void DrawLine(const Core::C2DPoint& from, const Core::C2DPoint& to) = 0;
    virtual void DrawPolylineAntialiased(const C2DFloatPoint* points, int count) = 0;
    virtual void DrawPolyline(const Core::C2DPoint* points, int count) = 0;
    virtual void DrawPointAntialiased(const C2DFloatPoint& point) = 0;
    virtual void DrawPoint(const Core::C2DPoint& point) = 0;
    virtual void DrawPointsAntialiased(const C2DFloatPoint* points, int count) = 0;
    virtual void DrawPoints(const Core::C2DPoint* points, int count) = 0;
    /// Draws only the outline.
    virtual void DrawRectangle(const Core::C2DRectangle& rectangle) = 0;

    /// Sets the colour of filled areas and of the background of text. Before the first call,
    /// `FillRectangle` draws nothing.
    virtual void SetBackgroundColor(const CColor& color) = 0;
    virtual void FillRectangle(const Core::C2DRectangle& rectangle) = 0;

    virtual void DrawImage(const IImage& image, const Core::C2DPoint& source,
                           const Core::C2DPoint& destination, const Core::C2DSize& size) = 0;
    virtual void DrawImageAlpha(const IImage& image, const Core::C2DPoint& source,
                                const Core::C2DPoint& destination, const Core::C2DSize& size,
                                unsigned char alpha) = 0;
    virtual void DrawImageStretched(const IImage& image, const Core::C2DRectangle& source,
                                    const Core::C2DRectangle& destination) = 0;
    virtual void DrawBitmap(const IBitmap& bitmap, const Core::C2DPoint& source,
                            const Core::C2DPoint& destination, const Core::C2DSize& size) = 0;
    virtual void DrawBitmapAlpha(const IBitmap& bitmap, const Core::C2DPoint& source,
                                 const Core::C2DPoint& destination, const Core::C2DSize& size,
                                 unsigned char alpha) = 0;
    virtual void DrawBitmapStretched(const IBitmap& bitmap, const Core::C2DRectangle& source,
                                     const Core::C2DRectangle& destination) = 0;
    virtual void DrawOffscreen(IOffscreen& offscreen, const Core::C2DPoint& destination) = 0;
    virtual void DrawOffscreenAlpha(IOffscreen& offscreen, const Core::C2DPoint& destination,
                                    unsigned char alpha) = 0;
    virtual void DrawOffscreenStretched(IOffscreen& offscreen,
                                        const Core::C2DRectangle& destination) = 0;
    virtual void CopySurface(IDrawSurface& source, const Core::C2DPoint& sourcePoint,
                             const Core::C2DPoint& destination, const Core::C2DSize& size) = 0;

    /// The text's top-left corner lies at the position.
    virtual void DrawTextAt(const char* text, const Core::C2DPoint& position) = 0;
    virtual void DrawTextInRectangle(const char* text, const Core::C2DRectangle& rectangle,
                                     const CTextFormat& format) = 0;
    virtual void SetFont(const IFont& font) = 0;
    virtual void SetTransparentBackground(bool transparent) = 0;
    /// For rotated text, this is the size of its bounding box.
    virtual Core::C2DSize GetTextSize(const char* text) = 0;
    virtual Core::C2DSize GetTextRectangle(const char* text, const CTextFormat& format,
                                           int width) = 0;

    virtual void OffsetOrigin(const Core::C2DPoint& delta) = 0;
    virtual Core::C2DPoint GetOrigin() const = 0;
    virtual Core::C2DRectangle GetClipRectangle() const = 0;
    virtual void IntersectClip(const Core::C2DRectangle& rectangle) = 0;
    virtual void SaveState() = 0;
    virtual void RestoreState() = 0;

    /// The bitmap on which the surface draws, or null if it provides no access to it.
    virtual const IBitmap* GetBitmap() const = 0;
    virtual IBitmap* GetBitmap() = 0;
};

/// A surface that can give up its device context.
class IAdaptedDrawSurface : public virtual IDrawSurface {
public:
    virtual HDC DetachDC() = 0;
};

}  // namespace Orvel::Graphics
