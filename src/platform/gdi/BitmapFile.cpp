/*
 * Turns the bytes of a bitmap file into a `CBitmapObject`. `LoadImageA` reads the whole file into
 * memory, `ReadBitmap` hands the bytes to a `CBitmapFile`, and the constructor picks the numbers
 * out of the header. `Read` checks these numbers first, because the later steps use them as sizes
 * and offsets. It then creates the bitmap and fills it, either from runs or row by row. A file
 * that fails a check gives a null pointer.
 */
#include "platform/gdi/BitmapFile.h"

#include "platform/Files.h"
#include "platform/gdi/GdiPixels.h"

#include <cstdlib>
#include <cstring>
#include <utility>

using namespace Platform;

namespace {

// The positions of the header's numbers in the file.
constexpr std::size_t kPixelStart = 10;
constexpr std::size_t kHeader = 14;
constexpr std::size_t kWidth = 18;
constexpr std::size_t kHeight = 22;
constexpr std::size_t kDepth = 28;
constexpr std::size_t kCompression = 30;
constexpr std::size_t kColorCount = 46;
// The masks directly follow a header of 40 bytes (14 + 40 = 54), while longer headers contain them
// at the same position. One offset therefore serves both.
constexpr std::size_t kMasks = 54;

constexpr DWORD kShortestHeader = 40;
/// Headers of at least this length have a mask for the alpha.
constexpr DWORD kHeaderWithAlpha = 56;

constexpr DWORD kUncompressed = 0;
constexpr DWORD kRunsOf8Bits = 1;
constexpr DWORD kRunsOf4Bits = 2;
constexpr DWORD kColorMasks = 3;
constexpr DWORD kColorAndAlphaMasks = 6;

/// The bits of a pixel that belong to each channel.
struct CMasks {
    DWORD red, green, blue, alpha;
};

/// The meaning of the byte after a run length of 0. A higher value is the number of single pixels
/// that follow.
enum EEscape { kEndOfRow, kEndOfPicture, kMove };

// Scales the bits under the mask to the range 0 to 255. The masked pixel and the mask have the
// same unused low bits, which the division cancels: with the mask 0x7C00, the pixel 0x4000 gives
// 16384 * 255 / 31744 = 131. The product needs 64 bits, because a mask in the top byte would
// overflow 32. An empty mask gives 0, which avoids a division by zero.
constexpr DWORD Extract(DWORD pixel, DWORD mask) {
    return mask ? static_cast<DWORD>(ULONGLONG{pixel & mask} * 255 / mask) : 0;
}

class CBitmapFile {
public:
    // The casts to `LONG` restore the sign of the width and height. Rows are padded to a multiple
    // of four bytes: 5 pixels of 24 bits take (120 + 31) / 32 * 4 = 16 bytes.
    explicit CBitmapFile(std::vector<BYTE> bytes)
        : bytes_(std::move(bytes)),
          header_(GetNumber(kHeader)),
          compression_(GetNumber(kCompression)),
          depth_(static_cast<int>(GetNumber(kDepth, 2))),
          width_(static_cast<LONG>(GetNumber(kWidth))),
          height_(static_cast<LONG>(GetNumber(kHeight))),
          rowBytes_((width_ * depth_ + 31) / 32 * 4) {}

    /// Returns null in the same cases as `LoadImageA`.
    std::shared_ptr<CBitmapObject> Read() const {
        // The order matters: `IsComplete` divides by `rowBytes_`, which would be 0 for a depth of
        // 0. `IsKnownKind` has ruled that out by then.
        if (!IsKnownKind() || !IsComplete()) return nullptr;
        const auto bitmap = CBitmapObject::Create(GetInfo());
        if (!bitmap) return nullptr;
        if (HasRuns()) {
            ReadRuns(*bitmap);
        } else {
            for (int row = 0; row < bitmap->GetHeight(); ++row) ReadRow(*bitmap, row);
        }
        return bitmap;
    }

private:
    /// Returns 0 if the number lies beyond the end of the file.
    DWORD GetNumber(std::size_t offset, std::size_t size = 4) const {
        // Starting from 0 keeps the upper bytes clear if `size` is less than 4. The file stores
        // the lowest byte first, as a little-endian processor does, so the bytes can be copied
        // unchanged.
        DWORD number = 0;
        if (offset + size <= bytes_.size()) std::memcpy(&number, &bytes_[offset], size);
        return number;
    }

