#pragma once

#include "platform/gdi/FontObject.h"

#include <string_view>
#include <vector>

namespace Platform {

struct CTextLine {
    /// Indices of glyphs in the text.
    std::size_t first;
    std::size_t end;
    /// The space before the first glyph, so that no part of it lies outside the line.
    int indent;
    int width;
};

/// The lines of a text and the position of each glyph, for measuring and for drawing. Holds the
/// font's lock as long as it exists.
class CTextLayout {
public:
    /// Creates a single line. The text is UTF-8; an invalid byte is shown as a replacement
    /// character.
    CTextLayout(CFontObject& font, std::string_view text);

    /// Starts a new line at each line break and, if `width` is not 0, before words that would
    /// extend beyond it. Words that are longer than a line are broken only if `breaksWords` is set.
    void BreakLines(LONGLONG width, bool breaksWords);

    const std::vector<CTextLine>& GetLines() const { return lines_; }
    SIZE GetSize() const;

    /// Draws a line in the colours of the context, with its top-left corner at (x, y) in the
    /// caller's coordinates.
    void DrawLine(const CContextState& state, const CTextLine& line, int x, int y) const;

private:
    struct CPlacedGlyph {
        char32_t character;
        CGlyph* glyph;
        /// The distance from the start of the text, as if it were a single line.
        FT_Pos place;
    };

    void AddLine(std::size_t first, std::size_t end);
    int GetIndent(std::size_t first) const;
    /// Returns the distance of a glyph's right edge from the start of a line.
    FT_Pos GetRightEdge(std::size_t first, std::size_t index) const;

    const std::unique_lock<std::mutex> lock_;
    CFontGlyphs& font_;
    std::vector<CPlacedGlyph> glyphs_;
    std::vector<CTextLine> lines_;
};

}  // namespace Platform
