/*
 * Checks text output by drawing with fonts installed on the system and examining the pixels.
 * CTextCanvas selects a font into a cleared bitmap and offers the measurements that the tests
 * share: the bounding box of the ink, its weight and its lean. Most checks compare two results,
 * such as the ink with the measured size, or a changed font with a plain one, so they do not
 * depend on exact glyph shapes. The later tests cover rotation, added font files, UTF-8, line
 * breaks, alignment and extreme numbers.
 */
#include "platform/Path.h"
#include "platform/gdi/GdiText.h"
#include "tests/Canvas.h"
#include "tests/TemporaryFolder.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <functional>
#include <iterator>
#include <memory>
#include <string>

namespace {

constexpr COLORREF kWhite = RGB(255, 255, 255);
const char* const kText = "Spectrum 123";

// A negative height is the size of the letters without the extra space of the line; a positive one
// is the height of the whole line. The name must fit into the fixed array of LOGFONTA, including
// its final zero.
LOGFONTA Describe(const char* faceName, int height = -20) {
    LOGFONTA font{};
    font.lfHeight = height;
    font.lfWeight = 400;
    font.lfQuality = ANTIALIASED_QUALITY;
    std::strcpy(font.lfFaceName, faceName);
    return font;
}

/// White text without a background, on a cleared bitmap.
class CTextCanvas : public CCanvas {
public:
    explicit CTextCanvas(const LOGFONTA& font, int width = 200, int height = 40,
                         int bitsPerPixel = 32)
        : CCanvas(width, height, bitsPerPixel), width_(width), height_(height) {
        const HFONT handle = CreateFontIndirectA(&font);
        SelectObject(GetDC(), handle);
        // The tests draw after the handle is deleted, so they rely on the device context to keep
        // the font that is selected.
        DeleteObject(handle);
        SetTextColor(GetDC(), kWhite);
        SetBkMode(GetDC(), TRANSPARENT);
    }

    void Write(int x, int y, const std::string& text) const {
        TextOutA(GetDC(), x, y, text.data(), static_cast<int>(text.size()));
    }
    RECT Draw(const std::string& text, RECT rectangle, UINT format) const {
        DrawTextA(GetDC(), text.data(), static_cast<int>(text.size()), &rectangle, format);
        return rectangle;
    }
    SIZE Measure(const std::string& text) const {
        SIZE size{};
        GetTextExtentPoint32A(GetDC(), text.data(), static_cast<int>(text.size()), &size);
        return size;
    }

    // The top byte of a pixel: 0 where nothing was drawn, 255 where it is fully covered.
    int GetAlpha(int x, int y) const { return At(x, y) >> 24; }

    /// Returns the bounding box of everything that was drawn.
    RECT GetInk() const {
        // Starts inside out, so that the first pixel found sets all four sides. Right and bottom
        // lie one past the last pixel. If nothing was drawn, the result is still {width, height,
        // 0, 0}.
        RECT ink{width_, height_, 0, 0};
        for (int y = 0; y < height_; ++y) {
            for (int x = 0; x < width_; ++x) {
                if (!At(x, y)) continue;
                ink = {std::min(ink.left, x), std::min(ink.top, y), std::max(ink.right, x + 1),
                       std::max(ink.bottom, y + 1)};
            }
        }
        return ink;
    }

    /// The horizontal centre of everything that was drawn in some rows, and the sum of its alphas.
    struct CWeight {
        double middle, sum;
    };
    // Averages the columns, weighted by alpha: two pixels of alpha 255 at x = 10 and x = 20 have
    // their middle at 15. Without ink, the middle is 0 / 0, which is not a number, and comparisons
    // with it fail.
    CWeight Weigh(int top, int bottom) const {
        double sum = 0;
        double moment = 0;
        for (int y = top; y < bottom; ++y) {
            for (int x = 0; x < width_; ++x) {
                sum += GetAlpha(x, y);
                moment += GetAlpha(x, y) * x;
            }
        }
        return {moment / sum, sum};
    }

