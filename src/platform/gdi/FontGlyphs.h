#pragma once

#include "platform/gdi/FontFace.h"
#include "platform/gdi/GdiText.h"

#include <array>
#include <memory>
#include <unordered_map>

namespace Platform {

/// Glyphs are drawn at places this far apart, each way.
constexpr FT_Pos kGlyphStep = 16;
constexpr int kStepsInPixel = 64 / kGlyphStep;

struct CGlyph {
    const CFontFace* face = nullptr;
    FT_UInt index = 0;
    CGlyphExtent extent;
    /// Those drawn so far.
    std::array<std::unique_ptr<const CTextImage>, kStepsInPixel * kStepsInPixel> images;
};

/// A line along the whole text, in rows below the text's top.
struct CTextBar {
    int top;
    int height;
};

/// What a font draws with: the faces that it needs, and the glyphs that it has drawn.
class CFontGlyphs {
public:
    explicit CFontGlyphs(const LOGFONTA& font);

    int GetLineHeight() const { return lineHeight_; }
    /// In rows below the text's top.
    int GetBaseLine() const { return baseLine_; }
    /// Underline and strike-out, when the font has them.
    const std::vector<CTextBar>& GetBars() const { return bars_; }
    const CGlyphStyle& GetStyle() const { return style_; }

    /// The glyph stays where it is.
    CGlyph& Find(char32_t character);
    /// Where the glyph begins within its pixel is all that counts of the place. The image may go
    /// when the next one is drawn.
    const CTextImage& Draw(CGlyph& glyph, const FT_Vector& place);

private:
    CFoundFace FindFace(char32_t character) const;
    /// The font's own face when none has the character.
    const CFontFace* ChooseFace(char32_t character);
    void DropImages();

    const LOGFONTA font_;
    CGlyphStyle style_{};
    int lineHeight_ = 0;
    int baseLine_ = 0;
    std::vector<CTextBar> bars_;
    /// The font's own, then those for the characters that it lacks.
    std::vector<std::unique_ptr<const CFontFace>> faces_;
    std::unordered_map<char32_t, CGlyph> glyphs_;
    std::size_t imageBytes_ = 0;
};

}  // namespace Platform
