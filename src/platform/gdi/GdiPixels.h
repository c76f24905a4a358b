#pragma once

#include "platform/gdi/GdiObjects.h"
#include "platform/gdi/GdiRectangles.h"

// Access to pixels of any depth as 32-bit words. The highest byte of a word is the alpha, followed
// by the premultiplied red, green and blue. Pixels of a depth without alpha are opaque.

namespace Platform {

constexpr DWORD ToWord(COLORREF color) {
    return 0xFF000000 | DWORD{GetRValue(color)} << 16 | DWORD{GetGValue(color)} << 8 |
           GetBValue(color);
}

constexpr COLORREF ToColor(DWORD word) {
    return RGB(static_cast<BYTE>(word >> 16), static_cast<BYTE>(word >> 8),
               static_cast<BYTE>(word));
}

void ReadPixels(const CBitmapObject& bitmap, int x, int y, int count, DWORD* words);
/// Returns the pixels as 32-bit words: the bitmap's own memory if it has 32 bits per pixel,
/// otherwise `buffer` with the converted pixels.
const DWORD* GetWords(const CBitmapObject& bitmap, int x, int y, int count, DWORD* buffer);
/// Bitmaps of 1 and 8 bits store the nearest colour of their table.
void WritePixels(CBitmapObject& bitmap, int x, int y, int count, const DWORD* words);
/// Blends the words over the existing pixels.
void BlendPixels(CBitmapObject& bitmap, int x, int y, int count, const DWORD* words);

/// Multiplies the words by `alpha` / 255, which makes them more transparent.
void FadeWords(DWORD* words, int count, BYTE alpha);

/// Rows are drawn in runs of at most this many pixels, so that buffers fit on the stack.
constexpr int kLongestRun = 1024;

/// Calls `draw` (x, y, count) for each run of pixels in the visible part of the rectangle. Each
/// pixel is drawn once. The rectangle and the runs are in pixels of the bitmap.
template <class TDraw>
void ForEachRun(const CContextState& state, const RECT& rectangle, TDraw draw) {
    const auto drawPart = [&draw](const RECT& part) {
        if (IsEmpty(part)) return;
        // Drawing the rows in their order in memory is the fastest.
        for (int y = part.bottom - 1; y >= part.top; --y) {
            for (int x = part.left; x < part.right; x += kLongestRun) {
                draw(x, y, std::min(part.right - x, kLongestRun));
            }
        }
    };
    const RECT limit = Intersect(rectangle, state.bitmap->GetBounds());
    if (!state.clip) return drawPart(limit);
    for (const RECT& clip : *state.clip) drawPart(Intersect(limit, clip));
}

/// Returns the bounding box of the area that the context can draw on, in pixels of the bitmap, or
/// (0, 0, 0, 0) if there is none.
RECT GetVisibleBox(const CContextState& state);

/// Converts the caller's coordinates to pixels of the bitmap.
constexpr RECT ToPixels(const CContextState& state, const RECT& rectangle) {
    return Offset(rectangle, state.origin.x, state.origin.y);
}

/// Fills a rectangle that is in the caller's coordinates.
void FillColor(const CContextState& state, const RECT& rectangle, COLORREF color);

/// How much of each pixel is covered, from 0 to 255. The top row comes first.
struct CCoverage {
    const BYTE* values;
    int width;
    int height;
    /// The distance from one row to the next.
    int rowBytes;
};

/// Blends the colour into the bitmap according to the coverage, whose top-left corner is at (x, y)
/// in the caller's coordinates. On 32-bit bitmaps, this also increases the alpha.
void BlendCoverage(const CContextState& state, int x, int y, const CCoverage& coverage,
                   COLORREF color);

}  // namespace Platform
