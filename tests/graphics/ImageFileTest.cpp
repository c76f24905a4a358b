/*
 * Loads PNG and BMP files through LoadBitmapFile and compares the bitmaps with expected pixels,
 * whose colours are premultiplied by alpha. The tests write their pictures to a temporary folder,
 * partly through libpng and partly byte by byte, so that odd formats and cut files can be made.
 * Most results pass through TakePixels, which also deletes the bitmap. Further tests watch the
 * open files and the peak memory of the process.
 */
#include "graphics/ImageFile.h"

#include "graphics/DrawSurface.h"
#include "graphics/GdiBitmap.h"
#include "graphics/GdiImage.h"
#include "graphics/ImageUtilities.h"
#include "graphics/Pixels32.h"
#include "tests/Canvas.h"
#include "tests/graphics/PictureFile.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <iterator>
#include <memory>

#include <sys/resource.h>

using namespace Orvel::Graphics;

namespace {

/// Deletes the bitmap and returns its pixels, from the top row down. Each has its alpha in the
/// highest byte, then red, green and blue.
std::vector<DWORD> TakePixels(HBITMAP bitmap) {
    // GetPixels32 yields the lowest row first, so the loop walks back from the end one row at a
    // time. The pixels are copied before the bitmap is deleted.
    const auto pixels = GetPixels32(bitmap);
    const int width = GetBitmapSize(bitmap).GetWidth();
    std::vector<DWORD> rows;
    for (auto row = pixels.end(); row != pixels.begin(); row -= width) {
        rows.insert(rows.end(), row - width, row);
    }
    DeleteObject(bitmap);
    return rows;
}

int CountOpenFiles() {
    // The iterator itself holds a descriptor that is listed too. It adds one to each count, so
    // differences between two counts stay right.
    return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {});
}

/// An uncompressed bitmap file of 2 x 2 pixels.
std::string MakeBmp(int bitsPerPixel, const std::string& pixels) {
    std::string file(54, '\0');
    const auto put = [&file](int at, unsigned value) {
        // Stores the lowest byte first: a file size of 70 becomes 46 00 00 00.
        for (int i = 0; i < 4; ++i) file[at + i] = static_cast<char>(value >> 8 * i);
    };
    file[0] = 'B';
    file[1] = 'M';
    put(2, 54 + pixels.size());
    put(10, 54);
    put(14, 40);
    put(18, 2);
    put(22, 2);
    // The fields that are not set stay 0, among them the compression, which marks the pixels as
    // uncompressed.
    file[26] = 1;
    file[28] = static_cast<char>(bitsPerPixel);
    return file + pixels;
}

}  // namespace

TEST(ImageFile, PngsArePremultiplied) {
    const CTemporaryFolder folder;
    bool hasAlpha = false;
    const std::string path = folder.Write("a.PNG", GetSmallPng());
    const std::vector<DWORD> pixels = TakePixels(LoadBitmapFile(path.c_str(), &hasAlpha));
    EXPECT_TRUE(hasAlpha);
    // Premultiplied colour bytes never exceed the alpha byte: 0x80800080 has alpha, red and blue
    // at 0x80, which is full red and blue at half opacity.
    EXPECT_EQ(pixels, (std::vector<DWORD>{0x80800080, 0xFF0A141E, 0x00000000, 0x00000000,
                                          0x01000000, 0xFEC86432}));

    // hasAlpha is still true from the first picture, so the loader must write false itself.
    const std::string opaque = WritePng(folder, "opaque.png", 1, 1, {0xFF0A141E});
    EXPECT_EQ(TakePixels(LoadBitmapFile(opaque.c_str(), &hasAlpha)), std::vector{0xFF0A141EU});
    EXPECT_FALSE(hasAlpha);
}

