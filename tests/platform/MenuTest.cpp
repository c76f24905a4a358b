#include "platform/windowing/Menus.h"
#include "tests/platform/ControlsTest.h"

namespace {

/// A menu of the window "P": "A", a separator, "B", the sub-menu "M" with "C", and the greyed "D".
class MenuTest : public CControlsTest {
protected:
    MenuTest() {
        Insert(menu_, "A");
        Insert(menu_, nullptr);
        Insert(menu_, "B");
        Insert(sub_, "C");
        Insert(menu_, "M", sub_);
        Insert(menu_, "D");
        SetState(4, MFS_GRAYED | MFS_DISABLED);
    }
    ~MenuTest() override { DestroyMenu(menu_); }

    static void Insert(HMENU menu, const char* text, HMENU subMenu = nullptr) {
        const MENUITEMINFOA item{MIIM_FTYPE | MIIM_STRING | MIIM_SUBMENU | MIIM_DATA,
                                 text ? MFT_STRING : MFT_SEPARATOR,
                                 0,
                                 0,
                                 subMenu,
                                 7,
                                 text};
        EXPECT_TRUE(InsertMenuItemA(menu, GetMenuItemCount(menu), &item));
    }

    void SetState(UINT position, UINT state) const {
        const MENUITEMINFOA item{MIIM_STATE, 0, state, 0, nullptr, 0, nullptr};
        EXPECT_TRUE(SetMenuItemInfoA(menu_, position, &item));
    }

    /// Opens the menu at (50, 20), and runs one step each time it waits for the user. Returns the
    /// chosen item, such as "menu 2" or "sub 0", or "" if there is none.
    std::string Track(std::vector<std::function<void()>> steps) const {
        const HWND focus = GetFocus();
        std::size_t next = 0;
        Platform::SetModalIdleHandler([&] {
            if (next < steps.size()) steps[next++]();
        });
        EXPECT_TRUE(TrackPopupMenu(menu_, 50, 20, parent_));
        EXPECT_EQ(next, steps.size());
        EXPECT_EQ(GetFocus(), IsWindow(parent_) ? focus : nullptr);
        MSG message;
        if (!PeekMessageA(&message, parent_, WM_MENUCOMMAND, WM_MENUCOMMAND, PM_REMOVE)) return "";
        const bool isSub = message.lParam == reinterpret_cast<LPARAM>(sub_);
        return (isSub ? "sub " : "menu ") + std::to_string(message.wParam);
    }

    static std::function<void()> Press(int key) {
        return [key] {
            Platform::PressKey(key);
            Platform::ReleaseKey(key);
        };
    }
    static std::function<void()> Move(int x, int y) {
        return [x, y] { Platform::MovePointer(x, y); };
    }
    static std::function<void()> ClickAt(int x, int y) {
        return [x, y] {
            Platform::MovePointer(x, y);
            Platform::PressButton(MK_LBUTTON);
            Platform::ReleaseButton(MK_LBUTTON);
        };
    }

    const HMENU menu_ = CreatePopupMenu();
    const HMENU sub_ = CreateMenu();
};

}  // namespace

TEST_F(MenuTest, KeysChoose) {
    const auto down = Press(VK_DOWN);
    EXPECT_EQ(Track({down, down, Press(VK_RETURN)}), "menu 2");
    EXPECT_EQ(Track({down, down, down, Press(VK_RIGHT), Press(VK_RETURN)}), "sub 0");
    EXPECT_EQ(
        Track({down, down, down, Press(VK_RIGHT), Press(VK_LEFT), Press(VK_UP), Press(VK_RETURN)}),
        "menu 2");
    EXPECT_EQ(Track({down, Press(VK_ESCAPE)}), "");
    // The arrow keys continue at the other end, and skip separators and greyed items.
    const auto up = Press(VK_UP);
    EXPECT_EQ(Track({up, up, Press(VK_RETURN)}), "menu 2");
    EXPECT_EQ(Track({up, down, Press(VK_RETURN)}), "menu 0");
    // A letter highlights the next item that begins with it, if there is one.
    EXPECT_EQ(Track({Press('B'), Press('D'), Press('X'), Press(VK_RETURN)}), "menu 2");
    EXPECT_EQ(Track({Press('B'), Press('A'), Press(VK_RETURN)}), "menu 0");
    // A greyed item can only be chosen after it was enabled.
    EXPECT_EQ(
        Track({Move(70, 100), Press(VK_RETURN), [this] { SetState(4, 0); }, Press(VK_RETURN)}),
        "menu 4");
}

