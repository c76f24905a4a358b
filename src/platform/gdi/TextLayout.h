#pragma once

#include "platform/gdi/FontObject.h"

#include <string_view>
#include <vector>

namespace Platform {

struct CTextLine {
    /// Counted in glyphs of the text.
    std::size_t first;
    std::size_t end;
    int width;
};

/// A text in lines, with the place of each glyph: what is measured here is also what is drawn. Has
/// the font to itself for as long as it lives.
class CTextLayout {
public:
    /// One line. The text is UTF-8; an invalid byte shows as a replacement character.
    CTextLayout(CFontObject& font, std::string_view text);

    /// Lines that end where the text says, and before a word that would reach beyond the width
    /// unless that is 0.
    void BreakLines(LONGLONG width);

    const std::vector<CTextLine>& GetLines() const { return lines_; }
    SIZE GetSize() const;

    /// In the colours of the context, with the line's top-left corner at the caller's (x, y).
    void DrawLine(const CContextState& state, const CTextLine& line, int x, int y) const;

private:
    struct CPlacedGlyph {
        char32_t character;
        CGlyph* glyph;
        /// From the start of the text, as if that were one line.
        FT_Pos place;
    };

    void AddLine(std::size_t first, std::size_t end);
    FT_Pos GetRightEdge(std::size_t index) const;

    const std::unique_lock<std::mutex> lock_;
    CFontGlyphs& font_;
    std::vector<CPlacedGlyph> glyphs_;
    std::vector<CTextLine> lines_;
};

}  // namespace Platform
