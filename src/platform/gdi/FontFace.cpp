/*
 * Loads glyph outlines with FreeType and turns them into measurements or coverage images.
 * `Measure` and `Draw` both start with `Load`, which applies the artificial bold and slanted
 * styles, so that the extents match the drawn shapes. `Draw` then rotates and shifts the outline,
 * and `DrawOutline` renders it into an image just large enough for it. The outline belongs to the
 * face and is changed in place, so each call loads it afresh.
 */
#include "platform/gdi/FontFace.h"

#include FT_OUTLINE_H

#include <algorithm>

namespace Platform {

namespace {

// Moves each point to the right by 0x3333 / 0x10000, about 0.2, of its height: a point 10 pixels
// above the base line moves by 2.
constexpr FT_Matrix kSlant{0x10000, 0x3333, 0, 0x10000};

/// Glyphs are at most some thousand pixels wide, but a damaged font may claim any size.
constexpr RECT kGlyphLimits{-8192, -8192, 8192, 8192};

/// Converts from one bit for each pixel to one byte, which is 0 or 255.
std::vector<BYTE> Unpack(const std::vector<BYTE>& bits, int width, int height) {
    std::vector<BYTE> values;
    values.reserve(std::size_t(width) * height);
    const int rowBytes = (width + 7) / 8;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The leftmost pixel is in the highest bit of its byte.
            values.push_back(bits[y * rowBytes + x / 8] >> (7 - x % 8) & 1 ? 255 : 0);
        }
    }
    return values;
}

}  // namespace

CTextImage DrawOutline(FT_Outline& outline, bool isSmooth, const RECT& limits) {
    FT_BBox edges;
    FT_Outline_Get_CBox(&outline, &edges);
    // The y axis of an outline points up.
    const RECT box = Intersect(
        {RoundDown(edges.xMin), -RoundUp(edges.yMax), RoundUp(edges.xMax), -RoundDown(edges.yMin)},
        limits);
    if (IsEmpty(box)) return {};

    // The width is a multiple of four, because four pixels are blended at once.
    CTextImage image{box.left, box.top, (box.right - box.left + 3) & -4, box.bottom - box.top, {}};
    const int rowBytes = isSmooth ? image.width : (image.width + 7) / 8;
    image.values.resize(std::size_t(rowBytes) * image.height);

    FT_Bitmap bitmap{};
    bitmap.width = image.width;
    bitmap.rows = image.height;
    bitmap.pitch = rowBytes;
    bitmap.buffer = image.values.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = isSmooth ? FT_PIXEL_MODE_GRAY : FT_PIXEL_MODE_MONO;
    // FreeType puts the origin at the bottom-left corner of the bitmap, so that corner of the box
    // must move to 0, 0. If the outline reaches 2 pixels below the base line, `box.bottom` is 2
    // and the outline moves up by 128 64ths.
    FT_Outline_Translate(&outline, FT_Pos{-box.left} * 64, FT_Pos{box.bottom} * 64);
    CFontLibrary::Get()->DrawOutline(outline, bitmap);

    if (!isSmooth) image.values = Unpack(image.values, image.width, image.height);
    return image;
}

CFontFace::CFontFace(const CFoundFace& found, const CGlyphStyle& style)
    : found_(found), style_(style), emboldening_(found.mustEmbolden ? style.width / 24 : 0) {
    // A resolution of 0 stands for 72 dots per inch, at which a point is a pixel. The sizes are
    // therefore in 64ths of a pixel.
    FT_Set_Char_Size(found_.face, style.width, style.height, 0, 0);
}

// Returns null if the glyph cannot be loaded or is not an outline. The result points into the
// face's only glyph slot, so the next call overwrites it.
FT_Outline* CFontFace::Load(FT_UInt glyph, bool isFitted) const {
    const FT_Int32 fitting = style_.isSmooth ? FT_LOAD_TARGET_LIGHT : FT_LOAD_TARGET_MONO;
    const FT_GlyphSlot slot = found_.face->glyph;
    if (FT_Load_Glyph(found_.face, glyph,
                      FT_LOAD_NO_BITMAP | (isFitted ? fitting : FT_LOAD_NO_HINTING)) ||
        slot->format != FT_GLYPH_FORMAT_OUTLINE) {
        return nullptr;
    }
    if (found_.mustEmbolden) FT_Outline_EmboldenXY(&slot->outline, emboldening_, 0);
    if (found_.mustSlant) FT_Outline_Transform(&slot->outline, &kSlant);
    return &slot->outline;
}

CGlyphExtent CFontFace::Measure(FT_UInt glyph) const {
    const FT_Outline* const outline = Load(glyph, true);
    if (!outline) return {};
    FT_BBox edges;
    FT_Outline_Get_CBox(outline, &edges);
    // Convert the advance from 65536ths to 64ths of a pixel.
    FT_Pos advance = (found_.face->glyph->linearHoriAdvance >> 10) + emboldening_;
    // Without smoothing, glyphs start at whole pixels, so the advance is rounded to the nearest
    // one: 614 (9.6 pixels) becomes 646 & -64 = 640, or 10 pixels.
    if (!style_.isSmooth) advance = (advance + 32) & -64;
    return {advance, std::max(advance, edges.xMax), -edges.xMin, edges.yMax, -edges.yMin};
}

CTextImage CFontFace::Draw(FT_UInt glyph, const FT_Vector& shift) const {
    FT_Outline* const outline = Load(glyph, !style_.turn);
    if (!outline) return {};
    if (style_.turn) FT_Outline_Transform(outline, &*style_.turn);
    // The shift comes after the rotation, which would otherwise change its direction.
    FT_Outline_Translate(outline, shift.x, shift.y);
    return DrawOutline(*outline, style_.isSmooth, kGlyphLimits);
}

}  // namespace Platform
