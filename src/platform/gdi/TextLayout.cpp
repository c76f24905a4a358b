/*
 * Turns a text into glyphs placed along one endless line, divides them into lines, and draws these
 * by blending the coverage of each glyph. Positions are in FreeType's units of 1/64 pixel with y
 * pointing up, while line widths and drawing coordinates are whole pixels with y pointing down.
 * Breaking lines changes only the ranges of glyph indices; the glyphs keep their places, and
 * measuring and drawing subtract the place of the line's first glyph.
 */
#include "platform/gdi/TextLayout.h"

#include "platform/WideText.h"

#include FT_OUTLINE_H

#include <algorithm>
#include <type_traits>

namespace Platform {

namespace {

/// Draws an underline or a strike-out line of this width. The top-left corner of the text is at
/// (x, y).
void DrawBar(const CContextState& state, const CGlyphStyle& style, const CTextBar& bar, int width,
             int x, int y, COLORREF color) {
    // The bar relative to the text's corner. Without rotation, it is a plain rectangle and can be
    // filled directly.
    const RECT level{0, bar.top, width, bar.top + bar.height};
    if (!style.turn) return FillColor(state, Offset(level, x, y), color);

    // Converts to 1/64 pixel and turns y upwards: a top of 10 becomes -640.
    const FT_Pos right = FT_Pos{width} * 64;
    const FT_Pos top = FT_Pos{level.top} * -64;
    const FT_Pos bottom = FT_Pos{level.bottom} * -64;
    FT_Vector corners[] = {{0, top}, {right, top}, {right, bottom}, {0, bottom}};
    // The types of these fields differ between versions of the library.
    std::remove_pointer_t<decltype(FT_Outline::tags)> tags[] = {1, 1, 1, 1};
    // FreeType describes a contour by the index of its last point. The tag 1 marks each point as a
    // corner on the outline and not a control point of a curve.
    std::remove_pointer_t<decltype(FT_Outline::contours)> lastCorner = 3;
    FT_Outline outline{1, 4, corners, tags, &lastCorner, FT_OUTLINE_NONE};
    // Rotates around (0, 0), the text's corner, as `DrawLine` does with the glyphs, so the bar
    // stays aligned with them.
    FT_Outline_Transform(&outline, &*style.turn);

    // Moves the visible box into the outline's coordinates, which start at the text's corner. The
    // sums use 64 bits, as two ints may overflow.
    const RECT visible = Offset(GetVisibleBox(state), -(LONGLONG{state.origin.x} + x),
                                -(LONGLONG{state.origin.y} + y));
    CTextImage image = DrawOutline(outline, true, visible);
    if (!style.isSmooth) {
        // Draw smooth edges first, and remove them only now: otherwise, the visible pixels would
        // depend on where `DrawOutline` clips the bar.
        for (BYTE& value : image.values) value = value < 128 ? 0 : 255;
    }
    BlendCoverage(state, LimitToInt(LONGLONG{x} + image.left), LimitToInt(LONGLONG{y} + image.top),
                  image.GetCoverage(), color);
}

}  // namespace

// `lock_` is declared before `font_`, so the font is locked before its glyphs are fetched.
CTextLayout::CTextLayout(CFontObject& font, std::string_view text)
    : lock_(font.lock), font_(font.GetGlyphs()) {
    // The number of bytes is an upper limit for the number of UTF-8 characters.
    glyphs_.reserve(text.size());
    FT_Pos place = 0;
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        // Dropped, so that "\r\n" counts as one line break.
        if (character == '\r') continue;
        // Control characters get the glyph of a space, but the original character is stored, since
        // `BreakLines` looks for '\n'.
        CGlyph& glyph = font_.Find(std::max(character, U' '));
        glyphs_.push_back({character, &glyph, place});
        place += glyph.extent.advance;
    }
    AddLine(0, glyphs_.size());
}