    /// Returns how far the upper half of the text is to the right of the lower one.
    double GetLean() const { return Weigh(5, 12).middle - Weigh(12, 19).middle; }

private:
    int width_;
    int height_;
};

// Sides may coincide, so a rectangle contains itself.
bool Contains(const RECT& outer, const RECT& inner) {
    return inner.left >= outer.left && inner.top >= outer.top && inner.right <= outer.right &&
           inner.bottom <= outer.bottom;
}

std::string Print(const RECT& r) {
    return std::to_string(r.left) + ' ' + std::to_string(r.top) + ' ' + std::to_string(r.right) +
           ' ' + std::to_string(r.bottom);
}

}  // namespace

TEST(Text, CoversItsExtentWithColourAndAlpha) {
    const CTextCanvas canvas(Describe("DejaVu Sans"));
    canvas.Write(0, 0, kText);
    const SIZE size = canvas.Measure(kText);
    EXPECT_TRUE(Contains({0, 0, size.cx, size.cy}, canvas.GetInk())) << Print(canvas.GetInk());
    // The measured width must not be much too large either: the last letter ends within 4 pixels
    // of it.
    EXPECT_GT(canvas.GetInk().right, size.cx - 4);

    // The same text on a grey background, once in a bitmap of 24 bits without alpha and once in
    // one of 32 bits.
    const CTextCanvas grey(Describe("DejaVu Sans"), 200, 40, 24);
    const CTextCanvas greyWithAlpha(Describe("DejaVu Sans"));
    for (const CTextCanvas* behind : {&grey, &greyWithAlpha}) {
        behind->Fill(RGB(100, 100, 100));
        behind->Write(0, 0, kText);
    }
    int highest = 0;
    for (int y = 0; y < 40; ++y) {
        for (int x = 0; x < 200; ++x) {
            const int alpha = canvas.GetAlpha(x, y);
            const int level = canvas.At(x, y) & 0xFF;
            // The colour is already multiplied by alpha, so only the background is scaled. With
            // level and alpha 128 on grey 100, the result is 128 + 100 * 127 / 255 = 177.
            const int mixed = level + 100 * (255 - alpha) / 255;
            highest = std::max(highest, alpha);
            // A colour that is multiplied by alpha can never exceed it.
            ASSERT_LE(level, alpha);
            ASSERT_NEAR(GetRValue(GetPixel(grey.GetDC(), x, y)), mixed, 4);
            ASSERT_NEAR(greyWithAlpha.At(x, y) & 0xFF, mixed, 4);
            ASSERT_EQ(greyWithAlpha.GetAlpha(x, y), 255);
        }
    }
    // Without this, the test would also pass if no text were drawn at all.
    EXPECT_GT(highest, 200);
}

TEST(Text, StartsWithItsWholeFirstLetter) {
    for (const int height : {16, 150}) {
        LOGFONTA font = Describe("DejaVu Serif");
        font.lfHeight = height;
        font.lfItalic = 1;
        const CTextCanvas canvas(font, 300, 200);
        // An italic "j" or "f" can reach to the left of its starting point. The text must move
        // right to make room for it.
        for (const char* const text : {"j", "fly", "A"}) {
            canvas.Fill(0);
            canvas.Write(100, 0, text);
            for (int y = 0; y < 200; ++y) {
                // Column 99 is just left of the text. A faint edge from smoothing is accepted, a
                // cut or misplaced stroke is not.
                ASSERT_LE(canvas.At(99, y) & 0xFF, 70U) << text << " at height " << height;
            }
        }
    }
}

TEST(Text, StaysInsideItsMeasuredHeight) {
    // Capitals with accents reach highest, and letters with descenders reach lowest.
    const std::string text = "\u00C5\u00C4\u00D6 \u00C9\u00D1\u017D \u00D4\u00D5 (gjpqy)";
    for (int height = -24; height <= 24; ++height) {
        // Leaves out -6 to 6, which includes 0. That leaves 36 heights, half of them negative.
        if (std::abs(height) < 7) continue;
        const CTextCanvas canvas(Describe("DejaVu Sans", height), 300, 60);
        canvas.Write(10, 10, text);
        const auto [width, lineHeight] = canvas.Measure(text);
        EXPECT_TRUE(Contains({10, 10, 10 + width, 10 + lineHeight}, canvas.GetInk()))
            << height << ": " << Print(canvas.GetInk()) << " in " << lineHeight << " rows";
    }
}

