#pragma once

#include "platform/gdi/GdiObjects.h"
#include "platform/gdi/GdiRectangles.h"

// Pixels of every depth as words: alpha, red, green and blue from the top bits down, the colours
// premultiplied. Depths without an alpha are opaque.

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
/// The same, but pixels that are words already stay where they are; others come into the buffer.
const DWORD* GetWords(const CBitmapObject& bitmap, int x, int y, int count, DWORD* buffer);
/// Bitmaps of 1 and 8 bits take the nearest of their colours.
void WritePixels(CBitmapObject& bitmap, int x, int y, int count, const DWORD* words);
/// Puts the words over what is there.
void BlendPixels(CBitmapObject& bitmap, int x, int y, int count, const DWORD* words);

/// Makes the words as transparent as the alpha says.
void FadeWords(DWORD* words, int count, BYTE alpha);

/// Rows are drawn in runs of at most this length, which fit on the stack.
constexpr int kLongestRun = 1024;

/// Calls `draw` (x, y, count) for all pixels of the rectangle that the context can draw on, each
/// once. The rectangle and the runs are in pixels of the bitmap.
template <class TDraw>
void ForEachRun(const CContextState& state, const RECT& rectangle, TDraw draw) {
    const auto drawPart = [&draw](const RECT& part) {
        if (IsEmpty(part)) return;
        // The order in which rows lie in memory is the fastest.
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

/// Around all that the context can draw on, in pixels of the bitmap; (0, 0, 0, 0) around nothing.
RECT GetVisibleBox(const CContextState& state);

/// From the caller's coordinates to pixels of the bitmap.
constexpr RECT ToPixels(const CContextState& state, const RECT& rectangle) {
    return Offset(rectangle, state.origin.x, state.origin.y);
}

/// Fills the caller's rectangle.
void FillColor(const CContextState& state, const RECT& rectangle, COLORREF color);

/// How much of each pixel is covered, 0 to 255; the first row is the top one.
struct CCoverage {
    const BYTE* values;
    int width;
    int height;
    /// From one row to the next.
    int rowBytes;
};

/// Blends the colour in where it covers, from the caller's (x, y) on. On 32 bits the alpha rises
/// with it.
void BlendCoverage(const CContextState& state, int x, int y, const CCoverage& coverage,
                   COLORREF color);

}  // namespace Platform
