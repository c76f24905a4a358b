/*
 * Turns cursor files into cursor objects and keeps track of the current cursor. Bytes pass from
 * the first cursor of the file to its first directory entry, then to the image, which becomes a
 * 32-bit picture with transparency. Parts outside the file come back empty and numbers as 0, so
 * damaged files end in null at a few checks. Cursors read from files belong to the locked system,
 * while system cursors are static.
 */
#include "platform/windowing/Cursors.h"

#include "platform/gdi/BitmapFile.h"
#include "platform/gdi/GdiPixels.h"
#include "platform/windowing/CursorObject.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <cstring>
#include <span>
#include <string_view>
#include <utility>

using namespace Platform;

namespace {

using Bytes = std::span<const BYTE>;

constexpr std::size_t kDirectory = 6;
constexpr std::size_t kEntry = 16;
constexpr std::size_t kPictureHeader = 40;
constexpr std::size_t kBitmapFileHeader = 14;

/// Returns nothing if the part is not completely inside the bytes.
Bytes GetPart(Bytes bytes, std::size_t offset, std::size_t size) {
    // Subtracts instead of adding `offset` and `size`, because a sum of large numbers from the
    // file could wrap around.
    return offset <= bytes.size() && size <= bytes.size() - offset ? bytes.subspan(offset, size)
                                                                   : Bytes();
}

/// Returns 0 if the number is not completely inside the bytes.
DWORD GetNumber(Bytes bytes, std::size_t offset, std::size_t size) {
    DWORD number = 0;
    const Bytes part = GetPart(bytes, offset, size);
    // Fills the low bytes first, as the file stores them: 02 00 becomes 2. `size` must be at most
    // 4.
    std::copy(part.begin(), part.end(), reinterpret_cast<BYTE*>(&number));
    return number;
}

/// Returns the first cursor of an animation, or the file itself if it is a single cursor.
Bytes FindFirstCursor(Bytes file) {
    constexpr std::string_view kAnimation = "RIFF";
    constexpr std::string_view kPicture = "icon";
    if (!std::ranges::equal(GetPart(file, 0, 4), kAnimation)) return file;
    const auto picture = std::ranges::search(file, kPicture).begin();
    // A chunk has a name of 4 bytes, a size of 4 bytes, then its data. If no name matches,
    // `offset` is the file's size, and the result is empty.
    const std::size_t offset = picture - file.begin();
    return GetPart(file, offset + 8, GetNumber(file, offset + 4, 4));
}

/// The image in a cursor file is a bitmap file without the file header. The pixels are followed by
/// a mask with the same number of rows, so the stored height is twice the real one.
std::shared_ptr<CBitmapObject> ReadPicture(Bytes image) {
    const int depth = static_cast<int>(GetNumber(image, 14, 2));
    const LONG height = static_cast<LONG>(GetNumber(image, 8, 4)) / 2;
    const DWORD colorCount = GetNumber(image, 32, 4);
    // Above 8 bits, pixels hold their colors directly. Otherwise a table precedes them, where a
    // count of 0 means the full table: 16 colors for 4 bits.
    const std::size_t colors = depth > 8 ? 0 : colorCount ? colorCount : std::size_t{1} << depth;
    const std::size_t pixels = kPictureHeader + 4 * colors;
    if (image.size() < pixels || GetNumber(image, 0, 4) != kPictureHeader || height < 1) {
        return nullptr;
    }
    std::vector<BYTE> file(kBitmapFileHeader + image.size());
    file[0] = 'B';
    file[1] = 'M';
    // Where the pixels start in the new file: for 4 bits and 16 colors, 14 + 40 + 64 = 118.
    const DWORD start = static_cast<DWORD>(kBitmapFileHeader + pixels);
    std::memcpy(&file[10], &start, sizeof start);
    std::ranges::copy(image, file.begin() + kBitmapFileHeader);
    // Replaces the doubled height, such as 64 by 32, so that the bitmap has only the color rows
    // and not the mask.
    std::memcpy(&file[kBitmapFileHeader + 8], &height, sizeof height);
    const std::shared_ptr<CBitmapObject> bitmap = ReadBitmap(std::move(file));
    if (!bitmap) return nullptr;

    const int width = bitmap->GetWidth();
    // Mask rows have one bit per pixel and are padded to 4 bytes: a width of 48 gives 79 / 32 * 4
    // = 8 bytes.
    const std::size_t maskRow = std::size_t(width + 31) / 32 * 4;
    const std::size_t colorRow = (std::size_t(width) * depth + 31) / 32 * 4;
    const Bytes mask = GetPart(image, pixels + colorRow * height, maskRow * height);
    const auto picture = CBitmapObject::Create({width, height, 32, {}});
    if (mask.empty() || !picture) return nullptr;
    for (int y = 0; y < height; ++y) {
        DWORD* const row = reinterpret_cast<DWORD*>(picture->GetRow(y));
        ReadPixels(*bitmap, 0, y, width, row);
        // The mask is stored from the bottom up: with 32 rows, row 0 of the picture uses the last
        // stored row, 31.
        const Bytes bits = mask.subspan(maskRow * (height - 1 - y), maskRow);
        for (int x = 0; x < width; ++x) {
            // The highest bit is the leftmost pixel: x = 10 is bit 5 of byte 1. A set bit makes
            // the pixel fully transparent.
            if (bits[x / 8] >> (7 - x % 8) & 1) row[x] = 0;
        }
    }
    return picture;
}

}  // namespace

