#pragma once

#include "platform/gdi/FontLibrary.h"
#include "platform/gdi/GdiPixels.h"

#include <optional>
#include <vector>

namespace Platform {

/// From 64ths of a pixel to whole ones.
constexpr int RoundDown(FT_Pos length) { return LimitToInt(length >> 6); }
constexpr int RoundUp(FT_Pos length) { return RoundDown(length + 63); }

/// A piece of text as the coverage of pixels.
struct CTextImage {
    CCoverage GetCoverage() const { return {values.data(), width, height, width}; }

    /// The top-left pixel, seen from the pixel at which the piece is drawn.
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    std::vector<BYTE> values;
};

/// Draws the outline, and moves it for that, as far as it lies inside the limits.
CTextImage DrawOutline(FT_Outline& outline, bool isSmooth, const RECT& limits);

/// How the glyphs of a font are drawn, whichever face they come from. Lengths in text are 64ths of
/// a pixel.
struct CGlyphStyle {
    /// The square that the glyphs are designed in.
    FT_Pos width;
    FT_Pos height;
    bool isSmooth;
    /// None for level text, whose glyphs are fitted to whole rows.
    std::optional<FT_Matrix> turn;
};

struct CGlyphExtent {
    /// To where the next glyph starts.
    FT_Pos advance = 0;
    /// To the right edge, beyond that when the glyph is drawn beyond it.
    FT_Pos right = 0;
    /// Upwards from the base line, and downwards.
    FT_Pos above = 0;
    FT_Pos below = 0;
};

/// An open face.
class CFontFace {
public:
    CFontFace(const CFoundFace& found, const CGlyphStyle& style);
    ~CFontFace() { library_->CloseFace(found_.face); }
    CFontFace(const CFontFace&) = delete;
    CFontFace& operator=(const CFontFace&) = delete;

    /// Glyph 0 stands for the characters that the face lacks.
    FT_UInt FindGlyph(char32_t character) const {
        return FT_Get_Char_Index(found_.face, character);
    }
    /// Turned text is measured as if it were level.
    CGlyphExtent Measure(FT_UInt glyph) const;
    /// `shift` moves the glyph by less than a pixel, to the right and up.
    CTextImage Draw(FT_UInt glyph, const FT_Vector& shift) const;

private:
    FT_Outline* Load(FT_UInt glyph, bool isFitted) const;

    const std::shared_ptr<CFontLibrary> library_ = CFontLibrary::Get();
    const CFoundFace found_;
    const CGlyphStyle style_;
    const FT_Pos emboldening_;
};

}  // namespace Platform
