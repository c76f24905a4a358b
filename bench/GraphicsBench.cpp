#include "bench/Compare.h"
#include "platform/Gdi.h"

#include <random>

#include <pixman.h>

namespace {

constexpr int kWidth = 1000;
constexpr int kHeight = 600;

/// A picture like a skin's: opaque, clear and half-transparent parts, premultiplied.
void FillPicture(DWORD* pixels) {
    std::mt19937 random(1);
    for (int i = 0; i < kWidth * kHeight; ++i) {
        const int part = i % kWidth / 100 % 4;
        const DWORD alpha = part == 0 ? 0 : part == 1 ? 255 : random() % 256;
        DWORD pixel = alpha << 24;
        for (int shift = 0; shift < 24; shift += 8) pixel |= random() % (alpha + 1) << shift;
        pixels[i] = pixel;
    }
}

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
    const auto wrap = [](const CPicture& picture) {
        return pixman_image_create_bits(PIXMAN_a8r8g8b8, kWidth, kHeight, picture.pixels,
                                        kWidth * 4);
    };
    pixman_image_t* const theirSource = wrap(source);
    pixman_image_t* const theirTarget = wrap(target);
    Compare(
        state,
        [&] {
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

}  // namespace
