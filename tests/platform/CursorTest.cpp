/*
 * Builds a small cursor file in memory and checks what the reader makes of it: the hot spot and
 * pixels of the complete file, and null for each shortened or damaged one. The same bytes also
 * serve as the first picture of an animation. System cursors are tested separately, because they
 * are shared and cannot be destroyed.
 */
#include "platform/windowing/CursorObject.h"
#include "platform/windowing/Cursors.h"
#include "platform/windowing/Desktop.h"
#include "tests/TemporaryFolder.h"

#include <algorithm>
#include <cstring>
#include <string>
#include <vector>

#include <gtest/gtest.h>

namespace {

using Bytes = std::vector<BYTE>;

// Copies the low bytes of the number, lowest first on a little-endian machine. The bytes from
// offset to offset + size must already exist.
void Write(Bytes& bytes, std::size_t offset, DWORD number, std::size_t size = 4) {
    std::memcpy(&bytes[offset], &number, size);
}

/// A cursor of 32 x 32 pixels with the hot spot (15, 14): white at (1, 0), black at (0, 31), the
/// rest transparent.
Bytes CreateCursorFile() {
    // The size is 22 bytes of file headers, 40 of the bitmap header, 8 for two colours, and two
    // masks of 32 rows with 4 bytes each.
    Bytes file(326);
    Write(file, 2, 2, 2);
    Write(file, 4, 1, 2);
    Write(file, 10, 15, 2);
    Write(file, 12, 14, 2);
    Write(file, 14, 304);
    Write(file, 18, 22);
    Write(file, 22, 40);
    Write(file, 26, 32);
    // The height counts both masks, so it is twice the 32 rows of the picture.
    Write(file, 30, 64);
    Write(file, 34, 1, 2);
    Write(file, 36, 1, 2);
    Write(file, 66, 0xFFFFFF);
    // The file begins with the lowest row.
    file[70 + 31 * 4] = 0x40;
    // A set bit in the second mask means transparent. 0x7F clears the bit of x = 0 in the lowest
    // row, and 0xBF that of x = 1 in the top row.
    std::fill(file.begin() + 198, file.end(), BYTE{0xFF});
    file[198] = 0x7F;
    file[198 + 31 * 4] = 0xBF;
    return file;
}

}  // namespace

TEST(Cursor, IsReadOnlyFromACompleteFile) {
    const Platform::CObjectCounts before = Platform::CountObjects();
    const Bytes file = CreateCursorFile();
    const CTemporaryFolder folder;
    const HCURSOR cursor =
        LoadCursorFromFileA(folder.Write("a.cur", {file.begin(), file.end()}).c_str());
    ASSERT_NE(cursor, nullptr);
    EXPECT_EQ(cursor->hotSpot.x, 15);
    EXPECT_EQ(cursor->hotSpot.y, 14);
    const auto pixel = [cursor](int x, int y) {
        return reinterpret_cast<const DWORD*>(cursor->picture->GetRow(y))[x];
    };
    EXPECT_EQ(pixel(1, 0), 0xFFFFFFFF);
    EXPECT_EQ(pixel(0, 31), 0xFF000000);
    EXPECT_EQ(pixel(0, 0), 0u);

    // Tries every length from 0 to 325 bytes. None of them may give a cursor.
    for (std::size_t size = 0; size < file.size(); ++size) {
        const Bytes part(file.begin(), file.begin() + size);
        EXPECT_EQ(Platform::ReadCursor(part.data(), size), nullptr) << size;
    }
    // Wrong sizes, offsets and depths.
    for (const std::size_t offset : {14, 18, 22, 26, 30, 36, 54}) {
        for (const DWORD number : {0x7FFFFFFFu, 0xFFFFFFFFu, 0x80000000u, 0xFFFFu}) {
            Bytes damaged = file;
            // The field at offset 36 has two bytes, so 0x80000000 becomes 0 there and the other
            // numbers become 0xFFFF.
            Write(damaged, offset, number, offset == 36 ? 2 : 4);
            EXPECT_EQ(Platform::ReadCursor(damaged.data(), damaged.size()), nullptr) << offset;
        }
    }
    SetCursor(cursor);
    // The cursor is in use when it is destroyed, so the arrow has to take its place.
    EXPECT_TRUE(DestroyCursor(cursor));
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_ARROW));
    // Also shows that the failed reads above left no objects behind.
    EXPECT_EQ(Platform::CountObjects(), before);
}

TEST(Cursor, IsTheFirstOfAnAnimation) {
    const Bytes file = CreateCursorFile();
    Bytes animation{'R', 'I', 'F', 'F', 0, 0, 0, 0, 'A', 'C', 'O', 'N', 'i', 'c', 'o', 'n'};
    // Makes room for the size of the chunk at offset 16, so that its data begins at 20.
    animation.resize(20);
    Write(animation, 16, static_cast<DWORD>(file.size()));
    animation.insert(animation.end(), file.begin(), file.end());
    const HCURSOR cursor = Platform::ReadCursor(animation.data(), animation.size());
    ASSERT_NE(cursor, nullptr);
    EXPECT_EQ(cursor->hotSpot.x, 15);
    DestroyCursor(cursor);
    // The chunk now claims one byte more than there is.
    EXPECT_EQ(Platform::ReadCursor(animation.data(), animation.size() - 1), nullptr);
}

TEST(Cursor, OfTheSystemCannotBeDestroyed) {
    const HCURSOR arrow = LoadCursorA(IDC_ARROW);
    ASSERT_NE(arrow, nullptr);
    EXPECT_FALSE(DestroyCursor(arrow));
    EXPECT_EQ(LoadCursorA(IDC_ARROW), arrow);
    EXPECT_EQ(LoadCursorA(1), nullptr);
    EXPECT_EQ(LoadCursorFromFileA("C:\\no such file.cur"), nullptr);
}