TEST(Text, OpaqueTextCoversItsBackground) {
    for (const int angle : {0, 900}) {
        LOGFONTA font = Describe("DejaVu Sans", -11);
        font.lfEscapement = angle;
        const CTextCanvas canvas(font, 40, 40);
        SetBkMode(canvas.GetDC(), OPAQUE);
        SetBkColor(canvas.GetDC(), RGB(0, 0, 200));
        // Angles are in tenths of a degree, anticlockwise. At 900 the text runs upwards, so it
        // starts at the bottom edge to stay in the bitmap.
        canvas.Write(0, angle ? 40 : 0, "ab");
        const SIZE size = canvas.Measure("ab");
        // After a quarter turn, the measured width extends upwards from row 40 and the height
        // extends to the right.
        const RECT background =
            angle ? RECT{0, 40 - size.cx, size.cy, 40} : RECT{0, 0, size.cx, size.cy};
        for (int y = 0; y < 40; ++y) {
            for (int x = 0; x < 40; ++x) {
                const bool isInside = Contains(background, {x, y, x + 1, y + 1});
                ASSERT_EQ(canvas.GetAlpha(x, y), isInside ? 255 : 0) << x << ' ' << y;
            }
        }
        // Alpha 255 and blue 200, which is 0xC8. Bitmap pixels have blue in the lowest byte,
        // unlike the COLORREF above.
        EXPECT_EQ(canvas.At(background.left, background.top), 0xFF0000C8);
    }
}

TEST(Text, EveryFieldOfAFontHasAnEffect) {
    // Draws the same word with one field changed, so that a difference from `plain` comes from
    // that field.
    const auto draw = [](const std::function<void(LOGFONTA&)>& change) {
        LOGFONTA font = Describe("DejaVu Sans");
        change(font);
        auto canvas = std::make_unique<CTextCanvas>(font, 200, 60);
        canvas->Write(0, 0, "Hill");
        return canvas;
    };
    const auto plain = draw([](LOGFONTA&) {});
    const SIZE size = plain->Measure("Hill");
    const double ink = plain->Weigh(0, size.cy).sum;
    // The height of -20 does not include the whole line, so the line is taller. With 40 below, it
    // is exactly 40.
    EXPECT_GT(size.cy, 20);

    const auto mono = draw([](LOGFONTA& f) { std::strcpy(f.lfFaceName, "DejaVu Sans Mono"); });
    // Both words have four letters, so they are equally wide in a font with fixed widths.
    EXPECT_EQ(mono->Measure("iiii").cx, mono->Measure("Hill").cx);
    EXPECT_EQ(draw([](LOGFONTA& f) { f.lfHeight = 40; })->Measure("Hill").cy, 40);
    const auto wide = draw([](LOGFONTA& f) { f.lfWidth = 20; });
    EXPECT_GT(wide->Measure("Hill").cx, size.cx * 3 / 2);
    EXPECT_EQ(wide->Measure("Hill").cy, size.cy);
    EXPECT_GT(draw([](LOGFONTA& f) { f.lfWeight = 700; })->Weigh(0, size.cy).sum, ink * 1.2);
    EXPECT_GT(draw([](LOGFONTA& f) { f.lfItalic = 1; })->GetLean(), plain->GetLean() + 1);

    // Looks for a row that is fully covered over the whole width of the word. The letters alone
    // leave gaps between them, so such a row must be a line.
    const auto isBarAt = [&](const CTextCanvas& canvas, int top, int bottom) {
        for (int y = top; y < bottom; ++y) {
            int x = 0;
            while (x < size.cx && canvas.GetAlpha(x, y) == 255) ++x;
            if (x == size.cx) return true;
        }
        return false;
    };
    // "Hill" has no descenders that could disturb the search below the letters. The range for the
    // other line is the middle of the letters.
    EXPECT_TRUE(isBarAt(*draw([](LOGFONTA& f) { f.lfUnderline = 1; }), 19, size.cy));
    EXPECT_TRUE(isBarAt(*draw([](LOGFONTA& f) { f.lfStrikeOut = 1; }), 10, 16));

    const auto hard = draw([](LOGFONTA& f) { f.lfQuality = NONANTIALIASED_QUALITY; });
    for (int y = 0; y < size.cy; ++y) {
        // The remainder is 0 for just two alphas, 0 and 255, so there are no smoothed edges.
        for (int x = 0; x < size.cx; ++x) ASSERT_EQ(hard->GetAlpha(x, y) % 255, 0);
    }
}

