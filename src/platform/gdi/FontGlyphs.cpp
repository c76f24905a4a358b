/*
 * Chooses the faces for a font, derives the layout of a line from them, and caches glyphs and
 * their images. The constructor opens the main face, and works out the base line, line height and
 * bars. `Find` picks a face for each new character and measures its glyph, and `Draw` renders
 * images when they are first needed. If no face is found, `faces_` stays empty and glyphs have no
 * face and empty images.
 */
#include "platform/gdi/FontGlyphs.h"

#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>
#include <string_view>

namespace Platform {

namespace {

constexpr int kDefaultHeight = -11;
/// Skins may ask for any font size, and a single glyph could fill the memory.
constexpr int kLargestSize = 1000;
// The em square can become much larger than the requested size if a face declares a tiny ascent or
// average width, so it has its own limit of 4000 pixels.
constexpr FT_Pos kLargestDesign = 4 * kLargestSize * 64;
/// If a font's images need more memory than this, they are all deleted.
constexpr std::size_t kMaxImageBytes = 4 << 20;
/// The tallest and deepest characters. After fitting to whole rows, they can extend beyond the
/// ascent and descent of their face.
constexpr std::u32string_view kFarthest = U"\u00C5\u00C9\u00D1\u00D4\u00D5\u00D6g(";

std::optional<FT_Matrix> GetTurn(int tenthsOfDegree) {
    if (tenthsOfDegree % 3600 == 0) return std::nullopt;
    const double angle = tenthsOfDegree % 3600 * std::numbers::pi / 1800;
    const FT_Fixed cosine = std::lround(std::cos(angle) * 0x10000);
    const FT_Fixed sine = std::lround(std::sin(angle) * 0x10000);
    // This turns counterclockwise, since the y axis of outlines points up. For 900, the sine is
    // 0x10000 and the cosine 0, so a point on the right moves to the top.
    return FT_Matrix{cosine, -sine, sine, cosine};
}

/// The dimensions that a face declares, in its design units. Positions count upwards from the base
/// line.
struct CFaceMeasures {
    explicit CFaceMeasures(FT_Face face)
        : ascent(face->ascender),
          descent(-face->descender),
          averageWidth(face->units_per_EM / 2),
          underline(face->underline_position + face->underline_thickness / 2),
          strikeOut(face->units_per_EM / 4),
          barHeight(face->underline_thickness) {
        const auto* const table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
        // FreeType marks a missing table with the version 0xFFFF. The values from above then
        // remain.
        if (!table || table->version == 0xFFFF) return;
        if (table->usWinAscent + table->usWinDescent > 0) {
            ascent = table->usWinAscent;
            descent = table->usWinDescent;
        }
        if (table->xAvgCharWidth > 0) averageWidth = table->xAvgCharWidth;
        if (table->yStrikeoutPosition > 0) strikeOut = table->yStrikeoutPosition;
    }

