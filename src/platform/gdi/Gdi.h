#pragma once

#include "platform/Types.h"

#include <memory>
#include <vector>

// Drawing in memory: bitmaps, the device contexts that draw on them, and pens, brushes and regions.
// Text is in GdiText.h.
// Threads may share objects that they only draw with, such as pens and fonts. A context, and any
// object that is changed, may be used by only one thread at a time.

namespace Platform {

class CDeviceContext;
class CCursor;
/// This class is never defined: the handle of a window is a number.
class CWindow;

/// Counts the drawing objects, to find those that are never deleted. Each of them has a counter as
/// a member.
class CObjectCounter {
public:
    CObjectCounter();
    CObjectCounter(const CObjectCounter&) : CObjectCounter() {}
    ~CObjectCounter();

    static int Get();
};

/// The object behind a handle. After `DeleteObject`, it lives on while a context, a control or a
/// window class uses it.
class CGdiObject : public std::enable_shared_from_this<CGdiObject> {
public:
    virtual ~CGdiObject() = default;

    /// Keeps the object alive for its handle, until DeleteObject calls `ReleaseSelf`.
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

/// The right and bottom edges are exclusive. A rectangle without width or height is empty.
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

/// Describes a new bitmap with 1, 8, 16 (5-5-5), 24 or 32 bits for each pixel. Pixels of 1 and 8
/// bits are indices into `bmiColors`.
struct BITMAPINFO {
    LONG biWidth, biHeight;
    WORD biBitCount;
    RGBQUAD bmiColors[256];
};

struct BITMAP {
    LONG bmWidth, bmHeight;
    /// The size of one row, which is padded to a multiple of 4 bytes.
    LONG bmWidthBytes;
    WORD bmBitsPixel;
    /// The bottom row comes first. Null if callers cannot access the pixels.
    void* bmBits;
};

/// Creates a bitmap with all pixels 0. Returns null if a side is below 1, if there are more than
/// 2^26 pixels, or if there is not enough memory.
HBITMAP CreateDIBSection(const BITMAPINFO* info);
/// Creates a bitmap in the screen's format, whose pixels callers cannot access. Returns null in the
/// same cases as `CreateDIBSection`.
HBITMAP CreateCompatibleBitmap(HDC compatibleWith, int width, int height);
/// Reads a BMP file. The bitmap has the same depth as the file, but 8 bits instead of 4. Returns
/// null if the file is not supported or incomplete. In a compressed file, pixels may be missing.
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

/// Copies the description of the object. Returns false if it is null or of another kind.
BOOL GetObject(HGDIOBJ object, BITMAP* bitmap);
BOOL GetObject(HGDIOBJ object, LOGPEN* pen);

/// Stock objects are not deleted. An object that is still selected is destroyed when it is
/// deselected.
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
/// Sets `target` to the intersection, the union or the difference of both regions, or to a copy of
/// the first. `target` may be one of them.
BOOL CombineRgn(HRGN target, HRGN first, HRGN second, int mode);
BOOL OffsetRgn(HRGN region, int x, int y);
/// The box of an empty region is (0, 0, 0, 0).
BOOL GetRgnBox(HRGN region, RECT* box);
/// Returns the rectangles of which the region consists. They do not overlap.
std::vector<RECT> GetRegionData(HRGN region);

/// Creates a context that draws on the bitmap that is selected into it. Its first bitmap has no
/// pixels.
HDC CreateCompatibleDC(HDC compatibleWith);
BOOL DeleteDC(HDC dc);
/// Returns the context of the window or, if that is null, of the screen.
HDC GetDC(HWND window);
BOOL ReleaseDC(HWND window, HDC dc);
/// Returns null if the context does not belong to a window.
HWND WindowFromDC(HDC dc);

/// Returns the previously selected object of the same kind, or null on failure.
HGDIOBJ SelectObject(HDC dc, HGDIOBJ object);

constexpr UINT OBJ_PEN = 1;
constexpr UINT OBJ_BRUSH = 2;
constexpr UINT OBJ_FONT = 6;
constexpr UINT OBJ_BITMAP = 7;
HGDIOBJ GetCurrentObject(HDC dc, UINT kind);

/// Saves the whole state of the context. Returns the level of the saved state, from 1 on, or 0 on
/// failure.
int SaveDC(HDC dc);
/// Restores the saved state of this level, and removes it and all later ones.
BOOL RestoreDC(HDC dc, int level);

/// Moves the origin: the pixel of the bitmap that has the coordinates (0, 0) for callers.
BOOL OffsetViewportOrgEx(HDC dc, int x, int y);
BOOL GetViewportOrgEx(HDC dc, POINT* origin);

BOOL IntersectClipRect(HDC dc, int left, int top, int right, int bottom);
/// Limits drawing to the region, whose coordinates are pixels of the bitmap, whatever the origin.
/// The only supported mode is RGN_AND.
BOOL ExtSelectClipRgn(HDC dc, HRGN region, int mode);
/// Sets `region` to the area that can be drawn on, in pixels of the bitmap.
BOOL GetClipRgn(HDC dc, HRGN region);
/// Sets `box` to the bounding box of the area that can be drawn on, or to (0, 0, 0, 0) if there is
/// none.
BOOL GetClipBox(HDC dc, RECT* box);

BOOL SetTextColor(HDC dc, COLORREF color);
/// The colour behind text and in the gaps of dashed lines, if the background mode is OPAQUE.
BOOL SetBkColor(HDC dc, COLORREF color);

constexpr int TRANSPARENT = 1;
constexpr int OPAQUE = 2;
BOOL SetBkMode(HDC dc, int mode);

// Drawing is clipped to the bitmap and to the clip region.

constexpr COLORREF CLR_INVALID = 0xFFFFFFFF;
/// Returns CLR_INVALID outside the clip region.
COLORREF GetPixel(HDC dc, int x, int y);
BOOL SetPixel(HDC dc, int x, int y, COLORREF color);

BOOL MoveToEx(HDC dc, int x, int y);
/// Does not draw the end point, where the next line starts.
BOOL LineTo(HDC dc, int x, int y);
BOOL Polyline(HDC dc, const POINT* points, int count);
/// Fills the rectangle with the brush and draws its outline with the pen. The right and bottom
/// edges are exclusive.
BOOL Rectangle(HDC dc, int left, int top, int right, int bottom);
BOOL FillRect(HDC dc, const RECT* rectangle, HBRUSH brush);

/// Copies pixels between bitmaps of any depth. Only 32-bit bitmaps have an alpha; all others are
/// opaque.
BOOL BitBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY);

constexpr int COLORONCOLOR = 3;
constexpr int HALFTONE = 4;
/// Sets how copies onto this context are scaled: COLORONCOLOR uses the nearest pixel, HALFTONE is
/// smooth. Returns the previous mode.
int SetStretchBltMode(HDC dc, int mode);
BOOL StretchBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX,
                int sourceY, int sourceWidth, int sourceHeight);

constexpr BYTE AC_SRC_ALPHA = 1;

struct BLENDFUNCTION {
    BYTE SourceConstantAlpha;
    /// AC_SRC_ALPHA uses the premultiplied alpha of a 32-bit source, 0 does not.
    BYTE AlphaFormat;
};

BOOL AlphaBlend(HDC target, int x, int y, int width, int height, HDC source, int sourceX,
                int sourceY, int sourceWidth, int sourceHeight, BLENDFUNCTION blend);