TEST(Text, RotatesAroundItsCorner) {
    const SIZE level = CTextCanvas(Describe("DejaVu Sans", -14)).Measure(kText);
    const struct {
        int angle;
        // Where the text may be when its corner is at (100, 100). At 30 degrees, the sine is 1/2
        // and the cosine is just below 7/8. For a text of 96 x 16 pixels, the box is {100, 51,
        // 193, 117}, with a pixel of tolerance for rounding.
        RECT box;
    } cases[] = {
        {900, {100, 100 - level.cx, 100 + level.cy, 100}},
        {1800, {100 - level.cx, 100 - level.cy, 100, 100}},
        {-900, {100 - level.cy, 100, 100, 100 + level.cx}},
        {300, {100, 100 - level.cx / 2 - 1, 101 + level.cx * 7 / 8 + level.cy / 2, 101 + level.cy}},
    };
    for (const auto& [angle, box] : cases) {
        LOGFONTA font = Describe("DejaVu Sans", -14);
        font.lfEscapement = angle;
        font.lfUnderline = 1;
        const CTextCanvas canvas(font, 200, 200);
        canvas.Write(100, 100, kText);
        // The measured size ignores the rotation.
        EXPECT_EQ(canvas.Measure(kText).cx, level.cx);
        EXPECT_TRUE(Contains(box, canvas.GetInk())) << angle << ": " << Print(canvas.GetInk());
        const double ink = canvas.Weigh(0, 200).sum;
        // A solid line, one pixel thick and as long as the text, has this much ink. More means
        // that the letters were drawn as well.
        EXPECT_GT(ink, 255 * level.cx) << "the underline alone";
    }
}

TEST(Text, FindsAddedFacesAndImitatesMissingStyles) {
    // A font family with a single face: a copy of another font, with a name of the same length.
    std::ifstream original("/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf", std::ios::binary);
    std::string file(std::istreambuf_iterator<char>(original), {});
    // Both names must have the same length, because a font file refers to its parts by offset. The
    // search goes on at the replaced place, which no longer matches.
    const auto rename = [&file](const std::string& from, const std::string& to) {
        for (auto at = file.find(from); at != file.npos; at = file.find(from, at)) {
            file.replace(at, to.size(), to);
        }
    };
    rename("DejaVu", "Lonely");
    // The file also contains the name with two bytes per character. These strings start with a
    // zero byte, so they need an explicit length of 12.
    rename({"\0D\0e\0j\0a\0V\0u", 12}, {"\0L\0o\0n\0e\0l\0y", 12});
    const CTemporaryFolder folder;
    const std::string path = folder.Write("Lonely.ttf", file);

    LOGFONTA font = Describe("Lonely Sans Mono");
    // The added font has fixed widths, so "i" is as wide as "M". The font that replaces an unknown
    // name does not, which shows whether the face was found.
    const auto hasFace = [&font] {
        const CTextCanvas canvas(font);
        return canvas.Measure("iiii").cx == canvas.Measure("MMMM").cx;
    };
    EXPECT_FALSE(hasFace());
    EXPECT_EQ(AddFontResourceExA(path.c_str()), 1);
    const CTextCanvas plain(font);
    const SIZE size = plain.Measure("Hill");
    // The user overwrites the file while its font is being drawn.
    folder.Write("Lonely.ttf", "half a font");
    // Letters that were not used before must still be available, so the font cannot depend on the
    // file on disk any more.
    EXPECT_EQ(plain.Measure("Wxyz").cx, size.cx);
    EXPECT_TRUE(hasFace());
    // Each window with a skin adds the same files. They are only read the first time.
    EXPECT_EQ(AddFontResourceExA(path.c_str()), 1);
    // The file was added twice, so the first removal leaves it in use. The second one below
    // removes the font, and a third one fails.
    EXPECT_TRUE(RemoveFontResourceExA(path.c_str()));
    EXPECT_TRUE(hasFace());

    plain.Write(0, 0, "Hill");
    LOGFONTA style = font;
    style.lfWeight = 700;
    style.lfItalic = 1;
    const CTextCanvas imitated(style);
    imitated.Write(0, 0, "Hill");
    // The family has no bold or italic face, so both styles must be derived from the plain one:
    // more ink, and a slant to the right.
    EXPECT_GT(imitated.Weigh(0, 40).sum, plain.Weigh(0, 40).sum * 1.2);
    EXPECT_GT(imitated.GetLean(), plain.GetLean() + 1);
    // The slanted last letter must still fit into the measured width.
    EXPECT_LE(imitated.GetInk().right, imitated.Measure("Hill").cx);

    EXPECT_TRUE(RemoveFontResourceExA(path.c_str()));
    EXPECT_FALSE(RemoveFontResourceExA(path.c_str()));
    EXPECT_FALSE(hasFace());
    EXPECT_EQ(AddFontResourceExA(path.c_str()), 0) << "now the file is read again";
    folder.Remove("Lonely.ttf");
    EXPECT_EQ(AddFontResourceExA(path.c_str()), 0);
}

