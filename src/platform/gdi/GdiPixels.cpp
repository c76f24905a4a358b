#include "platform/gdi/GdiPixels.h"

#include <cstring>

namespace Platform {

namespace {

constexpr int GetRed(DWORD word) { return word >> 16 & 0xFF; }
constexpr int GetGreen(DWORD word) { return word >> 8 & 0xFF; }
constexpr int GetBlue(DWORD word) { return word & 0xFF; }

/// Converts 5 bits to 8, so that white stays white.
constexpr DWORD Widen(DWORD level) { return level << 3 | level >> 2; }

constexpr DWORD From555(WORD pixel) {
    return 0xFF000000 | Widen(pixel >> 10 & 31) << 16 | Widen(pixel >> 5 & 31) << 8 |
           Widen(pixel & 31);
}

constexpr WORD To555(DWORD word) {
    return static_cast<WORD>((word >> 9 & 0x7C00) | (word >> 6 & 0x3E0) | (word >> 3 & 0x1F));
}

/// Green has twice the weight of red and blue, as in `ToIndex`.
constexpr int GetDistance(DWORD a, DWORD b) {
    const int red = GetRed(a) - GetRed(b);
    const int green = GetGreen(a) - GetGreen(b);
    const int blue = GetBlue(a) - GetBlue(b);
    return red * red + 2 * green * green + blue * blue;
}

BYTE FindNearest(const std::vector<DWORD>& colors, DWORD word) {
    const auto isNearer = [word](DWORD a, DWORD b) {
        return GetDistance(a, word) < GetDistance(b, word);
    };
    return static_cast<BYTE>(std::ranges::min_element(colors, isNearer) - colors.begin());
}

BYTE ToIndex(const CBitmapObject& bitmap, DWORD word) {
    if (!bitmap.HasGreyLevels()) return FindNearest(bitmap.GetColors(), word);
    return static_cast<BYTE>((GetRed(word) + 2 * GetGreen(word) + GetBlue(word)) >> 2);
}

/// Four pixels, which the processor handles at once. The same data can be used as words (one pixel
/// each), as halves of words (alpha and red, or green and blue), or as bytes (one channel each).
using Words [[gnu::vector_size(16)]] = DWORD;
using Halves [[gnu::vector_size(16)]] = WORD;
using Bytes [[gnu::vector_size(16)]] = BYTE;

constexpr int kWordsAtOnce = 4;

/// Multiplies all channels of each pixel by the pixel's level / 255.
Words Scale(Words words, Words levels) {
    const Halves factors = reinterpret_cast<Halves>(levels | levels << 16);
    const Halves halves = reinterpret_cast<Halves>(words);
    const Halves upper = (halves >> 8) * factors + 128;
    const Halves lower = (halves & 255) * factors + 128;
    return reinterpret_cast<Words>(((upper + (upper >> 8)) & 0xFF00) | (lower + (lower >> 8)) >> 8);
}

/// Saturates at 255: code that writes pixels itself can make colours brighter than their alpha.
Words Add(Words a, Words b) {
    const Bytes first = reinterpret_cast<Bytes>(a);
    const Bytes second = reinterpret_cast<Bytes>(b);
    const Bytes room = ~second;
    return reinterpret_cast<Words>((first < room ? first : room) + second);
}

Words PutOver(Words target, Words source) {
    return Add(source, Scale(target, 255 - (source >> 24)));
}

/// Sets each target word to `combine` (target, source). A source of 0 must not change the target,
/// so such words may be skipped.
template <class TCombine>
void Combine(DWORD* target, const DWORD* source, int count, TCombine combine) {
    int i = 0;
    for (; i + kWordsAtOnce <= count; i += kWordsAtOnce) {
        if (!(source[i] | source[i + 1] | source[i + 2] | source[i + 3])) continue;
        Words a;
        Words b;
        std::memcpy(&a, target + i, sizeof a);
        std::memcpy(&b, source + i, sizeof b);
        a = combine(a, b);
        std::memcpy(target + i, &a, sizeof a);
    }
    for (; i < count; ++i) target[i] = combine(Words{} + target[i], Words{} + source[i])[0];
}

/// Calls `change` with the pixels as 32-bit values, and stores the result.
template <class TChange>
void ChangePixels(CBitmapObject& bitmap, int x, int y, int count, TChange change) {
    if (bitmap.GetBitsPerPixel() == 32) {
        return change(reinterpret_cast<DWORD*>(bitmap.GetRow(y)) + x);
    }
    DWORD words[kLongestRun];
    ReadPixels(bitmap, x, y, count, words);
    change(words);
    WritePixels(bitmap, x, y, count, words);
}

}  // namespace

void ReadPixels(const CBitmapObject& bitmap, int x, int y, int count, DWORD* words) {
    const BYTE* const row = bitmap.GetRow(y);
    switch (bitmap.GetBitsPerPixel()) {
        case 1:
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

const DWORD* GetWords(const CBitmapObject& bitmap, int x, int y, int count, DWORD* buffer) {
    if (bitmap.GetBitsPerPixel() == 32) {
        return reinterpret_cast<const DWORD*>(bitmap.GetRow(y)) + x;
    }
    ReadPixels(bitmap, x, y, count, buffer);
    return buffer;
}

void WritePixels(CBitmapObject& bitmap, int x, int y, int count, const DWORD* words) {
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
                std::memcpy(pixel, words++, 3);
            }
            break;
        default:
            std::memcpy(row + 4 * x, words, std::size_t(count) * 4);
    }
}

void BlendPixels(CBitmapObject& bitmap, int x, int y, int count, const DWORD* words) {
    ChangePixels(bitmap, x, y, count, [&](DWORD* target) {
        Combine(target, words, count, [](Words a, Words b) { return PutOver(a, b); });
    });
}

void FadeWords(DWORD* words, int count, BYTE alpha) {
    const Words level = Words{} + alpha;
    Combine(words, words, count, [level](Words faded, Words) { return Scale(faded, level); });
}

void FillColor(const CContextState& state, const RECT& rectangle, COLORREF color) {
    DWORD words[kLongestRun];
    int filled = 0;
    ForEachRun(state, ToPixels(state, rectangle), [&](int x, int y, int count) {
        for (; filled < count; ++filled) words[filled] = ToWord(color);
        WritePixels(*state.bitmap, x, y, count, words);
    });
}

void BlendCoverage(const CContextState& state, int x, int y, const CCoverage& coverage,
                   COLORREF color) {
    const Words full = Words{} + ToWord(color);
    const RECT area = ToPixels(state, Offset({0, 0, coverage.width, coverage.height}, x, y));
    ForEachRun(state, area, [&](int left, int row, int count) {
        DWORD levels[kLongestRun];
        std::copy_n(
            coverage.values + std::ptrdiff_t{row - area.top} * coverage.rowBytes + left - area.left,
            count, levels);
        ChangePixels(*state.bitmap, left, row, count, [&](DWORD* target) {
            Combine(target, levels, count,
                    [full](Words a, Words level) { return PutOver(a, Scale(full, level)); });
        });
    });
}

}  // namespace Platform
