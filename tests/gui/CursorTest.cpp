/*
 * Checks which cursor objects own their handle and when that handle is destroyed. System cursors
 * are shared and must survive their wrappers, while a cursor from a file belongs to its copies
 * together and goes away with the last of them. The tests prove this by comparing the number of
 * existing cursor objects before and after each step. The last test moves the pointer over a
 * widget that has its own cursor.
 */
#include "gui/Cursor.h"

#include "platform/windowing/CursorObject.h"
#include "platform/windowing/Cursors.h"
#include "tests/TemporaryFolder.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using GUI::ECursorKind;

namespace {

class Cursor : public CDesktopTest {};

}  // namespace

TEST_F(Cursor, OpenHandIsSharedAndLooksLikeAHand) {
    const auto hand = GUI::CreateSystemCursor(ECursorKind::kOpenHand);
    ASSERT_TRUE(hand);
    EXPECT_EQ(hand->GetHandle()->hotSpot.x, 15);
    const auto getPixel = [&hand](int x, int y) {
        // Reads a row as 32-bit pixels. The corner must be 0, fully transparent, and the middle of
        // the hand opaque white.
        return reinterpret_cast<const DWORD*>(hand->GetHandle()->picture->GetRow(y))[x];
    };
    EXPECT_EQ(getPixel(0, 0), 0u);
    EXPECT_EQ(getPixel(15, 15), 0xFFFFFFFF);
    const Platform::CObjectCounts before = Platform::CountObjects();
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(GUI::CreateSystemCursor(ECursorKind::kOpenHand)->GetHandle(), hand->GetHandle());
    }
    EXPECT_EQ(Platform::CountObjects(), before);
    SetCursor(hand->GetHandle());
    EXPECT_EQ(GetCursor(), hand->GetHandle());

    // A number without a cursor gives an empty pointer, not a default cursor.
    EXPECT_FALSE(GUI::CreateSystemCursor(static_cast<ECursorKind>(14)));
    EXPECT_FALSE(GUI::CreateSystemCursor(static_cast<ECursorKind>(-1)));
    EXPECT_EQ(GUI::GetCursorByKind(ECursorKind::kSizeVertical), LoadCursorA(IDC_SIZENS));
    EXPECT_EQ(GUI::GetCursorByKind(ECursorKind::kIBeam), LoadCursorA(IDC_IBEAM));
}

TEST_F(Cursor, LastCopyDestroysOnlyACursorFromAFile) {
    // A cursor file with one black picture of 32 x 32 pixels.
    std::string file(326, '\0');
    // Each pair is an offset and the byte stored there. The other bytes stay zero.
    for (const auto& [offset, byte] : {std::pair(2, 2),
                                       {4, 1},
                                       {14, 0x30},
                                       {15, 1},
                                       {18, 22},
                                       {22, 40},
                                       {26, 32},
                                       {30, 64},
                                       {34, 1},
                                       {36, 1}}) {
        file[offset] = static_cast<char>(byte);
    }
    const CTemporaryFolder folder;
    const std::string path = folder.Write("black.cur", file);
    const int before = Platform::CountObjects().cursors;
    auto cursor = GUI::CreateCursorFromFile(path.c_str());
    ASSERT_TRUE(cursor);
    auto copy = cursor->Clone();
    // Replaces the first wrapper, but `copy` still holds the cursor from the file, so the count
    // stays one higher. The system cursor adds nothing to it.
    cursor = GUI::CreateSystemCursor(ECursorKind::kHand);
    EXPECT_EQ(Platform::CountObjects().cursors, before + 1);
    cursor = copy->Clone();
    EXPECT_EQ(cursor->GetHandle(), copy->GetHandle());
    // Detaching through one copy takes the handle from the other copies too, as `cursor` shows.
    // `other` is now the sole owner.
    GUI::CCursor other(dynamic_cast<GUI::CCursor&>(*copy).Detach());
    EXPECT_FALSE(cursor->GetHandle());
    EXPECT_EQ(Platform::CountObjects().cursors, before + 1);
    // Replacing the handle destroys the cursor from the file, and the count falls back to its
    // start.
    other.SetHandle(LoadCursorA(IDC_HAND));
    EXPECT_EQ(Platform::CountObjects().cursors, before);
    cursor.reset();
    copy.reset();
    EXPECT_EQ(Platform::CountObjects().cursors, before);
    EXPECT_TRUE(LoadCursorA(IDC_HAND));

    EXPECT_FALSE(GUI::CreateCursorFromFile("C:\\no such file.cur"));
    EXPECT_FALSE(GUI::CreateCursorFromFile(nullptr));
}

TEST_F(Cursor, WidgetsShowTheirOwnCursor) {
    const CHostWindow host;
    CColoredWidget widget({0, 0, 0}, {0, 0, 50, 50});
    // The temporary cursor object is gone after this statement, and the widget must show the cross
    // nevertheless.
    widget.SetCursor(GUI::CreateSystemCursor(ECursorKind::kCross).get());
    widget.CreateInWidget(host.GetWidget());
    MoveTo(10, 10);
    EXPECT_EQ(GetCursor(), LoadCursorA(IDC_CROSS));
    MoveTo(100, 100);
    EXPECT_NE(GetCursor(), LoadCursorA(IDC_CROSS));
}