    int ascent;
    int descent;
    int averageWidth;
    int underline;
    int strikeOut;
    int barHeight;
};

/// How far characters extend from the base line, in whole rows.
struct CReach {
    int above = 0;
    int below = 0;
};

CReach MeasureReach(const CFontFace& face) {
    CReach reach;
    for (const char32_t character : kFarthest) {
        const FT_UInt glyph = face.FindGlyph(character);
        // Glyph 0 would measure the symbol for missing characters instead.
        if (!glyph) continue;
        const CGlyphExtent extent = face.Measure(glyph);
        reach.above = std::max(reach.above, RoundUp(extent.above));
        reach.below = std::max(reach.below, RoundUp(extent.below));
    }
    return reach;
}

}  // namespace

CFontGlyphs::CFontGlyphs(const LOGFONTA& font) : font_(font) {
    const CFoundFace found = FindFace(0);
    if (!found.face) return;

    const CFaceMeasures face(found.face);
    const FT_Pos design = found.face->units_per_EM;
    // A negative height is the size of the em square, a positive one that of the whole line. With
    // 2048 units in the em square and 2560 for ascent plus descent, 24 gives an em square of 1536
    // * 2048 / 2560 = 1229 64ths, about 19 pixels, while -24 gives 24 pixels.
    const FT_Pos height = 64 * std::clamp(font.lfHeight ? font.lfHeight : kDefaultHeight,
                                          -kLargestSize, kLargestSize);
    // The absolute value is taken in 64 bits, because that of the lowest `LONG` does not fit into
    // 32.
    const FT_Pos width = 64 * std::min(std::abs(LONGLONG{font.lfWidth}), LONGLONG{kLargestSize});
    style_.height =
        std::min(height < 0 ? -height : FT_MulDiv(height, design, face.ascent + face.descent),
                 kLargestDesign);
    // The requested width is that of an average character, so it is converted to the width of the
    // em square. A width of 0 keeps the face's proportions.
    style_.width = width ? std::min(FT_MulDiv(width, design, face.averageWidth), kLargestDesign)
                         : style_.height;
    style_.isSmooth = font.lfQuality != NONANTIALIASED_QUALITY;
    style_.turn = GetTurn(font.lfEscapement);

    // `CFontFace` copies the style, so all its fields must be set by now.
    faces_.push_back(std::make_unique<CFontFace>(found, style_));
    const auto scale = [this, design](int units) {
        return FT_MulDiv(units, style_.height, design);
    };
    const CReach letters = MeasureReach(*faces_.front());
    baseLine_ = std::max(RoundUp(scale(face.ascent)), letters.above);
    // A positive `height` is the height of the line, unless the letters need more space.
    const int below = std::max(height > 0 ? 0 : RoundUp(scale(face.descent)), letters.below);
    // If `height` is negative, the second value is the larger one and decides.
    lineHeight_ = std::max(RoundDown(height), baseLine_ + below);

    const auto toRows = [scale](int units) { return RoundDown(scale(units) + 32); };
    const auto addBar = [&](int units) {
        const int barHeight = std::max(toRows(face.barHeight), 1);
        // Keep the bar inside the line: below, it could be clipped by the text's rectangle.
        bars_.push_back({std::min(baseLine_ - toRows(units), lineHeight_ - barHeight), barHeight});
    };
    if (font.lfUnderline) addBar(face.underline);
    if (font.lfStrikeOut) addBar(face.strikeOut);
}

CGlyph& CFontGlyphs::Find(char32_t character) {
    const auto [entry, isNew] = glyphs_.try_emplace(character);
    CGlyph& glyph = entry->second;
    if (isNew && !faces_.empty()) {
        glyph.face = ChooseFace(character);
        glyph.index = glyph.face->FindGlyph(character);
        glyph.extent = glyph.face->Measure(glyph.index);
    }
    return glyph;
}

const CTextImage& CFontGlyphs::Draw(CGlyph& glyph, const FT_Vector& place) {
    const FT_Pos right = style_.isSmooth ? (place.x & 63) / kGlyphStep : 0;
    const FT_Pos up = style_.isSmooth ? (place.y & 63) / kGlyphStep : 0;
    auto& image = glyph.images[up * kStepsInPixel + right];
    if (!image) {
        if (imageBytes_ > kMaxImageBytes) DropImages();
        image = std::make_unique<CTextImage>(
            glyph.face ? glyph.face->Draw(glyph.index, {right * kGlyphStep, up * kGlyphStep})
                       : CTextImage{});
        imageBytes_ += image->values.size();
    }
    return *image;
}

CFoundFace CFontGlyphs::FindFace(char32_t character) const {
    return CFontLibrary::Get()->FindFace(font_.lfFaceName, font_.lfWeight ? font_.lfWeight : 400,
                                         font_.lfItalic, character);
}

const CFontFace* CFontGlyphs::ChooseFace(char32_t character) {
    for (const auto& face : faces_) {
        if (face->FindGlyph(character)) return face.get();
    }
    if (const CFoundFace found = FindFace(character); found.face) {
        auto face = std::make_unique<const CFontFace>(found, style_);
        if (face->FindGlyph(character)) return faces_.emplace_back(std::move(face)).get();
    }
    return faces_.front().get();
}

void CFontGlyphs::DropImages() {
    for (auto& [character, glyph] : glyphs_) {
        for (auto& image : glyph.images) image.reset();
    }
    imageBytes_ = 0;
}

}  // namespace Platform
