/*
 * Operates a drop-down list of three items by mouse, keys, wheel and messages, and checks the
 * selection, the open state and the exact order of the notification codes. Each test starts with
 * the list closed, nothing selected and the focus on the box. A choice and a cancellation each
 * have a fixed sequence of codes, which the tests compare after every way to close the list.
 */
#include "tests/platform/ControlsTest.h"

namespace {

class ComboBoxTest : public CControlsTest {
protected:
    ComboBoxTest() {
        for (const char* const item : {"One", "Two", "Three"}) Add(item);
        SetFocus(combo_);
    }

    void Add(const char* item) const {
        SendMessageA(combo_, CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(item));
    }
    LRESULT GetSelected() const { return SendMessageA(combo_, CB_GETCURSEL, 0, 0); }
    bool IsOpen() const { return SendMessageA(combo_, CB_GETDROPPEDSTATE, 0, 0); }

    // Is created after the parent window of the base class and before the constructor body, which
    // already adds items to it.
    const HWND combo_ = CreateControl("ComboBox", CBS_DROPDOWNLIST, {10, 10, 90, 30});
    const Codes choice_{CBN_SELENDOK, CBN_SELCHANGE, CBN_CLOSEUP};
    const Codes cancel_{CBN_SELENDCANCEL, CBN_CLOSEUP};
};

}  // namespace

TEST_F(ComboBoxTest, TheUserChoosesFromTheOpenList) {
    EXPECT_EQ(GetSelected(), CB_ERR);
    Click(20, 20);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(GetFocus(), combo_);
    EXPECT_EQ(TakeCodes(), Codes());
    // The list opens below the box, which ends at y = 30. Here y = 40 hits item 0, and y = 60 hits
    // item 1.
    Click(20, 60);
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(GetSelected(), 1);
    EXPECT_EQ(GetName(combo_), "Two");
    EXPECT_EQ(TakeCodes(), choice_);
    // The parent is also notified if the selected item is chosen again.
    Click(20, 20);
    PressKey(VK_RETURN);
    EXPECT_EQ(TakeCodes(), choice_);
    // Press on the box, and release on an item.
    MoveTo(20, 20);
    Platform::PressButton(MK_LBUTTON);
    MoveTo(20, 40);
    Platform::ReleaseButton(MK_LBUTTON);
    HandleMessages();
    EXPECT_EQ(GetSelected(), 0);
    EXPECT_EQ(TakeCodes(), choice_);
}

TEST_F(ComboBoxTest, ClosesWithoutAChoice) {
    const std::function<void()> kWays[]{[] { PressKey(VK_ESCAPE); }, [] { Click(150, 150); },
                                        [] { Click(20, 20); }, [this] { SetFocus(parent_); },
                                        [this] { EnableWindow(parent_, FALSE); }};
    SendMessageA(combo_, CB_SETCURSEL, 1, 0);
    // Disabling the parent has to come last, because a disabled parent would keep the next click
    // from opening the list.
    for (const auto& close : kWays) {
        Click(20, 20);
        EXPECT_TRUE(IsOpen());
        close();
        EXPECT_FALSE(IsOpen());
        EXPECT_EQ(TakeCodes(), cancel_);
    }
    EXPECT_EQ(GetSelected(), 1);
    EnableWindow(parent_, TRUE);
    Click(20, 20);
    // The box goes away while its list is open. The click where the second item was must not reach
    // anything left over.
    DestroyWindow(combo_);
    Click(20, 60);
}

TEST_F(ComboBoxTest, ArrowsChooseInTheClosedList) {
    // With nothing selected, Down takes the first item. The parent gets the same codes as for a
    // choice in the open list. Up then has nowhere to go and sends none.
    PressKey(VK_DOWN);
    EXPECT_EQ(GetSelected(), 0);
    EXPECT_EQ(TakeCodes(), choice_);
    PressKey(VK_UP);
    EXPECT_EQ(TakeCodes(), Codes());
    TakeLog();
    Platform::TurnWheel(-WHEEL_DELTA);
    HandleMessages();
    EXPECT_EQ(TakeLog({"wheel"}), (Log{"P wheel -120"}));
    EXPECT_EQ(GetSelected(), 0);
    // Three items have the indexes 0 to 2, so 3 fails, and it also clears the selection.
    EXPECT_EQ(SendMessageA(combo_, CB_SETCURSEL, 3, 0), CB_ERR);
    EXPECT_EQ(GetSelected(), CB_ERR);
}

TEST_F(ComboBoxTest, LongListScrolls) {
    for (int i = 3; i < 40; ++i) Add("More");
    SendMessageA(combo_, CB_SETCURSEL, 30, 0);
    Click(20, 20);
    PressKey(VK_DOWN);
    PressKey(VK_RETURN);
    EXPECT_EQ(GetSelected(), 31);
    Click(20, 20);
    // With 40 items, 100 notches go far beyond the start. The list has to stop there, so that the
    // click hits item 0.
    Platform::TurnWheel(100 * WHEEL_DELTA);
    HandleMessages();
    Click(20, 50);
    EXPECT_EQ(GetSelected(), 0);
}