TEST(Text, IsUtf8) {
    const CTextCanvas canvas(Describe("DejaVu Serif"));
    // U+FFFD, the character that stands for invalid input.
    const std::string replacement = "\xEF\xBF\xBD";
    const struct {
        std::string text, like;
    } cases[] = {
        {"a\xFFz", "a" + replacement + "z"},
        {"\xC3", replacement},                                      // truncated
        {"\xC3z", replacement + "z"},                               // followed by another character
        {"\xC0\xAF", replacement + replacement},                    // overlong encoding
        {"\xED\xA0\x80", replacement + replacement + replacement},  // half of a surrogate pair
        {"\xF4\x90\x80\x80", replacement + replacement + replacement + replacement},
        {"a\r\nb", "a b"},
    };
    // Equal widths show how many replacement characters were used. Invalid sequences of two, three
    // and four bytes give one for each byte, but a truncated character gives a single one. A line
    // break counts as one space.
    for (const auto& [text, like] : cases) {
        EXPECT_EQ(canvas.Measure(text).cx, canvas.Measure(like).cx) << text;
    }
    // One character of two bytes. Read as two characters, it would not be narrower than two
    // letters.
    EXPECT_LT(canvas.Measure("\xC3\xA9").cx, canvas.Measure("ee").cx);
    // The ampersand is measured like other characters and not taken as the mark of a shortcut.
    EXPECT_GT(canvas.Measure("&a").cx, canvas.Measure("a").cx + 10);

    // This font has no smiley, so another installed font draws it.
    const char* const smile = "\xF0\x9F\x98\x80";
    // Both fonts have the same height and must end up with the same substitute, so the widths
    // match.
    EXPECT_EQ(canvas.Measure(smile).cx, CTextCanvas(Describe("DejaVu Sans")).Measure(smile).cx);
}

TEST(Text, BreaksBetweenWords) {
    const CTextCanvas canvas(Describe("DejaVu Sans", -11));
    const int line = canvas.Measure("x").cy;
    const auto widthOf = [&](const char* text) { return canvas.Measure(text).cx; };
    // The room is the width offered, and the last two numbers are the expected width and line
    // count. "one two" fits exactly into its own width; with one pixel less, each word gets its
    // own line and "three" is the widest. A word that is too long sticks out, unless
    // DT_EDITCONTROL splits it: "i", "WW", "WW", "W i". A room of 0 means no limit, spaces at a
    // break do not count, and a final line break adds no line.
    const struct {
        const char* text;
        UINT format;
        int room;
        int width, lines;
    } cases[] = {
        {"one two three", DT_WORDBREAK, widthOf("one two"), widthOf("one two"), 2},
        {"one two three", DT_WORDBREAK, widthOf("one two") - 1, widthOf("three"), 3},
        {"one  two", DT_WORDBREAK, widthOf("one "), widthOf("two"), 2},
        {"incredible me", DT_WORDBREAK, 10, widthOf("incredible"), 2},
        {"i WWWWW i", DT_WORDBREAK | DT_EDITCONTROL, widthOf("WW"), widthOf("WW"), 4},
        {"one two three", DT_WORDBREAK, 0, widthOf("one two three"), 1},
        {"one two three", 0, 10, widthOf("one two three"), 1},
        {"one\r\n\ntwo\n", 0, 10, widthOf("two"), 3},
        {"one\ntwo", DT_SINGLELINE | DT_WORDBREAK, 10, widthOf("one two"), 1},
        {"", DT_WORDBREAK, 10, 0, 1},
    };
    for (const auto& [text, format, room, width, lines] : cases) {
        // With DT_CALCRECT nothing is drawn. The left and top sides stay, and the other two are
        // moved to fit the text.
        const RECT box = canvas.Draw(text, {5, 7, 5 + room, 7}, format | DT_CALCRECT);
        EXPECT_EQ(Print(box), Print({5, 7, 5 + width, 7 + lines * line})) << text << room;
    }
}

