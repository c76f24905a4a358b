/*
 * Builds bitmap files byte by byte, loads them with LoadImageA and inspects the result. Number
 * writes the fields, MakeFile assembles headers and pixels, and the fixture's Load puts the bytes
 * into a temporary file. Covered are the colour depths, run-length compression, and damaged files,
 * which must give a null handle. The caller deletes each loaded bitmap.
 */
#include "tests/Canvas.h"
#include "tests/TemporaryFolder.h"

#include <string>

using namespace std::string_literals;

namespace {

std::string Number(DWORD number, int size = 4) {
    std::string bytes;
    // Lowest byte first, as the format requires. A negative height arrives here as its two's
    // complement.
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(number >> 8 * i);
    return bytes;
}

/// `rest` is the colour table or the masks, which are between the header and the pixels.
std::string MakeFile(LONG width, LONG height, int depth, DWORD compression, const std::string& rest,
                     const std::string& pixels) {
    const std::string header = Number(width) + Number(height) + Number(1, 2) + Number(depth, 2) +
                               Number(compression) + std::string(20, '\0') + rest;
    // 18 is the 14-byte file header plus the 4-byte header size, which is written separately
    // below. Without `rest` the pixels start at 18 + 36 = 54.
    const DWORD start = static_cast<DWORD>(18 + header.size());
    return "BM" + Number(start + pixels.size()) + Number(0) + Number(start) + Number(40) + header +
           pixels;
}

class BitmapFile : public testing::Test {
protected:
    HBITMAP Load(const std::string& bytes) const {
        return LoadImageA(folder_.Write("a.bmp", bytes).c_str());
    }

    const CTemporaryFolder folder_;
};

}  // namespace

TEST_F(BitmapFile, LoadsEveryDepth) {
    // Entries are stored as blue, green, red, so 0xFF0000 is red. Index 1 is red and index 2 is
    // green, and the tables are padded to 2, 16 and 256 entries.
    const std::string colors = Number(0) + Number(0xFF0000);
    const std::string moreColors = colors + Number(0x00FF00) + std::string(13 * 4, '\0');
    const std::string allColors = moreColors + std::string(240 * 4, '\0');
    const std::string masks565 = Number(0xF800) + Number(0x7E0) + Number(0x1F);
    const std::string masksRgba = Number(0xFF000000) + Number(0xFF0000) + Number(0xFF00);
    // Each file has a red pixel at (0, 0). All except the 1-bit file have a green one at (1, 1).
    const struct {
        std::string file;
        int depth;
        COLORREF second;
    } cases[] = {
        {MakeFile(2, 2, 1, 0, colors, "\x40\0\0\0\x80\0\0\0"s), 1, RGB(255, 0, 0)},
        {MakeFile(2, 2, 4, 0, moreColors, "\x02\0\0\0\x10\0\0\0"s), 8, RGB(0, 255, 0)},
        {MakeFile(2, 2, 8, 0, allColors, "\0\x02\0\0\x01\0\0\0"s), 8, RGB(0, 255, 0)},
        {MakeFile(2, 2, 16, 0, "", Number(0x3E00000) + Number(0x7C00)), 16, RGB(0, 255, 0)},
        {MakeFile(2, 2, 16, 3, masks565, Number(0x7E00000) + Number(0xF800)), 16, RGB(0, 255, 0)},
        {MakeFile(2, 2, 24, 0, "", "\0\0\0\0\xFF\0\0\0\0\0\xFF\0\0\0\0\0"s), 24, RGB(0, 255, 0)},
        {MakeFile(2, -2, 24, 0, "", "\0\0\xFF\0\0\0\0\0\0\0\0\0\xFF\0\0\0"s), 24, RGB(0, 255, 0)},
        {MakeFile(2, -2, 32, 0, "", Number(0x80FF0000) + Number(0) + Number(0) + Number(0xFF00)),
         32, RGB(0, 255, 0)},
        {MakeFile(2, -2, 32, 3, masksRgba,
                  Number(0xFF000080) + Number(0) + Number(0) + Number(0xFF0000)),
         32, RGB(0, 255, 0)},
    };
    for (const auto& [file, depth, second] : cases) {
        SCOPED_TRACE(depth);
        const HBITMAP bitmap = Load(file);
        BITMAP description{};
        ASSERT_TRUE(GetObject(bitmap, &description));
        EXPECT_EQ(description.bmBitsPixel, depth);
        const HDC dc = CreateCompatibleDC(nullptr);
        SelectObject(dc, bitmap);
        EXPECT_EQ(GetPixel(dc, 0, 0), RGB(255, 0, 0));
        EXPECT_EQ(GetPixel(dc, 1, 0), RGB(0, 0, 0));
        EXPECT_EQ(GetPixel(dc, 1, 1), second);
        if (depth == 32) {
            // The bits in memory start with the bottom row even if the file starts with the top
            // one, so index 2 is the pixel at (0, 0). Its alpha of 0x80 must survive, also when
            // the masks place it in the lowest byte.
            EXPECT_EQ(static_cast<const DWORD*>(description.bmBits)[2], 0x80FF0000);
        }
        // A bitmap cannot be deleted while it is selected into a device context, so the context
        // goes first.
        DeleteDC(dc);
        DeleteObject(bitmap);
    }
}