    bool HasRuns() const { return compression_ == kRunsOf8Bits || compression_ == kRunsOf4Bits; }
    bool HasMasks() const { return compression_ != kUncompressed; }

    bool IsKnownKind() const {
        // Read as a number with the lowest byte first, the letters "BM" are 0x42 | 0x4D << 8 =
        // 0x4D42.
        if (GetNumber(0, 2) != ('B' | 'M' << 8) || header_ < kShortestHeader) return false;
        switch (depth_) {
            case 1:
            case 24:
                return compression_ == kUncompressed;
            case 4:
                return compression_ == kUncompressed || compression_ == kRunsOf4Bits;
            case 8:
                return compression_ == kUncompressed || compression_ == kRunsOf8Bits;
            case 16:
            case 32:
                return compression_ == kUncompressed || compression_ == kColorMasks ||
                       compression_ == kColorAndAlphaMasks;
            default:
                return false;
        }
    }

    // Uncompressed pictures must have all their rows, since `ReadRow` copies them without checking
    // the length. With 1000 bytes of pixels and rows of 16 bytes, up to 62 rows are accepted.
    // Dividing avoids a product that could overflow, and testing the width first keeps the divisor
    // above 0. Runs may end early, so a single byte is enough for them.
    bool IsComplete() const {
        const LONGLONG start = GetNumber(kPixelStart);
        const LONGLONG length = LONGLONG(bytes_.size()) - start;
        return width_ > 0 && start >= LONGLONG{kHeader} + header_ &&
               (HasRuns() ? length > 0 : std::abs(height_) <= length / rowBytes_);
    }

    // The height loses its sign here; `GetY` deals with the order of the rows. Pictures of 4 bits
    // get a bitmap of 8 bits, so that each pixel has its own byte.
    BITMAPINFO GetInfo() const {
        BITMAPINFO info{static_cast<LONG>(width_),
                        LimitToInt(std::abs(height_)),
                        static_cast<WORD>(depth_ == 4 ? 8 : depth_),
                        {}};
        if (depth_ > 8) return info;
        const DWORD max = 1U << depth_;
        const DWORD count = GetNumber(kColorCount);
        // A count of 0 stands for a full table. Larger counts are cut to what the depth can
        // address, so a picture of 4 bits that claims 300 colours gets 16. Colours beyond the end
        // of the file become 0.
        for (DWORD i = 0; i < (count ? std::min(count, max) : max); ++i) {
            const DWORD color = GetNumber(kHeader + header_ + 4 * i);
            std::memcpy(&info.bmiColors[i], &color, sizeof color);
        }
        return info;
    }

    CMasks GetMasks() const {
        const DWORD red = GetNumber(kMasks);
        const DWORD green = GetNumber(kMasks + 4);
        const DWORD blue = GetNumber(kMasks + 8);
        const bool hasAlpha = header_ >= kHeaderWithAlpha || compression_ == kColorAndAlphaMasks;
        return {red, green, blue, hasAlpha ? GetNumber(kMasks + 12) : ~(red | green | blue)};
    }

    /// Returns a pixel of 4 or 8 bits. `index` counts from the byte at `start`.
    BYTE ReadPixel(std::size_t start, int index) const {
        if (depth_ == 8) return static_cast<BYTE>(GetNumber(start + index, 1));
        // The first pixel of a byte is in the upper half: 0x12 holds pixel 1, then pixel 2.
        return GetNumber(start + index / 2, 1) >> (index % 2 ? 0 : 4) & 15;
    }

    /// Returns the row of the picture for a row of the file.
    int GetY(int row) const { return static_cast<int>(height_ < 0 ? row : height_ - 1 - row); }

