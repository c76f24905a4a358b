#pragma once

#include "platform/gdi/Gdi.h"

#include <string>

#include <gtest/gtest.h>
#include <png.h>

/// If the current test has failed, saves the bitmap as a PNG file in the folder in which the tests
/// run.
inline void ShowFailure(HBITMAP bitmap) {
    BITMAP description;
    if (!testing::Test::HasFailure() || !GetObject(bitmap, &description)) return;

    BITMAPINFO info{description.bmWidth, description.bmHeight, 32, {}};
    const HBITMAP copy = CreateDIBSection(&info);
    const HDC from = CreateCompatibleDC(nullptr);
    const HDC to = CreateCompatibleDC(nullptr);
    SelectObject(from, bitmap);
    SelectObject(to, copy);
    BitBlt(to, 0, 0, info.biWidth, info.biHeight, from, 0, 0);

    if (GetObject(copy, &description)) {
        static int count = 0;
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        const std::string name = std::string(test.test_suite_name()) + '.' + test.name() + '-' +
                                 std::to_string(++count) + ".png";
        png_image picture{};
        picture.version = PNG_IMAGE_VERSION;
        picture.width = info.biWidth;
        picture.height = info.biHeight;
        picture.format = PNG_FORMAT_BGRA;
        png_image_write_to_file(&picture, name.c_str(), 0, description.bmBits,
                                -description.bmWidthBytes, nullptr);
    }
    DeleteDC(from);
    DeleteDC(to);
    DeleteObject(copy);
}

/// An empty bitmap for tests to draw on, with its device context. The bitmap is saved as a PNG file
/// if the test fails.
class CCanvas {
public:
    CCanvas(int width, int height, int bitsPerPixel = 32) : dc_(CreateCompatibleDC(nullptr)) {
        BITMAPINFO info{width, height, static_cast<WORD>(bitsPerPixel), {}};
        // With 1 bit, the colours are black and white, with 8 bits levels of grey.
        for (int i = 0; i < 256; ++i) {
            const BYTE level = static_cast<BYTE>(bitsPerPixel == 1 ? i * 255 : i);
            info.bmiColors[i] = {level, level, level, 0};
        }
        bitmap_ = CreateDIBSection(&info);
        SelectObject(dc_, bitmap_);
    }

    ~CCanvas() {
        ShowFailure(bitmap_);
        DeleteDC(dc_);
        DeleteObject(bitmap_);
    }

    CCanvas(const CCanvas&) = delete;
    CCanvas& operator=(const CCanvas&) = delete;

    HDC GetDC() const { return dc_; }
    HBITMAP GetBitmap() const { return bitmap_; }

    /// Returns a pixel of a 32-bit bitmap, as alpha, red, green and blue.
    DWORD& At(int x, int y) const {
        BITMAP bitmap;
        GetObject(bitmap_, &bitmap);
        return static_cast<DWORD*>(bitmap.bmBits)[(bitmap.bmHeight - 1 - y) * bitmap.bmWidth + x];
    }

    void Fill(COLORREF color) const {
        const LOGBRUSH description{color};
        const HBRUSH brush = CreateBrushIndirect(&description);
        const RECT everything{-10000, -10000, 10000, 10000};
        FillRect(dc_, &everything, brush);
        DeleteObject(brush);
    }

private:
    HDC dc_;
    HBITMAP bitmap_;
};