TEST(Text, IsAlignedAndClippedInItsRectangle) {
    const LOGFONTA font = Describe("DejaVu Sans", -11);
    const SIZE size = CTextCanvas(font).Measure("xix");
    const RECT room{20, 10, 120, 90};
    // The positions follow from the room: its centre is at (20 + 120) / 2 = 70 and (10 + 90) / 2 =
    // 50. The last case expects DT_BOTTOM to work without DT_SINGLELINE too.
    const struct {
        UINT format;
        int left, top;
    } cases[] = {
        {DT_LEFT | DT_TOP | DT_SINGLELINE, 20, 10},
        {DT_CENTER | DT_VCENTER | DT_SINGLELINE, 70 - size.cx / 2, 50 - size.cy / 2},
        {DT_RIGHT | DT_BOTTOM | DT_SINGLELINE, 120 - size.cx, 90 - size.cy},
        {DT_RIGHT | DT_BOTTOM | DT_WORDBREAK, 120 - size.cx, 90 - size.cy},
    };
    for (const auto& [format, left, top] : cases) {
        const CTextCanvas canvas(font, 200, 100);
        const CTextCanvas expected(font, 200, 100);
        canvas.Draw("xix", room, format);
        // The same word at a computed position serves as the reference, because the ink does not
        // start exactly at the corner of the text.
        expected.Write(left, top, "xix");
        EXPECT_NEAR(canvas.GetInk().left, expected.GetInk().left, 1) << format;
        EXPECT_NEAR(canvas.GetInk().top, expected.GetInk().top, 1) << format;
    }

    const CTextCanvas canvas(font, 200, 100);
    canvas.Draw("many words that leave their rectangle on all sides", {50, 40, 70, 60},
                DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    // The first text is too wide on both sides, and this one is too wide and too high, so it would
    // leave at the left and the top. Together, the two rectangles span {50, 40, 100, 60}.
    canvas.Draw("many words\nthat leave\ntheir rectangle", {80, 40, 100, 60}, DT_RIGHT | DT_BOTTOM);
    EXPECT_TRUE(Contains({50, 40, 100, 60}, canvas.GetInk())) << Print(canvas.GetInk());
    // Shows that the second text was drawn and not clipped away completely.
    EXPECT_GT(canvas.GetInk().right, 95);
    canvas.Write(10, 10, "x");
    EXPECT_LT(canvas.GetInk().left, 20) << "the clip region is restored";
}

TEST(Text, SizesAreLimited) {
    LOGFONTA font = Describe("DejaVu Sans", 1'000'000);
    font.lfWidth = -2'000'000'000;
    const CTextCanvas canvas(font);
    // There is nothing to compare for these calls: they have to return although positions and
    // sizes are near the limits of an int.
    canvas.Write(-2'000'000'000, 2'000'000'000, kText);
    canvas.Write(-500, -500, kText);
    canvas.Draw(kText, {-2'000'000'000, -2'000'000'000, 2'000'000'000, 2'000'000'000},
                DT_RIGHT | DT_BOTTOM);
    // The height of a million is reduced to 1000, and the width is limited as well.
    EXPECT_EQ(canvas.Measure("x").cy, 1000);
    EXPECT_LT(canvas.Measure("x").cx, 2000);
    EXPECT_FALSE(GetTextExtentPoint32A(canvas.GetDC(), nullptr, 3, nullptr));

    font = Describe("DejaVu Sans");
    font.lfEscapement = -450;
    font.lfUnderline = 1;
    const CTextCanvas far(font);
    // The origin and the position below add up to -1, although each is at the end of its range.
    // The text starts just outside the corner and, turned clockwise by 45 degrees, runs into the
    // bitmap.
    OffsetViewportOrgEx(far.GetDC(), INT32_MIN, INT32_MIN);
    far.Write(INT32_MAX, INT32_MAX, kText);
}
