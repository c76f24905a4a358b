#pragma once

#include "platform/Types.h"

#include <memory>
#include <vector>

// Drawing in memory: bitmaps, the contexts that draw on them, and the pens, brushes and regions
// that they draw with. GdiText.h has the text. Threads may share what they draw with; a context,
// and whatever is changed, belongs to one of them at a time.

namespace Platform {

class CDeviceContext;
class CCursor;
/// Never defined: a window's handle is a number.
class CWindow;

/// Part of every drawing object, to find what was never given back.
class CObjectCounter {
public:
    CObjectCounter();
    CObjectCounter(const CObjectCounter&) : CObjectCounter() {}
    ~CObjectCounter();

    static int Get();
};

/// What a handle points to. It lives until it is deleted and no context has it selected.
class CGdiObject : public std::enable_shared_from_this<CGdiObject> {
public:
    virtual ~CGdiObject() = default;

    /// Makes the handle an owner of the object; DeleteObject ends that.
    void HoldSelf() { self_ = shared_from_this(); }
    void ReleaseSelf() { self_.reset(); }

private:
    std::shared_ptr<CGdiObject> self_;
    const CObjectCounter counter_;
};

class CGdiBitmap : public CGdiObject {};
class CGdiPen : public CGdiObject {};
class CGdiBrush : public CGdiObject {};
class CGdiFont : public CGdiObject {};
class CGdiRegion : public CGdiObject {};

}  // namespace Platform

using HDC = Platform::CDeviceContext*;
using HWND = Platform::CWindow*;
using HCURSOR = Platform::CCursor*;
using HGDIOBJ = Platform::CGdiObject*;
using HBITMAP = Platform::CGdiBitmap*;
using HPEN = Platform::CGdiPen*;
using HBRUSH = Platform::CGdiBrush*;
using HFONT = Platform::CGdiFont*;
using HRGN = Platform::CGdiRegion*;

struct POINT {
    LONG x, y;
};

struct SIZE {
    LONG cx, cy;
};

/// The right and bottom edges lie outside; a rectangle without width or height is empty.
struct RECT {
    LONG left, top, right, bottom;
};

constexpr COLORREF RGB(BYTE red, BYTE green, BYTE blue) {
    return static_cast<COLORREF>(red | green << 8 | blue << 16);
}
constexpr BYTE GetRValue(COLORREF color) { return static_cast<BYTE>(color); }
constexpr BYTE GetGValue(COLORREF color) { return static_cast<BYTE>(color >> 8); }
constexpr BYTE GetBValue(COLORREF color) { return static_cast<BYTE>(color >> 16); }

struct RGBQUAD {
    BYTE rgbBlue, rgbGreen, rgbRed, rgbReserved;
};

/// What a new bitmap is to be: 1, 8, 16 (5-5-5), 24 or 32 bits for each pixel, of which the first
/// two look their colours up.
struct BITMAPINFO {
    LONG biWidth, biHeight;
    WORD biBitCount;
    RGBQUAD bmiColors[256];
};

struct BITMAP {
    LONG bmWidth, bmHeight;
    /// One row, which ends at a multiple of 4 bytes.
    LONG bmWidthBytes;
    WORD bmBitsPixel;
    /// The last row comes first. Null when the pixels are the platform's own.
    void* bmBits;
};

/// All pixels are 0. Null for a size below 1, above 2^26 pixels, or without the memory.
HBITMAP CreateDIBSection(const BITMAPINFO* info);
/// A bitmap like the screen, whose pixels stay hidden; the same bounds.
HBITMAP CreateCompatibleBitmap(HDC compatibleWith, int width, int height);
/// Reads an uncompressed bitmap file in its own depth, one of 4 bits as 8; null for others.
HBITMAP LoadImageA(const char* path);

constexpr UINT PS_SOLID = 0;
constexpr UINT PS_DASH = 1;
constexpr UINT PS_DOT = 2;
constexpr UINT PS_DASHDOT = 3;
constexpr UINT PS_DASHDOTDOT = 4;

/// Every pen is one pixel wide.
struct LOGPEN {
    UINT lopnStyle;
    COLORREF lopnColor;
};

HPEN CreatePenIndirect(const LOGPEN* pen);

/// Every brush is solid.
struct LOGBRUSH {
    COLORREF lbColor;
};

HBRUSH CreateBrushIndirect(const LOGBRUSH* brush);

/// Describes the object; false for null and for another kind of object.
BOOL GetObject(HGDIOBJ object, BITMAP* bitmap);
BOOL GetObject(HGDIOBJ object, LOGPEN* pen);

/// A stock object stays, and one that is still selected goes when it is deselected.
BOOL DeleteObject(HGDIOBJ object);

constexpr int NULL_BRUSH = 5;
constexpr int DEFAULT_GUI_FONT = 17;
HGDIOBJ GetStockObject(int object);