TEST_F(MenuTest, KeysStayInTheParentUntilASubMenuThatTheMouseOpenedIsEntered) {
    const auto up = Press(VK_UP);
    const auto enter = Press(VK_RETURN);
    using Steps = std::vector<std::function<void()>>;
    for (const auto& [keys, choice] : {std::pair(Steps{up}, "menu 2"),
                                       {Steps{Press('A')}, "menu 0"},
                                       {Steps{Press(VK_RIGHT), up}, "sub 0"},
                                       {Steps{Move(120, 80), up}, "sub 0"},
                                       {Steps{Move(120, 80), Move(70, 80), up}, "menu 2"},
                                       {Steps{Press(VK_ESCAPE), up}, "menu 2"}}) {
        MoveTo(0, 0);
        Steps steps{Move(70, 80), [] { SetClockForward(300); }};
        steps.insert(steps.end(), keys.begin(), keys.end());
        steps.push_back(enter);
        EXPECT_EQ(Track(steps), choice);
    }
}

TEST_F(MenuTest, MouseChooses) {
    EXPECT_EQ(Track({ClickAt(70, 30)}), "menu 0");
    EXPECT_EQ(Track({ClickAt(20, 20)}), "");
    EXPECT_TRUE(IsWindow(parent_));
    // Clicks on a separator and on a greyed item do nothing.
    EXPECT_EQ(Track({ClickAt(70, 45), ClickAt(70, 100), ClickAt(70, 60)}), "menu 2");
    // Resting on an item opens its sub-menu.
    EXPECT_EQ(Track({Move(70, 80), [] { SetClockForward(300); }, ClickAt(120, 80)}), "sub 0");
    // If a right click has opened the menu, its release chooses nothing.
    MoveTo(50, 20);
    Platform::PressButton(MK_RBUTTON);
    HandleMessages();
    EXPECT_EQ(Track({[] { Platform::ReleaseButton(MK_RBUTTON); }, ClickAt(70, 30)}), "menu 0");
}

TEST_F(MenuTest, ClosesWithItsOwnerOrTheProgram) {
    EXPECT_EQ(Track({[] { PostQuitMessage(3); }}), "");
    MSG message;
    EXPECT_TRUE(PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_REMOVE));
    const HWND child = CreateChild("O", {0, 0, 9, 9}, parent_);
    Platform::SetModalIdleHandler([child] { DestroyWindow(child); });
    EXPECT_TRUE(TrackPopupMenu(menu_, 0, 0, child));
    EXPECT_EQ(Track({[this] { DestroyWindow(parent_); }}), "");
}

TEST_F(MenuTest, LongMenuScrolls) {
    for (int i = 5; i < 50; ++i) Insert(menu_, "More");
    EXPECT_EQ(Track({Press(VK_UP), Press(VK_RETURN)}), "menu 49");
    // The pointer rests on the arrow at the lower end.
    EXPECT_EQ(Track({Move(70, 199), [] { SetClockForward(100); }, ClickAt(70, 30)}), "menu 2");
    // The wheel scrolls the menu under the pointer, even if a sub-menu is open.
    const auto turn = [] { Platform::TurnWheel(-100 * WHEEL_DELTA); };
    EXPECT_EQ(Track({Move(70, 80), [] { SetClockForward(300); }, turn, Press(VK_DOWN), Press(VK_UP),
                     Press(VK_RETURN)}),
              "menu 44");
}

TEST_F(MenuTest, ItemsAreAddressedByPosition) {
    MENUITEMINFOA item{MIIM_DATA, 0, 0, 0, nullptr, 0, nullptr};
    EXPECT_TRUE(GetMenuItemInfoA(menu_, 3, &item));
    EXPECT_EQ(item.dwItemData, 7u);
    EXPECT_FALSE(GetMenuItemInfoA(menu_, 5, &item));
    EXPECT_TRUE(RemoveMenu(menu_, 3));
    EXPECT_FALSE(RemoveMenu(menu_, 4));
    EXPECT_EQ(GetMenuItemCount(sub_), 1);
    EXPECT_TRUE(DestroyMenu(sub_));
    EXPECT_FALSE(DestroyMenu(sub_));
    EXPECT_EQ(GetMenuItemCount(sub_), -1);
}
