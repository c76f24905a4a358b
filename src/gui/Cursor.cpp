#include "gui/Cursor.h"

#include "platform/windowing/Cursors.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <iterator>

namespace Orvel::GUI {

namespace {

/// The system's cursors, in the order of `ECursorKind`. The open hand is not one of them.
constexpr int kSystemCursors[] = {
    IDC_ARROW,  IDC_HAND,     IDC_CROSS,    IDC_WAIT, IDC_UPARROW,     IDC_SIZEALL, IDC_SIZEWE,
    IDC_SIZENS, IDC_SIZENWSE, IDC_SIZENESW, IDC_NO,   IDC_APPSTARTING, IDC_IBEAM};

/// `#` is black, `o` is white, and `.` is transparent.
constexpr const char* kOpenHand[] = {
    "......##.##.....",  //
    "...###oo#oo###..",  //
    "..#oo#oo#oo#oo#.",  //
    "..#oo#oo#oo#oo#.",  //
    "..#oo#oo#oo#oo#.",  //
    "..#oo#oo#oo#oo#.",  //
    "..#oo#oo#oo#oo#.",  //
    ".##ooooooooooo#.",  //
    "#oo#oooooooooo#.",  //
    "#ooo#ooooooooo#.",  //
    ".#oooooooooooo#.",  //
    "..#ooooooooooo#.",  //
    "..#oooooooooo#..",  //
    "...#ooooooooo#..",  //
    "....#oooooooo#..",  //
    "....##########..",  //
};

/// The contents of a cursor file with the open hand, whose hot spot is at its centre.
class COpenHandFile {
public:
    static constexpr int kSide = 32;
    static constexpr int kHotSpot = 15;
    static constexpr int kHeadersSize = 22;
    static constexpr int kMaskSize = kSide * kSide / 8;
    static constexpr int kPictureSize = 40 + 2 * 4 + 2 * kMaskSize;

    constexpr COpenHandFile() {
        for (int word : {0, 2, 1}) Add(word, 2);  // a cursor file with one picture
        for (int byte : {kSide, kSide, 2, 0}) Add(byte, 1);
        for (int word : {kHotSpot, kHotSpot}) Add(word, 2);
        for (int number : {kPictureSize, kHeadersSize}) Add(number, 4);

        // The height in the header covers both the colours and the mask. Each has one bit per
        // pixel.
        for (int number : {40, kSide, 2 * kSide}) Add(number, 4);
        for (int word : {1, 1}) Add(word, 2);
        for (int number : {0, 2 * kMaskSize, 0, 0, 2, 0}) Add(number, 4);
        for (int color : {0x000000, 0xFFFFFF}) Add(color, 4);
        AddMask('o');
        AddMask('.');
    }

    constexpr const BYTE* GetBytes() const { return bytes_.data(); }
    constexpr std::size_t GetSize() const { return bytes_.size(); }

private:
    constexpr void Add(int number, int bytes) {
        for (; bytes > 0; --bytes, number >>= 8) bytes_[size_++] = static_cast<BYTE>(number);
    }

    /// Adds one bit per pixel, which is set for pixels of this kind. The bottom row comes first.
    constexpr void AddMask(char kind) {
        for (int y = kSide - 1; y >= 0; --y) {
            for (int x = 0; x < kSide; ++x) {
                if (GetPixel(x, y) == kind) bytes_[size_ + x / 8] |= 0x80 >> x % 8;
            }
            size_ += kSide / 8;
        }
    }

    static constexpr char GetPixel(int x, int y) {
        constexpr int kHandSide = std::size(kOpenHand);
        x -= kHotSpot - kHandSide / 2;
        y -= kHotSpot - kHandSide / 2;
        const bool inside = std::min(x, y) >= 0 && std::max(x, y) < kHandSide;
        return inside ? kOpenHand[y][x] : '.';
    }

    std::array<BYTE, kHeadersSize + kPictureSize> bytes_{};
    int size_ = 0;
};

/// The shared cursor with the open hand. It exists until the module is unloaded.
class COpenHand {
public:
    static HCURSOR Get() {
        static const COpenHand hand;
        return handle;
    }
    static bool Is(HCURSOR cursor) { return cursor == handle; }

private:
    COpenHand() {
        static constexpr COpenHandFile file;
        handle = Platform::ReadCursor(file.GetBytes(), file.GetSize());
    }
    ~COpenHand() { DestroyCursor(handle); }

    static inline std::atomic<HCURSOR> handle{nullptr};
};

}  // namespace

HCURSOR GetCursorByKind(ECursorKind kind) {
    const int index = static_cast<int>(kind);
    if (kind == ECursorKind::kOpenHand) return COpenHand::Get();
    if (index < 0 || index >= std::ssize(kSystemCursors)) return nullptr;
    return LoadCursorA(kSystemCursors[index]);
}

void ReleaseCursor(HCURSOR cursor) {
    // `DestroyCursor` ignores the system's own cursors.
    if (!COpenHand::Is(cursor)) DestroyCursor(cursor);
}

std::unique_ptr<ICursor> CreateSystemCursor(ECursorKind kind) {
    const HCURSOR cursor = GetCursorByKind(kind);
    return cursor ? std::make_unique<CCursor>(cursor) : nullptr;
}

std::unique_ptr<ICursor> CreateCursorFromFile(const char* path) {
    const HCURSOR cursor = path ? LoadCursorFromFileA(path) : nullptr;
    return cursor ? std::make_unique<CCursor>(cursor) : nullptr;
}

}  // namespace Orvel::GUI
