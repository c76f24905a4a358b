/*
 * Converts rows of bitmap pixels to and from 32-bit words, and fills, blends and fades with such
 * words. A word holds alpha, red, green and blue from the top byte down, and blending expects
 * colours already multiplied by alpha. Filling and blending an area go run by run. A blended run
 * is read into words, changed and written back, except that 32-bit bitmaps are changed in place.
 */
#include "platform/GdiPixels.h"

#include <cstring>

namespace Platform {

namespace {

constexpr int GetRed(DWORD word) { return word >> 16 & 0xFF; }
constexpr int GetGreen(DWORD word) { return word >> 8 & 0xFF; }
constexpr int GetBlue(DWORD word) { return word & 0xFF; }

/// 5 bits become 8, so that white stays white.
constexpr DWORD Widen(DWORD level) { return level << 3 | level >> 2; }

constexpr DWORD From555(WORD pixel) {
    return 0xFF000000 | Widen(pixel >> 10 & 31) << 16 | Widen(pixel >> 5 & 31) << 8 |
           Widen(pixel & 31);
}

// Keeps the top five bits of each channel and drops alpha, so a pixel that went through From555
// comes back with the same colour.
constexpr WORD To555(DWORD word) {
    return static_cast<WORD>((word >> 9 & 0x7C00) | (word >> 6 & 0x3E0) | (word >> 3 & 0x1F));
}

/// Green counts twice, as it does for greys.
constexpr int GetDistance(DWORD a, DWORD b) {
    const int red = GetRed(a) - GetRed(b);
    const int green = GetGreen(a) - GetGreen(b);
    const int blue = GetBlue(a) - GetBlue(b);
    return red * red + 2 * green * green + blue * blue;
}

// On a tie the lowest index wins. The index has to fit into a byte, so the table may hold at most
// 256 colours.
BYTE FindNearest(const std::vector<DWORD>& colors, DWORD word) {
    const auto isNearer = [word](DWORD a, DWORD b) {
        return GetDistance(a, word) < GetDistance(b, word);
    };
    return static_cast<BYTE>(std::ranges::min_element(colors, isNearer) - colors.begin());
}

BYTE ToIndex(const CBitmap& bitmap, DWORD word) {
    if (!bitmap.HasGreyLevels()) return FindNearest(bitmap.GetColors(), word);
    // The weights add up to four, so white gives 1020 >> 2 = 255 and pure red 255 >> 2 = 63.
    return static_cast<BYTE>((GetRed(word) + 2 * GetGreen(word) + GetBlue(word)) >> 2);
}

/// Two channels of a word, in bits 0 to 7 and 16 to 23, times a level of 255.
constexpr DWORD ScalePair(DWORD pair, DWORD level) {
    // Divides both products by 255, rounded, without a division. A product plus 128 is at most
    // 65153, which fits into 16 bits, so the lower channel cannot carry into the upper one. For
    // 255 at level 128, 32640 + 128 = 32768, adding 32768 >> 8 gives 32896, and >> 8 gives 128.
    const DWORD products = pair * level + 0x800080;
    return (products + (products >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
}

/// Sums above 255 stay there: lines leave colours brighter than their alpha.
constexpr DWORD AddPairs(DWORD a, DWORD b) {
    const DWORD sums = a + b;
    // A carry turns 0x100 into 0xFF, which sets all bits of that channel; without one, 0x100 falls
    // outside the mask. So 200 + 100 = 300 becomes 255.
    return (sums | (0x1000100 - (sums >> 8 & 0xFF00FF))) & 0xFF00FF;
}

constexpr DWORD PutOver(DWORD target, DWORD source) {
    // An opaque source leaves nothing of the target, and a source word of 0 leaves the target as
    // it was.
    const DWORD rest = 255 - (source >> 24);
    const DWORD redBlue = AddPairs(source & 0xFF00FF, ScalePair(target & 0xFF00FF, rest));
    const DWORD alphaGreen =
        AddPairs(source >> 8 & 0xFF00FF, ScalePair(target >> 8 & 0xFF00FF, rest));
    return alphaGreen << 8 | redBlue;
}

constexpr DWORD FadeWord(DWORD word, DWORD alpha) {
    return ScalePair(word >> 8 & 0xFF00FF, alpha) << 8 | ScalePair(word & 0xFF00FF, alpha);
}

void PutOver(DWORD* target, const DWORD* source, int count) {
    for (int i = 0; i < count; ++i) target[i] = PutOver(target[i], source[i]);
}

/// Gives the pixels as words to `change`.
template <class TChange>
void ChangePixels(CBitmap& bitmap, int x, int y, int count, TChange change) {
    if (bitmap.GetBitsPerPixel() == 32) {
        return change(reinterpret_cast<DWORD*>(bitmap.GetRow(y)) + x);
    }
    // For these formats count must not exceed kLongestRun.
    DWORD words[kLongestRun];
    ReadPixels(bitmap, x, y, count, words);
    change(words);
    WritePixels(bitmap, x, y, count, words);
}

}  // namespace

void ReadPixels(const CBitmap& bitmap, int x, int y, int count, DWORD* words) {
    const BYTE* const row = bitmap.GetRow(y);
    switch (bitmap.GetBitsPerPixel()) {
        case 1:
            // The leftmost pixel is the highest bit of its byte: pixel 10 is bit 5 of byte 1.
            for (int i = x; i < x + count; ++i) {
                *words++ = bitmap.GetColors()[row[i / 8] >> (7 - i % 8) & 1];
            }
            break;
        case 8:
            for (int i = x; i < x + count; ++i) *words++ = bitmap.GetColors()[row[i]];
            break;
        case 16:
            for (int i = x; i < x + count; ++i) {
                WORD pixel;
                std::memcpy(&pixel, row + 2 * i, sizeof pixel);
                *words++ = From555(pixel);
            }
            break;
        case 24:
            for (const BYTE* pixel = row + 3 * x; count > 0; --count, pixel += 3) {
                *words++ = 0xFF000000 | pixel[2] << 16 | pixel[1] << 8 | pixel[0];
            }
            break;
        default:
            std::memcpy(words, row + 4 * x, std::size_t(count) * 4);
    }
}

void WritePixels(CBitmap& bitmap, int x, int y, int count, const DWORD* words) {
    BYTE* const row = bitmap.GetRow(y);
    switch (bitmap.GetBitsPerPixel()) {
        case 1:
            for (int i = x; i < x + count; ++i) {
                const int bit = 0x80 >> i % 8;
                const bool isSet = ToIndex(bitmap, *words++) != 0;
                row[i / 8] = static_cast<BYTE>(isSet ? row[i / 8] | bit : row[i / 8] & ~bit);
            }
            break;
        case 8:
            for (int i = x; i < x + count; ++i) row[i] = ToIndex(bitmap, *words++);
            break;
        case 16:
            for (int i = x; i < x + count; ++i) {
                const WORD pixel = To555(*words++);
                std::memcpy(row + 2 * i, &pixel, sizeof pixel);
            }
            break;
        case 24:
            for (BYTE* pixel = row + 3 * x; count > 0; --count, pixel += 3) {
                // On a little-endian processor the first three bytes of a word are blue, green and
                // red, and alpha is left out.
                std::memcpy(pixel, words++, 3);
            }
            break;
        default:
            std::memcpy(row + 4 * x, words, std::size_t(count) * 4);
    }
}

void BlendPixels(CBitmap& bitmap, int x, int y, int count, const DWORD* words) {
    ChangePixels(bitmap, x, y, count, [&](DWORD* target) { PutOver(target, words, count); });
}

void FadeWords(DWORD* words, int count, BYTE alpha) {
    for (int i = 0; i < count; ++i) words[i] = FadeWord(words[i], alpha);
}

void FillColor(const CContextState& state, const RECT& rectangle, COLORREF color) {
    DWORD words[kLongestRun];
    // Words are made only when a longer run needs them: runs of 10, 30 and 20 pixels add 10, 20
    // and 0 words.
    int filled = 0;
    ForEachRun(state, ToPixels(state, rectangle), [&](int x, int y, int count) {
        for (; filled < count; ++filled) words[filled] = ToWord(color);
        WritePixels(*state.bitmap, x, y, count, words);
    });
}

void BlendCoverage(const CContextState& state, int x, int y, const CCoverage& coverage,
                   COLORREF color) {
    const DWORD word = ToWord(color);
    const RECT area = ToPixels(state, Offset({0, 0, coverage.width, coverage.height}, x, y));
    ForEachRun(state, area, [&](int left, int row, int count) {
        // A run can start inside the area, so its first value is found by its distance from the
        // area's top left corner. With 16 bytes per row, 2 rows down and 5 pixels in is value 37.
        const BYTE* const values =
            coverage.values + std::ptrdiff_t{row - area.top} * coverage.rowBytes + left - area.left;
        ChangePixels(*state.bitmap, left, row, count, [=](DWORD* target) {
            for (int i = 0; i < count; ++i) {
                target[i] = PutOver(target[i], FadeWord(word, values[i]));
            }
        });
    });
}

}  // namespace Platform