// Regions are sets of rectangles.

constexpr int RGN_AND = 1;
constexpr int RGN_OR = 2;
constexpr int RGN_DIFF = 4;
constexpr int RGN_COPY = 5;

HRGN CreateRectRgn(int left, int top, int right, int bottom);
/// Puts into `target`, which may be one of them, what both regions share or cover together, what
/// only the first covers, or a copy of the first.
BOOL CombineRgn(HRGN target, HRGN first, HRGN second, int mode);
BOOL OffsetRgn(HRGN region, int x, int y);
/// (0, 0, 0, 0) for an empty region.
BOOL GetRgnBox(HRGN region, RECT* box);
/// The rectangles that make the region up; no two of them overlap.
std::vector<RECT> GetRegionData(HRGN region);

/// A context that draws on the bitmap selected into it; at first that one has no pixels.
HDC CreateCompatibleDC(HDC compatibleWith);
BOOL DeleteDC(HDC dc);
/// The screen's context, for a null window.
HDC GetDC(HWND window);
BOOL ReleaseDC(HWND window, HDC dc);
/// Null for a context that belongs to no window.
HWND WindowFromDC(HDC dc);

/// Returns the object of the same kind that was selected before; null when it fails.
HGDIOBJ SelectObject(HDC dc, HGDIOBJ object);

constexpr UINT OBJ_PEN = 1;
constexpr UINT OBJ_BRUSH = 2;
constexpr UINT OBJ_FONT = 6;
constexpr UINT OBJ_BITMAP = 7;
HGDIOBJ GetCurrentObject(HDC dc, UINT kind);

/// Keeps the whole state of the context and returns its level, from 1 on; 0 when it fails.
int SaveDC(HDC dc);
/// Brings back the state of that level and forgets it and the later ones.
BOOL RestoreDC(HDC dc, int level);

/// Moves the point of the bitmap that is (0, 0) to the caller.
BOOL OffsetViewportOrgEx(HDC dc, int x, int y);
BOOL GetViewportOrgEx(HDC dc, POINT* origin);

BOOL IntersectClipRect(HDC dc, int left, int top, int right, int bottom);
/// Limits drawing to the region, which is in pixels of the bitmap, wherever the origin lies. The
/// only mode is RGN_AND.
BOOL ExtSelectClipRgn(HDC dc, HRGN region, int mode);
/// Makes the region all that can be drawn on, in pixels of the bitmap.
BOOL GetClipRgn(HDC dc, HRGN region);
/// The box around what can be drawn on, (0, 0, 0, 0) when that is nothing.
BOOL GetClipBox(HDC dc, RECT* box);

BOOL SetTextColor(HDC dc, COLORREF color);
/// The colour behind text and in the gaps of dashed lines, when the background is opaque.
BOOL SetBkColor(HDC dc, COLORREF color);

constexpr int TRANSPARENT = 1;
constexpr int OPAQUE = 2;
BOOL SetBkMode(HDC dc, int mode);

// Whatever is drawn outside the bitmap or the clip is cut off.

constexpr COLORREF CLR_INVALID = 0xFFFFFFFF;
/// CLR_INVALID outside the clip.
COLORREF GetPixel(HDC dc, int x, int y);
BOOL SetPixel(HDC dc, int x, int y, COLORREF color);

BOOL MoveToEx(HDC dc, int x, int y);
/// Leaves out the end point, from which the next line starts.
BOOL LineTo(HDC dc, int x, int y);
BOOL Polyline(HDC dc, const POINT* points, int count);
/// Fills with the brush and frames with the pen, up to the right and bottom edges.
BOOL Rectangle(HDC dc, int left, int top, int right, int bottom);
BOOL FillRect(HDC dc, const RECT* rectangle, HBRUSH brush);

/// Copies between all depths. Only 32-bit bitmaps keep an alpha, the others count as opaque.
BOOL BitBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY);

constexpr int COLORONCOLOR = 3;
constexpr int HALFTONE = 4;
/// How scaled copies onto this context look: the nearest pixel, or smooth. Returns the mode before.
int SetStretchBltMode(HDC dc, int mode);
BOOL StretchBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX,
                int sourceY, int sourceWidth, int sourceHeight);

constexpr BYTE AC_SRC_ALPHA = 1;

struct BLENDFUNCTION {
    BYTE SourceConstantAlpha;
    /// AC_SRC_ALPHA for the premultiplied alpha of a 32-bit source, or 0.
    BYTE AlphaFormat;
};

BOOL AlphaBlend(HDC target, int x, int y, int width, int height, HDC source, int sourceX,
                int sourceY, int sourceWidth, int sourceHeight, BLENDFUNCTION blend);

namespace Platform {

/// Fills the whole target with that part of the source, scaled smoothly, colour and alpha.
BOOL ScaleBitmap(HBITMAP source, const RECT& part, HBITMAP target);

}  // namespace Platform
