/*
 * Compares four kinds of drawing with other libraries: blending a picture and repeating a tile
 * with pixman, and writing text and stroking a long curve with Cairo. Each benchmark prepares the
 * same input for both sides before `Compare` starts, so only the drawing is timed. The random
 * generators have fixed seeds, which gives each run the same pictures and curves.
 */
#include "bench/Compare.h"
#include "graphics/Color.h"
#include "graphics/DrawSurface.h"
#include "graphics/FloatPoint.h"
#include "graphics/GdiBitmap.h"
#include "graphics/ImageDrawers.h"
#include "platform/gdi/GdiText.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include <cairo.h>
#include <pixman.h>

namespace {

constexpr int kWidth = 1000;
constexpr int kHeight = 600;

/// Writes a picture like those of skins, with opaque, transparent and half-transparent parts. The
/// colours are premultiplied.
void FillPicture(DWORD* pixels) {
    std::mt19937 random(1);
    for (int i = 0; i < kWidth * kHeight; ++i) {
        // The picture consists of stripes 100 pixels wide, in groups of four: one transparent, one
        // opaque and two with random alpha. Column 250 has part 2, for example, and column 450 has
        // part 0 again.
        const int part = i % kWidth / 100 % 4;
        const DWORD alpha = part == 0 ? 0 : part == 1 ? 255 : random() % 256;
        DWORD pixel = alpha << 24;
        // The remainder keeps each colour from exceeding alpha, as premultiplied pixels require.
        // With an alpha of 0, the whole pixel becomes 0.
        for (int shift = 0; shift < 24; shift += 8) pixel |= random() % (alpha + 1) << shift;
        pixels[i] = pixel;
    }
}

// A bitmap of 32 bits per pixel, selected into its own device context. `pixels` points directly
// into the bitmap's memory, so it is valid only as long as this object.
class CPicture {
public:
    CPicture() : dc(CreateCompatibleDC(nullptr)) {
        const BITMAPINFO info{kWidth, kHeight, 32, {}};
        bitmap_ = CreateDIBSection(&info);
        SelectObject(dc, bitmap_);
        BITMAP description;
        GetObject(bitmap_, &description);
        pixels = static_cast<DWORD*>(description.bmBits);
    }
    ~CPicture() {
        // The context goes first, since GDI does not delete a bitmap that is still selected into
        // one.
        DeleteDC(dc);
        DeleteObject(bitmap_);
    }

