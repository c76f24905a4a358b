#pragma once

#include "platform/gdi/FontFace.h"
#include "platform/gdi/GdiText.h"

#include <array>
#include <memory>
#include <unordered_map>

namespace Platform {

/// Glyphs are drawn at subpixel positions, which are this many 64ths of a pixel apart in both
/// directions.
constexpr FT_Pos kGlyphStep = 16;
constexpr int kStepsInPixel = 64 / kGlyphStep;

struct CGlyph {
    const CFontFace* face = nullptr;
    FT_UInt index = 0;
    CGlyphExtent extent;
    /// The images drawn so far, one for each subpixel position.
    std::array<std::unique_ptr<const CTextImage>, kStepsInPixel * kStepsInPixel> images;
};

/// A horizontal bar along the whole text, such as an underline. `top` is its distance from the
/// text's top.
struct CTextBar {
    int top;
    int height;
};

/// The faces that a font needs, and a cache of the glyphs that were drawn.
class CFontGlyphs {
public:
    explicit CFontGlyphs(const LOGFONTA& font);

    int GetLineHeight() const { return lineHeight_; }
    /// The distance of the base line from the text's top.
    int GetBaseLine() const { return baseLine_; }
    /// Underline and strike-out, if the font has them.
    const std::vector<CTextBar>& GetBars() const { return bars_; }
    const CGlyphStyle& GetStyle() const { return style_; }

    /// The returned reference stays valid.
    CGlyph& Find(char32_t character);
    /// Only the fractions of a pixel in `place` matter. The image is valid until the next call.
    const CTextImage& Draw(CGlyph& glyph, const FT_Vector& place);

private:
    CFoundFace FindFace(char32_t character) const;
    /// Returns the font's own face if no face has the character.
    const CFontFace* ChooseFace(char32_t character);
    void DropImages();

    const LOGFONTA font_;
    CGlyphStyle style_{};
    int lineHeight_ = 0;
    int baseLine_ = 0;
    std::vector<CTextBar> bars_;
    /// The font's own face, followed by those for characters that it does not have.
    std::vector<std::unique_ptr<const CFontFace>> faces_;
    std::unordered_map<char32_t, CGlyph> glyphs_;
    std::size_t imageBytes_ = 0;
};

}  // namespace Platform