TEST_F(BitmapFile, ReadsRuns) {
    // A pair is a count and a value. After a zero, 0 ends the row, 1 ends the image, 2 moves right
    // and up, and larger numbers announce single pixels, padded to an even number of bytes. In the
    // first case 777 and 123 make 77712, as the sixth pixel does not fit. Two row ends and a move
    // by 1 then lead to 06600.
    const struct {
        int depth;
        std::string runs;
        std::string pixels;  // from the bottom left
    } cases[] = {
        {8, "\3\7\0\3\1\2\3\0\0\0\0\0\0\2\1\0\2\6\0\1\5\5"s, "77712 00000 06600"},
        {4, "\3\x78\0\5\x12\x34\x50\0\0\0\0\3\x12\x30\0\0\5\x69"s, "78712 12300 69696"},
        // Runs that go beyond the edges, and truncated files.
        {8, "\0\2\xFF\1\1\1\0\0\xFF\2\0\2\0\xFF\1\1"s, "00000 00000 22222"},
        {8, "\1\1\0\5\2\3"s, "12300 00000 00000"},
        {4, "\1\x10\0\5\x23"s, "12300 00000 00000"},
    };
    for (const auto& [depth, runs, pixels] : cases) {
        // Four bytes for each of the 2^depth colours. They can all be black, because the indices
        // are compared, not the colours.
        const std::string colors(4 << depth, '\0');
        const HBITMAP bitmap = Load(MakeFile(5, 3, depth, depth == 8 ? 1 : 2, colors, runs));
        BITMAP description{};
        ASSERT_TRUE(GetObject(bitmap, &description)) << pixels;
        std::string read;
        // 17 characters are three rows of five digits and two spaces. Column 5 is read too, but
        // lies in the row's padding, as rows take 8 bytes.
        for (int i = 0; i < 17; ++i) {
            const int place = i / 6 * description.bmWidthBytes + i % 6;
            const char digit =
                static_cast<char>('0' + static_cast<BYTE*>(description.bmBits)[place]);
            read += i % 6 == 5 ? ' ' : digit;
        }
        EXPECT_EQ(read, pixels);
        DeleteObject(bitmap);
    }
}

TEST_F(BitmapFile, RejectsDamagedFiles) {
    const std::string file = MakeFile(2, 2, 24, 0, "", std::string(16, '\x7F'));
    // 54 bytes of headers and two rows of 6 bytes, each padded to 8. Since nothing is superfluous,
    // every shorter length must be rejected.
    ASSERT_EQ(file.size(), 70U);
    for (std::size_t length = 0; length < file.size(); ++length) {
        EXPECT_EQ(Load(file.substr(0, length)), nullptr) << length;
    }

    // More than a 2 x 2 image needs at 32 bits, so that the small uncompressed images are not
    // rejected merely for missing pixels.
    const std::string pixels(64, '\0');
    // Includes sizes whose product overflows 32 bits, a height that cannot be negated, and 4-bit
    // runs at 8 bits per pixel. The replaced fields are the pixel start at byte 10, once inside
    // the headers and once past the end, and the header size at byte 14.
    const std::string damaged[] = {
        MakeFile(0, 2, 24, 0, "", pixels),
        MakeFile(-2, 2, 24, 0, "", pixels),
        MakeFile(0x7FFFFFFF, 0x7FFFFFFF, 32, 0, "", pixels),
        MakeFile(2, static_cast<LONG>(0x80000000), 32, 0, "", pixels),
        MakeFile(2, 2, 7, 0, "", pixels),
        MakeFile(2, 2, 8, 2, std::string(1024, '\0'), pixels),
        MakeFile(2, 2, 8, 1, std::string(1024, '\0'), ""),
        MakeFile(0x7FFFFFFF, 0x7FFFFFFF, 8, 1, std::string(1024, '\0'), pixels),
        "XX" + file.substr(2),
        std::string(file).replace(10, 4, Number(10)),
        std::string(file).replace(10, 4, Number(0xFFFFFFFF)),
        std::string(file).replace(14, 4, Number(12)),
    };
    for (const std::string& bytes : damaged) EXPECT_EQ(Load(bytes), nullptr);
    EXPECT_EQ(LoadImageA("C:\\no such file.bmp"), nullptr);
}
