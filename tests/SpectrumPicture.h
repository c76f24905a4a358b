#pragma once

#include "platform/gdi/Gdi.h"

#include <cmath>
#include <cstdlib>

// Finds the peaks of the spectrum in a picture of the default skin.

constexpr int kSkinWidth = 940;
constexpr int kSkinHeight = 520;
constexpr RECT kGraph{56, 91, 920, 390};

constexpr COLORREF kLeftColor = RGB(0x3E, 0x9B, 0xD6);
constexpr COLORREF kRightColor = RGB(0xFF, 0xB8, 0x4D);

/// Returns the column of pixels at which the ruler shows this frequency.
inline double GetColumn(double frequency) {
    return kGraph.left +
           (kGraph.right - kGraph.left - 1) * std::log(frequency / 10) / std::log(2200);
}

/// Returns the column of the highest pixel in this colour, or -1 if there is none. `getColor(x, y)`
/// must return a COLORREF.
template <class TGetColor>
int FindPeak(COLORREF color, TGetColor getColor) {
    // Antialiased lines are mixed with the background.
    const auto isClose = [color](COLORREF other) {
        return std::abs(GetRValue(color) - GetRValue(other)) +
                   std::abs(GetGValue(color) - GetGValue(other)) +
                   std::abs(GetBValue(color) - GetBValue(other)) <
               90;
    };
    for (int y = kGraph.top; y < kGraph.bottom; ++y) {
        for (int x = kGraph.left; x < kGraph.right; ++x) {
            if (isClose(getColor(x, y))) return x;
        }
    }
    return -1;
}