HCURSOR LoadCursorA(int id) {
    static CCursor cursors[]{CCursor(IDC_ARROW),    CCursor(IDC_HAND),    CCursor(IDC_CROSS),
                             CCursor(IDC_WAIT),     CCursor(IDC_UPARROW), CCursor(IDC_SIZEALL),
                             CCursor(IDC_SIZEWE),   CCursor(IDC_SIZENS),  CCursor(IDC_SIZENWSE),
                             CCursor(IDC_SIZENESW), CCursor(IDC_NO),      CCursor(IDC_APPSTARTING),
                             CCursor(IDC_IBEAM)};
    // The static array gives each id the same handle on every call. Its cursors are not in the
    // system's list, so `DestroyCursor` cannot erase them.
    const auto found = std::ranges::find(cursors, id, &CCursor::systemId);
    return found == std::end(cursors) ? nullptr : &*found;
}

HCURSOR LoadCursorFromFileA(const char* path) {
    const std::vector<BYTE> file = ReadFile(path);
    return ReadCursor(file.data(), file.size());
}

HCURSOR Platform::ReadCursor(const BYTE* data, std::size_t size) {
    constexpr DWORD kCursor = 2;
    const Bytes file = FindFirstCursor({data, size});
    if (GetNumber(file, 2, 2) != kCursor || GetNumber(file, 4, 2) < 1) return nullptr;
    const Bytes entry = GetPart(file, kDirectory, kEntry);
    // The entry holds the image's size at 8 and its offset at 12. A truncated entry yields an
    // empty image, which `ReadPicture` rejects.
    const Bytes image = GetPart(file, GetNumber(entry, 12, 4), GetNumber(entry, 8, 4));
    const std::shared_ptr<CBitmapObject> picture = ReadPicture(image);
    if (!picture) return nullptr;
    auto cursor = std::make_unique<CCursor>();
    cursor->hotSpot = {static_cast<LONG>(GetNumber(entry, 4, 2)),
                       static_cast<LONG>(GetNumber(entry, 6, 2))};
    cursor->picture = picture;
    const CLockedSystem system;
    return system->cursors.emplace_back(std::move(cursor)).get();
}

BOOL DestroyCursor(HCURSOR cursor) {
    const CLockedSystem system;
    // Must come before the erasure, or the current cursor would point to a deleted object.
    if (system->cursor == cursor) system->cursor = LoadCursorA(IDC_ARROW);
    // The number of erased cursors, 1 or 0, is also the result.
    return std::erase_if(system->cursors, [cursor](const std::unique_ptr<CCursor>& other) {
        return other.get() == cursor;
    });
}

// The temporary lock lasts until the end of the statement, so the exchange happens under it.
HCURSOR SetCursor(HCURSOR cursor) { return std::exchange(CLockedSystem()->cursor, cursor); }

HCURSOR GetCursor() { return CLockedSystem()->cursor; }