void CTextLayout::BreakLines(LONGLONG width, bool breaksWords) {
    lines_.clear();
    std::size_t first = 0;
    std::size_t word = 0;
    std::size_t endOfWordBefore = 0;
    for (std::size_t i = 0; i < glyphs_.size(); ++i) {
        const char32_t character = glyphs_[i].character;
        if (character == '\n') {
            AddLine(first, i);
            // The line break itself belongs to neither line.
            first = word = endOfWordBefore = i + 1;
        } else if (character <= ' ') {
            // Only the first space after a word sets this, so all spaces at a wrapped line's end
            // are left out. Spaces at the start of a line do not count as a word to break after.
            if (word < i) endOfWordBefore = i;
            word = i + 1;
        } else if (width) {
            const auto isTooWide = [&] { return GetRightEdge(first, i) > width * 64; };
            if (endOfWordBefore > first && isTooWide()) {
                AddLine(first, endOfWordBefore);
                first = word;
            }
            // Measured again, since the word may have moved to a new line just now. `i > first`
            // leaves at least one glyph on each line, however narrow it is.
            if (breaksWords && i > first && isTooWide()) {
                AddLine(first, i);
                first = word = i;
            }
        }
    }
    // A line break at the end adds no empty line after it, but an empty text still gets one line,
    // on which `GetSize` and the callers rely.
    if (first < glyphs_.size() || lines_.empty()) AddLine(first, glyphs_.size());
}

int CTextLayout::GetIndent(std::size_t first) const {
    constexpr FT_Pos kInvisible = 16;  // a quarter of a pixel; a smaller overhang needs no indent
    // An overhang of 40/64 pixel gives 40 - 16 = 24, rounded up to 1 pixel. One of 16 or less
    // gives 0.
    return std::max(RoundUp(glyphs_[first].glyph->extent.left - kInvisible), 0);
}

FT_Pos CTextLayout::GetRightEdge(std::size_t first, std::size_t index) const {
    return FT_Pos{GetIndent(first)} * 64 + glyphs_[index].place - glyphs_[first].place +
           glyphs_[index].glyph->extent.right;
}

// Takes the maximum over all glyphs, as an earlier one may reach further right than the last. An
// empty range has no first glyph to ask for an indent, so it gets 0 for both values.
void CTextLayout::AddLine(std::size_t first, std::size_t end) {
    FT_Pos right = 0;
    for (std::size_t i = first; i < end; ++i) {
        right = std::max(right, GetRightEdge(first, i));
    }
    lines_.push_back({first, end, first < end ? GetIndent(first) : 0, RoundUp(right)});
}

SIZE CTextLayout::GetSize() const {
    const auto widest = std::ranges::max_element(lines_, {}, &CTextLine::width);
    return {widest->width, LimitToInt(LONGLONG{font_.GetLineHeight()} * std::ssize(lines_))};
}

void CTextLayout::DrawLine(const CContextState& state, const CTextLine& line, int x, int y) const {
    const CGlyphStyle& style = font_.GetStyle();
    // The background comes first and the bars last, so that the glyphs cover the one and lie under
    // the others.
    if (state.backgroundMode == OPAQUE) {
        DrawBar(state, style, {0, font_.GetLineHeight()}, line.width, x, y, state.backgroundColor);
    }
    for (std::size_t i = line.first; i < line.end; ++i) {
        // The distance is rounded down before it is rotated. So no glyph extends beyond the
        // measured width, whatever the angle.
        const FT_Pos right = glyphs_[i].place - glyphs_[line.first].place;
        FT_Vector place{FT_Pos{line.indent} * 64 + (right & -kGlyphStep),
                        -64 * font_.GetBaseLine()};
        if (style.turn) FT_Vector_Transform(&place, &*style.turn);
        const CTextImage& image = font_.Draw(*glyphs_[i].glyph, place);
        // The shift rounds down to whole pixels, also for negative values: 100 becomes 1 and -100
        // becomes -2. y is subtracted because it points up.
        BlendCoverage(state, LimitToInt(x + (place.x >> 6) + image.left),
                      LimitToInt(y - (place.y >> 6) + image.top), image.GetCoverage(),
                      state.textColor);
    }
    for (const CTextBar& bar : font_.GetBars()) {
        DrawBar(state, style, bar, line.width, x, y, state.textColor);
    }
}

}  // namespace Platform