TEST(ImageFile, LoadsEveryKindOfPng) {
    // Pictures of 2 x 1 pixels. The test above covers RGB with alpha.
    struct CKind {
        int colorType, depth;
        bool transparentFirst;
        std::string row;
        std::vector<DWORD> pixels;
    };
    // Samples below 8 bits share a byte, the left pixel in the high bits: 0x60 at depth 2 holds 1
    // and 2, which scale to 0x55 and 0xAA. 16-bit samples keep their high byte, so 0x1234 becomes
    // 0x12.
    const CKind kinds[] = {
        {PNG_COLOR_TYPE_GRAY, 1, false, "\x40", {0xFF000000, 0xFFFFFFFF}},
        {PNG_COLOR_TYPE_GRAY, 2, false, "\x60", {0xFF555555, 0xFFAAAAAA}},
        {PNG_COLOR_TYPE_GRAY, 8, true, "\x07\x80", {0x00000000, 0xFF808080}},
        {PNG_COLOR_TYPE_GRAY, 16, false, "\x12\x34\x56\x78", {0xFF121212, 0xFF565656}},
        {PNG_COLOR_TYPE_GRAY_ALPHA, 8, false, "\xFF\x80\x80\xFF", {0x80808080, 0xFF808080}},
        {PNG_COLOR_TYPE_RGB, 8, false, "\x01\x02\x03\x04\x05\x06", {0xFF010203, 0xFF040506}},
        {PNG_COLOR_TYPE_PALETTE, 4, true, "\x01", {0x00000000, 0xFF040506}},
    };
    const CTemporaryFolder folder;
    int number = 0;
    for (const CKind& kind : kinds) {
        const std::string name = std::to_string(number++) + ".png";
        // The empty file yields the path that the loader takes, while fopen needs the native path
        // of the same file.
        const std::string path = folder.Write(name, "");
        std::FILE* const file = std::fopen(folder.GetNative(name).c_str(), "wb");
        png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
        png_infop info = png_create_info_struct(png);
        png_init_io(png, file);
        png_set_IHDR(png, info, 2, 1, kind.depth, kind.colorType, PNG_INTERLACE_ADAM7, 0, 0);
        const png_color palette[] = {{1, 2, 3}, {4, 5, 6}};
        if (kind.colorType == PNG_COLOR_TYPE_PALETTE) png_set_PLTE(png, info, palette, 2);
        // Palette pictures use this alpha, which makes entry 0 transparent. Grey ones use the
        // colour below, which makes the level 7 transparent.
        png_byte alphas[] = {0};
        png_color_16 transparent{0, 0, 0, 0, 7};
        if (kind.transparentFirst) png_set_tRNS(png, info, alphas, 1, &transparent);
        png_write_info(png, info);
        // An interlaced picture is written in several passes, and libpng wants every row again in
        // each of them. It picks the pixels of the pass itself.
        const int passes = png_set_interlace_handling(png);
        for (int pass = 0; pass < passes; ++pass) {
            png_write_row(png, reinterpret_cast<png_const_bytep>(kind.row.data()));
        }
        png_write_end(png, info);
        png_destroy_write_struct(&png, &info);
        std::fclose(file);

        bool hasAlpha = false;
        EXPECT_EQ(TakePixels(LoadBitmapFile(path.c_str(), &hasAlpha)), kind.pixels) << name;
        // In the table only the first pixel is ever translucent, so its alpha byte decides.
        EXPECT_EQ(hasAlpha, kind.pixels[0] >> 24 != 255) << name;
    }
}

TEST(ImageFile, LeaksNothingOfDamagedPngs) {
    const CTemporaryFolder folder;
    const std::string whole = GetSmallPng();
    const int before = CountOpenFiles();
    for (std::size_t length = 0; length <= whole.size(); ++length) {
        // Each cut overwrites the same file, from an empty one up to the whole picture. Every
        // failed load must also close its file, which the count at the end shows.
        const std::string path = folder.Write("cut.png", whole.substr(0, length));
        const HBITMAP bitmap = LoadBitmapFile(path.c_str(), nullptr);
        EXPECT_EQ(bitmap != nullptr, length >= 74) << length;
        DeleteObject(bitmap);
    }
    // 60000 x 60000 pixels.
    std::string huge = whole;
    // Width and height follow the 8 bytes of signature and the 8 bytes of chunk length and type,
    // highest byte first: 0xEA60 is 60000. At 4 bytes per pixel this would take 14.4 billion
    // bytes, more than 32 bits can count.
    huge.replace(16, 8, std::string("\0\0\xEA\x60\0\0\xEA\x60", 8));
    // The checksum of the header must match the new size, or the file would be refused for that
    // reason instead.
    huge.replace(29, 4, "\x80\xD2\x75\x42");
    EXPECT_EQ(LoadBitmapFile(folder.Write("huge.png", huge).c_str(), nullptr), nullptr);
    EXPECT_EQ(LoadBitmapFile(folder.GetPath("none.png").c_str(), nullptr), nullptr);
    EXPECT_EQ(LoadBitmapFile("", nullptr), nullptr);
    EXPECT_EQ(LoadBitmapFile(nullptr, nullptr), nullptr);
    EXPECT_EQ(CountOpenFiles(), before);
}