    /// Pixels that the runs skip, or that a damaged file lacks, have the first colour.
    void ReadRuns(CBitmapObject& bitmap) const {
        // Moves can push `x` beyond the right edge. `write` then writes nothing until the next row
        // begins.
        LONGLONG x = 0;
        int row = 0;
        // Writes `count` pixels by repeating the `period` pixels at `start`. Stops at the right
        // edge.
        const auto write = [&](int count, std::size_t start, int period) {
            BYTE* const pixels = bitmap.GetRow(GetY(row));
            for (int i = 0; i < count && x < width_; ++i) {
                pixels[x++] = ReadPixel(start, i % period);
            }
        };
        std::size_t place = GetNumber(kPixelStart);
        // The row is checked before each command, because `write` uses it unchecked and a move can
        // lead below the last row.
        while (place < bytes_.size() && row < bitmap.GetHeight()) {
            const int length = static_cast<int>(GetNumber(place, 1));
            const int escape = static_cast<int>(GetNumber(place + 1, 1));
            place += 2;
            if (length > 0) {
                // The byte after the length holds one pixel of 8 bits or two of 4 bits, which
                // alternate. At 4 bits, the bytes 05 12 write 1, 2, 1, 2, 1.
                write(length, place - 1, 8 / depth_);
            } else if (escape == kEndOfRow) {
                x = 0;
                ++row;
            } else if (escape == kEndOfPicture) {
                return;
            } else if (escape == kMove) {
                x += GetNumber(place, 1);
                row += static_cast<int>(GetNumber(place + 1, 1));
                place += 2;
            } else {
                write(escape, place, escape);
                // Single pixels are padded to a multiple of two bytes: 3 pixels of 8 bits take (24
                // + 15) / 16 * 2 = 4 bytes.
                place += (escape * depth_ + 15) / 16 * 2;
            }
        }
    }

    void ReadRow(CBitmapObject& bitmap, int row) const {
        const std::size_t start = GetNumber(kPixelStart) + std::size_t(row * rowBytes_);
        const int y = GetY(row);
        if (HasMasks()) {
            ReadMaskedRow(bitmap, y, start);
        } else if (depth_ == 4) {
            for (int x = 0; x < width_; ++x) bitmap.GetRow(y)[x] = ReadPixel(start, x);
        } else {
            // The bitmap keeps the file's pixel format here, so a row is copied whole. This
            // includes the padding, for which the bitmap's row must have room.
            std::memcpy(bitmap.GetRow(y), &bytes_[start], std::size_t(rowBytes_));
        }
    }

    void ReadMaskedRow(CBitmapObject& bitmap, int y, std::size_t start) const {
        const CMasks masks = GetMasks();
        const std::size_t size = depth_ / 8;
        for (int x = 0; x < width_; ++x) {
            const DWORD pixel = GetNumber(start + x * size, size);
            // A picture without a mask for its alpha is opaque.
            const DWORD alpha = masks.alpha ? Extract(pixel, masks.alpha) : 255;
            const DWORD word = alpha << 24 | Extract(pixel, masks.red) << 16 |
                               Extract(pixel, masks.green) << 8 | Extract(pixel, masks.blue);
            WritePixels(bitmap, x, y, 1, &word);
        }
    }

    // This must stay the first member: the others are initialized in the order of their
    // declaration, and their values are read from these bytes.
    const std::vector<BYTE> bytes_;
    const DWORD header_;
    const DWORD compression_;
    const int depth_;
    const LONGLONG width_;
    /// Negative if the top row comes first.
    const LONGLONG height_;
    // The sizes have 64 bits so that neither the product of width and depth nor the absolute value
    // of the lowest 32-bit height overflows.
    const LONGLONG rowBytes_;
};

}  // namespace

std::vector<BYTE> Platform::ReadFile(const char* path) {
    constexpr long kLongest = 300'000'000;
    // The pointer closes the file on every return, and does not call `fclose` if the file could
    // not be opened.
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(OpenFile(path, "rb"), std::fclose);
    if (!file || std::fseek(file.get(), 0, SEEK_END) != 0) return {};
    const long length = std::ftell(file.get());
    // This also covers a failed `ftell`, which returns -1.
    if (length < 1 || length > kLongest) return {};

    std::vector<BYTE> bytes(length);
    std::rewind(file.get());
    // If fewer bytes arrive than the length promised, the vector is cut to those that were read.
    bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file.get()));
    return bytes;
}

std::shared_ptr<CBitmapObject> Platform::ReadBitmap(std::vector<BYTE> file) {
    return CBitmapFile(std::move(file)).Read();
}

HBITMAP LoadImageA(const char* path) { return ToHandle(ReadBitmap(ReadFile(path))); }
