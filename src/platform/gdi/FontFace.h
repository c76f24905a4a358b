#pragma once

#include "platform/gdi/FontLibrary.h"
#include "platform/gdi/GdiPixels.h"

#include <optional>
#include <vector>

namespace Platform {

/// These functions convert 64ths of a pixel to whole pixels.
constexpr int RoundDown(FT_Pos length) { return LimitToInt(length >> 6); }
constexpr int RoundUp(FT_Pos length) { return RoundDown(length + 63); }

/// A piece of text, stored as the coverage of each pixel.
struct CTextImage {
    CCoverage GetCoverage() const { return {values.data(), width, height, width}; }

    /// The offset of the top-left pixel from the position at which the piece is drawn.
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    std::vector<BYTE> values;
};

/// Draws the part of the outline inside the limits. This also moves the outline.
CTextImage DrawOutline(FT_Outline& outline, bool isSmooth, const RECT& limits);

/// How the glyphs of a font are drawn, in all of its faces. Lengths of type `FT_Pos` are in 64ths
/// of a pixel.
struct CGlyphStyle {
    /// The size of the em square, in which the glyphs are designed.
    FT_Pos width;
    FT_Pos height;
    bool isSmooth;
    /// The rotation of the text. Only glyphs without rotation are fitted to whole rows of pixels.
    std::optional<FT_Matrix> turn;
};

struct CGlyphExtent {
    /// The distance to the start of the next glyph.
    FT_Pos advance = 0;
    /// The distance to the right edge: at least `advance`, or more if the glyph extends beyond it.
    FT_Pos right = 0;
    /// How far the glyph extends to the left of its start. Negative if there is a gap.
    FT_Pos left = 0;
    /// How far the glyph extends above and below the base line.
    FT_Pos above = 0;
    FT_Pos below = 0;
};

/// An open font face, whose glyphs are drawn in one style.
class CFontFace {
public:
    CFontFace(const CFoundFace& found, const CGlyphStyle& style);
    ~CFontFace() { library_->CloseFace(found_.face); }
    CFontFace(const CFontFace&) = delete;
    CFontFace& operator=(const CFontFace&) = delete;

    /// Returns 0 if the face does not have the character. Glyph 0 is the symbol for missing
    /// characters.
    FT_UInt FindGlyph(char32_t character) const {
        return FT_Get_Char_Index(found_.face, character);
    }
    /// The rotation of the text is ignored.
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
