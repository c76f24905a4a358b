/*
 * Copies, scales and blends pixels from one context's bitmap to another's. Each operation converts
 * its rectangles to pixel areas with the origin of their own context, and passes them to
 * `DrawBitmap` with a function that handles one run of pixels. `DrawBitmap` lets a scaler produce
 * the source pixels as 32-bit words for the visible runs of the target, so the operations differ
 * only in how they store these words. The target's stretch mode decides about smoothing.
 */
#include "platform/gdi/BitmapScaler.h"
#include "platform/gdi/GdiPixels.h"

using namespace Platform;

namespace {

// The origin is added in 64 bits, since the sum could overflow an int.
CArea ToArea(const POINT& origin, int x, int y, int width, int height) {
    return {{LONGLONG{origin.x} + x, width}, {LONGLONG{origin.y} + y, height}};
}

// Negative lengths count as empty, too. `DrawBitmap` then draws nothing but still reports success.
bool IsEmpty(const CArea& area) { return area.x.length < 1 || area.y.length < 1; }

/// Returns a 32-bit copy of the bitmap, or null if there is not enough memory.
std::shared_ptr<CBitmapObject> CopyBitmap(const CBitmapObject& bitmap) {
    const auto copy = CBitmapObject::Create({bitmap.GetWidth(), bitmap.GetHeight(), 32, {}});
    // The condition also covers a failed allocation: the loop is skipped and null is returned.
    for (int y = 0; copy && y < bitmap.GetHeight(); ++y) {
        ReadPixels(bitmap, 0, y, bitmap.GetWidth(), reinterpret_cast<DWORD*>(copy->GetRow(y)));
    }
    return copy;
}

/// Calls `draw` (x, y, count, words) with the scaled pixels of the source for each visible run of
/// the target. Areas are in pixels of the bitmaps.
template <class TDraw>
BOOL DrawBitmap(const CContextState& target, const CArea& to, std::shared_ptr<CBitmapObject> source,
                const CArea& from, TDraw draw) {
    if (IsEmpty(to) || IsEmpty(from)) return TRUE;
    // If a bitmap is drawn on itself, the areas may overlap.
    if (source == target.bitmap) source = CopyBitmap(*source);
    // Without a copy, pixels that were already overwritten could be read as source pixels, so
    // rather draw nothing.
    if (!source) return FALSE;

    const bool smooth = target.stretchMode == HALFTONE;
    CBitmapScaler scaler(*source, from, to, GetVisibleBox(target), smooth);
    ForEachRun(target, scaler.GetCovered(), [&](int x, int y, int count) {
        // Reused for each run, so `draw` must not keep the words. A run must not be longer than
        // kLongestRun.
        DWORD buffer[kLongestRun];
        draw(x, y, count, scaler.GetWords(x, y, count, buffer));
    });
    return TRUE;
}

auto WriteTo(CBitmapObject& bitmap) {
    return [&bitmap](int x, int y, int count, const DWORD* words) {
        WritePixels(bitmap, x, y, count, words);
    };
}

}  // namespace

BOOL BitBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY) {
    // With equal sizes on both sides, nothing is scaled.
    return StretchBlt(target, x, y, width, height, source, sourceX, sourceY, width, height);
}

BOOL StretchBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX,
                int sourceY, int sourceWidth, int sourceHeight) {
    if (!target || !source) return FALSE;
    return DrawBitmap(target->state, ToArea(target->state.origin, x, y, width, height),
                      source->state.bitmap,
                      ToArea(source->state.origin, sourceX, sourceY, sourceWidth, sourceHeight),
                      WriteTo(*target->state.bitmap));
}

BOOL AlphaBlend(HDC target, int x, int y, int width, int height, HDC source, int sourceX,
                int sourceY, int sourceWidth, int sourceHeight, BLENDFUNCTION blend) {
    if (!target || !source) return FALSE;
    CBitmapObject& bitmap = *target->state.bitmap;
    // ORed into each word. Without AC_SRC_ALPHA, this replaces whatever alpha the source has by
    // 255: 0x00102030 becomes 0xFF102030.
    const DWORD opaque = blend.AlphaFormat == AC_SRC_ALPHA ? 0 : 0xFF000000;
    const auto draw = [&](int left, int top, int count, const DWORD* words) {
        // Neither the alpha nor the strength would change, so the words can be blended directly,
        // without a copy.
        if (!opaque && blend.SourceConstantAlpha == 255) {
            return BlendPixels(bitmap, left, top, count, words);
        }
        DWORD changed[kLongestRun];
        std::transform(words, words + count, changed, [=](DWORD word) { return word | opaque; });
        // Must follow the OR above, which would otherwise set the faded alpha back to 255 and make
        // the pixels opaque again.
        FadeWords(changed, count, blend.SourceConstantAlpha);
        BlendPixels(bitmap, left, top, count, changed);
    };
    return DrawBitmap(
        target->state, ToArea(target->state.origin, x, y, width, height), source->state.bitmap,
        ToArea(source->state.origin, sourceX, sourceY, sourceWidth, sourceHeight), draw);
}
