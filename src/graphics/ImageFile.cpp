#include "graphics/ImageFile.h"

#include "core/Paths.h"
#include "core/TextUtilities.h"
#include "graphics/DIBPixels.h"
#include "graphics/Pixels32.h"
#include "platform/Files.h"

#include <csetjmp>
#include <memory>
#include <vector>

#include <png.h>

namespace Orvel::Graphics {

namespace {

/// Decodes one PNG file into the bytes blue, green, red and alpha.
class CPngReader {
public:
    explicit CPngReader(const char* path) : file_(Platform::OpenFile(path, "rb")) {
        // The library's default error functions would write to the host's standard error.
        png_ = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, Fail, [](auto, auto) {});
        if (png_) info_ = png_create_info_struct(png_);
    }
    ~CPngReader() {
        png_destroy_read_struct(&png_, &info_, nullptr);
        if (file_) std::fclose(file_);
    }
    CPngReader(const CPngReader&) = delete;
    CPngReader& operator=(const CPngReader&) = delete;

    bool ReadHeader() {
        if (!file_ || !info_) return false;
        if (setjmp(png_jmpbuf(png_))) return false;
        png_init_io(png_, file_);
        // Skip all chunks that are not needed: texts and colour profiles can unpack to gigabytes.
        png_set_keep_unknown_chunks(png_, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);
        png_read_info(png_, info_);
        SetTransformations();
        return true;
    }
    Core::C2DSize GetSize() const {
        return {static_cast<int>(png_get_image_width(png_, info_)),
                static_cast<int>(png_get_image_height(png_, info_))};
    }
    bool ReadRows(png_bytepp rows) {
        if (setjmp(png_jmpbuf(png_))) return false;
        png_read_image(png_, rows);
        return true;
    }

private:
    // After an error, the library jumps to the last `setjmp` above. No object with a destructor may
    // exist in between, since the jump would skip the destructor.
    [[noreturn]] static void Fail(png_structp png, png_const_charp) { png_longjmp(png, 1); }

    void SetTransformations() {
        // Converts palettes to colours, greys to 8 bits, and a transparent colour to alpha.
        png_set_expand(png_);
        png_set_strip_16(png_);
        png_set_gray_to_rgb(png_);
        png_set_bgr(png_);
        png_set_filler(png_, 0xFF, PNG_FILLER_AFTER);
        png_set_interlace_handling(png_);
        png_read_update_info(png_, info_);
    }

    std::FILE* file_;
    png_structp png_;
    png_infop info_ = nullptr;
};

/// Returns whether any pixel is not opaque.
bool PremultiplyPixels(HBITMAP bitmap) {
    bool hasAlpha = false;
    for (DWORD& pixel : GetPixels32(bitmap)) {
        const DWORD alpha = pixel >> 24;
        if (alpha == 255) continue;
        hasAlpha = true;
        pixel = Premultiply(pixel, alpha);
    }
    return hasAlpha;
}

void Store(bool* flag, bool value) {
    if (flag) *flag = value;
}

}  // namespace

HBITMAP LoadBitmapFile(const char* path, bool* hasAlpha) {
    if (CoreUtilities::StringLength(path) == 0) return nullptr;
    Core::CCharString extension = CoreUtilities::GetFileExtension(path);
    extension.ToLower();
    return extension == ".png" ? LoadPngToDib(path, hasAlpha) : LoadBMPFile(path, hasAlpha);
}

HBITMAP LoadPngToDib(const char* path, bool* hasAlpha) {
    CPngReader reader(path);
    if (!reader.ReadHeader()) return nullptr;
    const HBITMAP bitmap = CreateDIB(reader.GetSize(), 32);
    if (!bitmap) return nullptr;

    const BITMAP description = DescribeBitmap(bitmap);
    std::vector<png_bytep> rows(description.bmHeight);
    auto* row = static_cast<png_bytep>(description.bmBits);
    for (auto i = rows.rbegin(); i != rows.rend(); ++i, row += description.bmWidthBytes) *i = row;
    if (!reader.ReadRows(rows.data())) {
        DeleteObject(bitmap);
        return nullptr;
    }
    Store(hasAlpha, PremultiplyPixels(bitmap));
    return bitmap;
}

HBITMAP LoadBMPFile(const char* path, bool* hasAlpha) {
    const HBITMAP bitmap = LoadImageA(path);
    const bool has32Bits = DescribeBitmap(bitmap).bmBitsPixel == 32;
    Store(hasAlpha, has32Bits);
    if (!has32Bits) return ConvertTo32BitDIB(bitmap);
    PremultiplyPixels(bitmap);
    return bitmap;
}

HBITMAP ConvertTo32BitDIB(HBITMAP bitmap) {
    if (DescribeBitmap(bitmap).bmBitsPixel != 24) return bitmap;
    const HBITMAP converted = CreateDIB(GetBitmapSize(bitmap), 32);
    if (!converted) return bitmap;

    const CDIB24BGRIterator from(bitmap);
    const CDIB32BGRIterator to(converted);
    const Core::C2DRectangle bounds = from.GetBounds();
    for (int y = 0; y < bounds.GetHeight(); ++y) {
        for (int x = 0; x < bounds.GetWidth(); ++x) to.Write(x, y, 0xFF000000 | from.Read(x, y));
    }
    DeleteObject(bitmap);
    return converted;
}

}  // namespace Orvel::Graphics
