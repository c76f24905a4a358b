/*
 * Adapts a device context to the drawing interface. The constructor notes whether the context
 * belongs to a window, which later decides how the context is given up. Most drawing state stays
 * in the context, while the object holds what the context cannot own: the pens created for it, the
 * background brush and the number of the last saved state. A subclass can override `Stretch` to
 * change the scaling of images, bitmaps and offscreen buffers at once.
 */
#pragma once

#include "graphics/DrawSurface.h"
#include "graphics/GdiPen.h"

namespace Orvel::Graphics {

/// Draws on a device context with the functions of the platform. The surface owns the context until
/// `DetachDC`; after that, it draws nothing.
class CDrawSurface : public virtual IAdaptedDrawSurface {
public:
    // `WindowFromDC` returns null for a memory context. The window is looked up now because the
    // destructor needs it even after `DetachDC` has cleared the context.
    explicit CDrawSurface(HDC dc) : dc_(dc), window_(WindowFromDC(dc)), pen_(dc) {}
    ~CDrawSurface() override;
    // A copy would give up the same context a second time in its destructor.
    CDrawSurface(const CDrawSurface&) = delete;
    CDrawSurface& operator=(const CDrawSurface&) = delete;

    // The surface keeps ownership: the caller must not delete the context or use it after the
    // surface is gone.
    HDC GetDC() const override { return dc_; }
    // The caller becomes responsible for the context, and has to release or delete it depending on
    // where it came from.
    HDC DetachDC() override;

    // Applies to lines and text, but not to `FillRectangle`, which uses the background colour.
    void SetColor(const CColor& color) override;
    void SetPenStyle(int style) override;
    void DrawLineAntialiased(const C2DFloatPoint& from, const C2DFloatPoint& to) override;
    void DrawLine(const Core::C2DPoint& from, const Core::C2DPoint& to) override;
    void DrawPolylineAntialiased(const C2DFloatPoint* points, int count) override;
    void DrawPolyline(const Core::C2DPoint* points, int count) override;
    void DrawPointAntialiased(const C2DFloatPoint& point) override;
    void DrawPoint(const Core::C2DPoint& point) override;
    void DrawPointsAntialiased(const C2DFloatPoint* points, int count) override;
    void DrawPoints(const Core::C2DPoint* points, int count) override;
    void DrawRectangle(const Core::C2DRectangle& rectangle) override;

    void SetBackgroundColor(const CColor& color) override;
    void FillRectangle(const Core::C2DRectangle& rectangle) override;

    void DrawImage(const IImage& image, const Core::C2DPoint& source,
                   const Core::C2DPoint& destination, const Core::C2DSize& size) override;
    // `alpha` runs from 0, which leaves the target unchanged, to 255, which adds no transparency
    // of its own.
    void DrawImageAlpha(const IImage& image, const Core::C2DPoint& source,
                        const Core::C2DPoint& destination, const Core::C2DSize& size,
                        unsigned char alpha) override;
    void DrawImageStretched(const IImage& image, const Core::C2DRectangle& source,
                            const Core::C2DRectangle& destination) override;
    void DrawBitmap(const IBitmap& bitmap, const Core::C2DPoint& source,
                    const Core::C2DPoint& destination, const Core::C2DSize& size) override;
    void DrawBitmapAlpha(const IBitmap& bitmap, const Core::C2DPoint& source,
                         const Core::C2DPoint& destination, const Core::C2DSize& size,
                         unsigned char alpha) override;
    void DrawBitmapStretched(const IBitmap& bitmap, const Core::C2DRectangle& source,
                             const Core::C2DRectangle& destination) override;
    void DrawOffscreen(IOffscreen& offscreen, const Core::C2DPoint& destination) override;
    void DrawOffscreenAlpha(IOffscreen& offscreen, const Core::C2DPoint& destination,
                            unsigned char alpha) override;
    void DrawOffscreenStretched(IOffscreen& offscreen,
                                const Core::C2DRectangle& destination) override;
    void CopySurface(IDrawSurface& source, const Core::C2DPoint& sourcePoint,
                     const Core::C2DPoint& destination, const Core::C2DSize& size) override;

    void DrawTextAt(const char* text, const Core::C2DPoint& position) override;
    void DrawTextInRectangle(const char* text, const Core::C2DRectangle& rectangle,
                             const CTextFormat& format) override;
    void SetFont(const IFont& font) override;
    void SetTransparentBackground(bool transparent) override;
    Core::C2DSize GetTextSize(const char* text) override;
    Core::C2DSize GetTextRectangle(const char* text, const CTextFormat& format, int width) override;

    void OffsetOrigin(const Core::C2DPoint& delta) override;
    Core::C2DPoint GetOrigin() const override;
    Core::C2DRectangle GetClipRectangle() const override;
    void IntersectClip(const Core::C2DRectangle& rectangle) override;
    void SaveState() override;
    void RestoreState() override;

    // This class knows only a context and no bitmap object, so callers must expect null.
    const IBitmap* GetBitmap() const override { return nullptr; }
    IBitmap* GetBitmap() override { return nullptr; }

protected:
    /// The colour of the selected pen.
    CColor GetColor() const { return pen_.GetCurrentColor(); }
    // Pens with a style outside the five known ones, such as PS_NULL, also count as solid.
    bool IsPenSolid() const { return pen_.GetCurrentStyle() == PS_SOLID; }

    virtual void Stretch(HBITMAP bitmap, const Core::C2DRectangle& source,
                         const Core::C2DRectangle& destination);

private:
    /// Draws rotated text from `start`. Clips the text to the rectangle only on 32-bit bitmaps.
    void DrawTurnedText(const char* text, const Core::C2DPoint& start,
                        const Core::C2DRectangle& rectangle);
    // Copies pixels one to one; `size` applies to source and destination alike.
    void Copy(HBITMAP bitmap, const Core::C2DPoint& source, const Core::C2DPoint& destination,
              const Core::C2DSize& size);
    void Blend(HBITMAP bitmap, const Core::C2DPoint& source, const Core::C2DPoint& destination,
               const Core::C2DSize& size, unsigned char alpha);

    // `pen_` holds the same context, so both must change together. Null after `DetachDC`.
    HDC dc_;
    // Null if the context does not belong to a window.
    const HWND window_;
    // Declared after `dc_` and `window_`, so it is destroyed before them but after the
    // destructor's body has given up the context.
    CPen pen_;
    TGdiHandle<Platform::CGdiBrush> brush_;
    // The number that the last `SaveDC` returned, less one for each restore since then; 0 if
    // nothing is saved.
    int savedLevel_ = 0;
};

}  // namespace Orvel::Graphics
