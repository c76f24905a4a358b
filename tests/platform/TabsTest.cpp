/*
 * Checks the tab control through its messages, simulated input and pixels. The parent "P" records
 * each notification together with the tab selected at that moment, and its answer can forbid a
 * change. The tests take the recorded text with TakeEvents, which also clears it, so each check
 * covers the events since the last one.
 */
#include "tests/platform/ControlsTest.h"

namespace {

class TabsTest : public CControlsTest {
protected:
    TabsTest() {
        On("P", WM_NOTIFY, [this](HWND, WPARAM, LPARAM lParam) {
            const auto& [window, id, code] = *reinterpret_cast<const NMHDR*>(lParam);
            EXPECT_EQ(window, tabs_);
            EXPECT_TRUE(code == TCN_SELCHANGING || code == TCN_SELCHANGE);
            // The selection is still the old one during the first notification and already the new
            // one during the second: " from 0 to 1".
            events_ += code == TCN_SELCHANGING ? " from " : " to ";
            events_ += std::to_string(GetSelected());
            // A result other than zero prevents the change after TCN_SELCHANGING.
            return LRESULT{isLocked_};
        });
    }

    void Add(const char* title) const {
        const TCITEMA item{TCIF_TEXT | TCIF_IMAGE, title, -1};
        // Index 100 is past the end, so the tab is appended.
        SendMessageA(tabs_, TCM_INSERTITEMA, 100, reinterpret_cast<LPARAM>(&item));
    }
    LRESULT GetSelected() const { return SendMessageA(tabs_, TCM_GETCURSEL, 0, 0); }
    LRESULT Select(int index) const { return SendMessageA(tabs_, TCM_SETCURSEL, index, 0); }
    std::string TakeEvents() { return std::exchange(events_, {}); }

    const HWND tabs_ = CreateControl("SysTabControl32", 0, {0, 0, 200, 200});
    bool isLocked_ = false;

private:
    std::string events_;
};

}  // namespace

TEST_F(TabsTest, TheParentCanPreventAChangeByTheUser) {
    EXPECT_EQ(GetSelected(), -1);
    Add("General");
    EXPECT_EQ(GetSelected(), 0);
    Add("Other");
    EXPECT_EQ(TakeEvents(), "");
    Click(90, 10);
    EXPECT_EQ(TakeEvents(), " from 0 to 1");
    // Neither the selected tab nor the area below the tabs causes a notification.
    Click(90, 10);
    Click(90, 100);
    EXPECT_EQ(TakeEvents(), "");
    PressKey(VK_LEFT);
    EXPECT_EQ(TakeEvents(), " from 1 to 0");
    // There is no tab further left. An event from this key would show up in the next check.
    PressKey(VK_LEFT);
    isLocked_ = true;
    Click(90, 10);
    EXPECT_EQ(TakeEvents(), " from 0");
    EXPECT_EQ(GetSelected(), 0);
}

TEST_F(TabsTest, TheProgramSelectsOnlyExistingTabs) {
    Add("One");
    Add("Two");
    // Returns the previous selection, or -1 if the index does not exist; the selection then stays
    // as it is.
    EXPECT_EQ(Select(1), 0);
    EXPECT_EQ(Select(2), -1);
    EXPECT_EQ(Select(-1), -1);
    EXPECT_EQ(GetSelected(), 1);
    EXPECT_EQ(TakeEvents(), "");
    SendMessageA(tabs_, TCM_DELETEALLITEMS, 0, 0);
    EXPECT_EQ(GetSelected(), -1);
    EXPECT_EQ(Select(0), -1);
}

TEST_F(TabsTest, PagesStayVisibleBelowThePointer) {
    Add("One");
    Add("Two");
    CreateWindowExA(0, "Button", "", WS_CHILD | WS_VISIBLE, 10, 50, 50, 50, tabs_, nullptr);
    const COLORREF page = At(30, 70);
    EXPECT_NE(page, At(100, 70));
    // The pointer is now over the second tab. If that repaints the control, the button must not be
    // painted over.
    MoveTo(90, 10);
    EXPECT_EQ(page, At(30, 70));
}