    const HDC dc;
    DWORD* pixels;

private:
    HBITMAP bitmap_;
};

void BlendPicture(benchmark::State& state) {
    CPicture source;
    CPicture target;
    FillPicture(source.pixels);
    FillPicture(target.pixels);
    // The pixman image uses the picture's own memory, so both sides read the same source and blend
    // into the same target. The last argument is the length of a row in bytes.
    const auto wrap = [](const CPicture& picture) {
        return pixman_image_create_bits(PIXMAN_a8r8g8b8, kWidth, kHeight, picture.pixels,
                                        kWidth * 4);
    };
    pixman_image_t* const theirSource = wrap(source);
    pixman_image_t* const theirTarget = wrap(target);
    Compare(
        state,
        [&] {
            // The constant opacity of 255 changes nothing, so only the alpha of each pixel counts,
            // as with `PIXMAN_OP_OVER`.
            AlphaBlend(target.dc, 0, 0, kWidth, kHeight, source.dc, 0, 0, kWidth, kHeight,
                       {255, AC_SRC_ALPHA});
        },
        [&] {
            pixman_image_composite32(PIXMAN_OP_OVER, theirSource, nullptr, theirTarget, 0, 0, 0, 0,
                                     0, 0, kWidth, kHeight);
        });
    pixman_image_unref(theirSource);
    pixman_image_unref(theirTarget);
}
BENCHMARK(BlendPicture)->Unit(benchmark::kMicrosecond);

/// Fills the background of a window with a repeated picture of `size` x `size` pixels.
void DrawTiles(benchmark::State& state) {
    using namespace Orvel::Graphics;
    const int size = static_cast<int>(state.range(0));
    CDIBBitmap picture({size, size}, 32);
    // Alpha is 128, and the colours 64, 32 and 16 do not exceed it, so the pixel is valid in
    // premultiplied form.
    std::fill_n(static_cast<DWORD*>(picture.GetBits()), size * size, 0x80402010);
    const CDIBBitmap bitmap({800, 500}, 32);
    const auto target = bitmap.CreateSurface(nullptr);
    CImageGraphics background;
    background.SetAlphaImage(*picture.CreateImage(), nullptr);
    background.SetMode(CImageGraphics::kRepeat);
    background.SetSize({800, 500});

    const auto wrap = [](CDIBBitmap& image) {
        return pixman_image_create_bits(
            PIXMAN_a8r8g8b8, image.GetSize().GetWidth(), image.GetSize().GetHeight(),
            static_cast<std::uint32_t*>(image.GetBits()), image.GetSize().GetWidth() * 4);
    };
    CDIBBitmap theirBitmap({800, 500}, 32);
    pixman_image_t* const theirPicture = wrap(picture);
    pixman_image_t* const theirTarget = wrap(theirBitmap);
    // Without the repetition, pixman would treat everything outside the picture as transparent,
    // and draw only one tile.
    pixman_image_set_repeat(theirPicture, PIXMAN_REPEAT_NORMAL);
    Compare(
        state, [&] { background.Draw(*target, nullptr); },
        [&] {
            pixman_image_composite32(PIXMAN_OP_OVER, theirPicture, nullptr, theirTarget, 0, 0, 0, 0,
                                     0, 0, 800, 500);
        });
    pixman_image_unref(theirPicture);
    pixman_image_unref(theirTarget);
}
// Tiles of 1 and 4 pixels fill the target of 800 x 500 exactly. With 65, twelve whole tiles leave
// 20 columns and seven leave 45 rows, so the tiles at the edges are cut; those of 300 are cut too.
BENCHMARK(DrawTiles)->Arg(1)->Arg(4)->Arg(65)->Arg(300)->Unit(benchmark::kMicrosecond);

/// Draws the labels of a meter bridge, in ten columns.
void DrawTexts(benchmark::State& state) {
    std::vector<std::string> texts;
    for (int i = 0; i < 100; ++i) {
        texts.push_back("Band " + std::to_string(i));
        texts.push_back(std::to_string(-i) + ".5 dB");
    }
    const auto forEachText = [&texts](auto draw) {
        // Columns are 95 pixels apart and rows 25. Text 37, "-18.5 dB", is drawn at x = 665 and y
        // = 75. The last row starts at 475, so all 200 texts start within the picture.
        for (int i = 0; i < std::ssize(texts); ++i) draw(texts[i], i % 10 * 95, i / 10 * 25);
    };

    CPicture target;
    LOGFONTA description{};
    // A negative height sets the size of the characters without the internal leading. Cairo's font
    // size means the same, so it gets 12 below.
    description.lfHeight = -12;
    std::strcpy(description.lfFaceName, "DejaVu Sans");
    const HFONT font = CreateFontIndirectA(&description);
    SelectObject(target.dc, font);
    DeleteObject(font);
    // The text must not fill its background, since Cairo draws only the glyphs.
    SetBkMode(target.dc, TRANSPARENT);

    cairo_surface_t* const surface =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, kWidth, kHeight);
    cairo_t* const cairo = cairo_create(surface);
    cairo_select_font_face(cairo, description.lfFaceName, CAIRO_FONT_SLANT_NORMAL,
                           CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(cairo, -description.lfHeight);

    Compare(
        state,
        [&] {
            forEachText([&](const std::string& text, int x, int y) {
                TextOutA(target.dc, x, y, text.data(), static_cast<int>(text.size()));
            });
        },
        [&] {
            forEachText([&](const std::string& text, int x, int y) {
                // `TextOutA` takes the top of the text by default, but Cairo takes the baseline,
                // so y moves down by the font size of 12.
                cairo_move_to(cairo, x, y - description.lfHeight);
                cairo_show_text(cairo, text.c_str());
            });
        });
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}
BENCHMARK(DrawTexts)->Unit(benchmark::kMicrosecond);

/// Draws a curve with peaks and noise, with ten points for each column of pixels.
void DrawSpectrum(benchmark::State& state) {
    using namespace Orvel::Graphics;
    std::mt19937 random(1);
    std::vector<C2DFloatPoint> points;
    for (int i = 0; i < 8000; ++i) {
        // The high power makes the peaks narrow: where the sine is 0.9, only about 4 of the 250
        // pixels remain. With up to 39 pixels of noise, y stays between 61 and 350, inside the
        // bitmap.
        const double peaks = std::pow(std::abs(std::sin(i / 250.0)), 40) * 250;
        points.emplace_back(i / 10.0F, static_cast<float>(350 - peaks - random() % 40));
    }

    const CDIBBitmap bitmap({800, 400}, 32);
    const auto target = bitmap.CreateSurface(nullptr);
    target->SetColor({255, 255, 255});

    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, 800, 400);
    cairo_t* const cairo = cairo_create(surface);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_set_line_width(cairo, 1);

    Compare(
        state, [&] { target->DrawPolylineAntialiased(points.data(), std::ssize(points)); },
        [&] {
            // The path must be built again in each run, because `cairo_stroke` clears it.
            for (const C2DFloatPoint& point : points) {
                cairo_line_to(cairo, point.GetX(), point.GetY());
            }
            cairo_stroke(cairo);
        });
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}
BENCHMARK(DrawSpectrum)->Unit(benchmark::kMicrosecond);

}  // namespace