TEST(ImageFile, SkipsCompressedTexts) {
    // Equal letters pack into a tiny chunk. With the 40 copies below, the file holds 41 texts that
    // would unpack to 287 million bytes.
    std::string text(7'000'000, 'a');
    png_text packed{};
    packed.compression = PNG_TEXT_COMPRESSION_zTXt;
    packed.key = const_cast<char*>("Comment");
    packed.text = text.data();
    packed.text_length = text.size();

    std::string file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    const auto append = [](png_structp png, png_bytep bytes, std::size_t count) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(bytes, bytes + count);
    };
    png_set_write_fn(png, &file, append, nullptr);
    png_set_IHDR(png, info, 1, 1, 8, PNG_COLOR_TYPE_GRAY, 0, 0, 0);
    png_set_text(png, info, &packed, 1);
    png_write_info(png, info);
    // So far libpng has written just the signature, the header and the text. As it hands its bytes
    // to the callback, the copies land before the image data, where the loader has to pass them.
    const std::string chunk = file.substr(33);  // after the signature and the header
    for (int i = 0; i < 40; ++i) file += chunk;
    png_write_row(png, reinterpret_cast<png_const_bytep>("\x80"));
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);

    const CTemporaryFolder folder;
    const std::string path = folder.Write("texts.png", file);
    const auto getPeak = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss;
    };
    // The peak never falls, so it is read after the text and the file have been built, to leave
    // their memory out of the difference.
    const long before = getPeak();
    EXPECT_EQ(TakePixels(LoadBitmapFile(path.c_str(), nullptr)), std::vector{0xFF808080U});
    EXPECT_LT(getPeak() - before, 50'000) << "kilobytes";
}

TEST(ImageFile, LoadsBmpFiles) {
    const CTemporaryFolder folder;
    // The lower row comes first, and each row is padded to a multiple of 4 bytes.
    const std::string row24("\x01\x02\x03\x04\x05\x06\0\0", 8);
    // The bytes of a pixel are blue, green, red, so 01 02 03 is read as 0xFF030201. The explicit
    // length keeps the zeros of the padding in the string.
    const std::string whole = MakeBmp(24, row24 + row24);
    bool hasAlpha = true;
    const std::string path = folder.Write("a.png.bmp", whole);
    EXPECT_EQ(TakePixels(LoadBitmapFile(path.c_str(), &hasAlpha)),
              (std::vector<DWORD>{0xFF030201, 0xFF060504, 0xFF030201, 0xFF060504}));
    EXPECT_FALSE(hasAlpha);
    // Even a file that lacks just its last byte must be refused.
    for (std::size_t length = 0; length < whole.size(); ++length) {
        const std::string cut = folder.Write("cut.bmp", whole.substr(0, length));
        EXPECT_EQ(LoadBitmapFile(cut.c_str(), nullptr), nullptr) << length;
    }

    // 8-bit files keep their depth and their palette, which has three colours here.
    const std::string colors("\0\0\0\0\x1E\x14\x0A\0\xFF\xFF\xFF\0", 12);
    std::string indexed = MakeBmp(8, colors + std::string("\0\1\0\0\2\1\0\0", 8));
    // The palette lies between the headers and the pixels, so these start 12 bytes later than
    // MakeBmp wrote.
    indexed[10] = 54 + 12;
    // The number of palette entries. A 0 here would stand for all 256.
    indexed[46] = 3;
    const HBITMAP bitmap = LoadBitmapFile(folder.Write("c.bmp", indexed).c_str(), &hasAlpha);
    EXPECT_EQ(DescribeBitmap(bitmap).bmBitsPixel, 8);
    EXPECT_FALSE(hasAlpha);
    const CSharedImage image(bitmap);
    const CDIBBitmap page({2, 2}, 32);
    auto surface = page.CreateSurface(nullptr);
    DrawImageAlphaAt(image, *surface, {0, 0}, 255);
    // Drawing on a 32-bit page turns the palette indices into colours. Unlike the result of
    // TakePixels, these pixels start with the lower row.
    const auto drawn = GetPixels32(page.GetHandle());
    EXPECT_EQ(std::vector<DWORD>(drawn.begin(), drawn.end()),
              (std::vector<DWORD>{0xFF000000, 0xFF0A141E, 0xFFFFFFFF, 0xFF0A141E}));

    // Here the fourth byte is the alpha: red 0xFF at alpha 0x80 becomes 0x80800000, and white at
    // alpha 0 becomes 0.
    const std::string row32("\x00\x00\xFF\x80\xFF\xFF\xFF\x00", 8);
    const std::string clear = folder.Write("b.bmp", MakeBmp(32, row32 + row32));
    EXPECT_EQ(TakePixels(LoadBitmapFile(clear.c_str(), &hasAlpha)),
              (std::vector<DWORD>{0x80800000, 0, 0x80800000, 0}));
    EXPECT_TRUE(hasAlpha);
}
