#include "core/FunctionCommand.h"
#include "gui/Menu.h"
#include "tests/gui/TestWidgets.h"

using namespace Orvel;
using namespace Orvel::GUI;

namespace {

/// A menu with the text "A", a separator, the action "B", a sub-menu with the action "C", and the
/// disabled action "D".
class MenuTest : public CDesktopTest {
protected:
    MenuTest() {
        b_.GetInfo().SetName("B");
        menu_.AddTextItem("A");
        menu_.AddSeparator();
        menu_.AddItem(b_);
        sub_.AddItem(MakeAction("C"));
        menu_.AddSubMenu(sub_);
        auto disabled = MakeAction("D");
        d_ = disabled.get();
        d_->SetEnabled(false);
        menu_.AddItem(std::move(disabled));
    }

    std::unique_ptr<DataModel::Objects::CAction> MakeAction(const char* name) {
        auto action = std::make_unique<DataModel::Objects::CAction>(
            new Core::CFunctionCommand([this, name] { log_ += name; }), Core::kOwned);
        action->GetInfo().SetName(name);
        return action;
    }
    unsigned Choose(std::vector<std::string> texts) {
        Answer(std::move(texts));
        return menu_.Track(host_.GetWidget(), {20, 20});
    }
    std::string TakeLog() { return std::exchange(log_, {}); }

    std::string log_;
    const CHostWindow host_;
    Core::CFunctionCommand run_{[this] { log_ += "B"; }};
    DataModel::Objects::CAction b_{&run_, Core::kBorrowed};
    CMenu sub_{"More"};
    CPopupMenu menu_;
    DataModel::Objects::CAction* d_ = nullptr;
};

TEST_F(MenuTest, RunsTheSelectedActionOnce) {
    EXPECT_EQ(Choose({"A"}), 0u);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(Choose({"B"}), 2u);
    EXPECT_EQ(TakeLog(), "B");
    EXPECT_EQ(Choose({"More", "C"}), 0u);
    EXPECT_EQ(TakeLog(), "C");
    EXPECT_EQ(Choose({"\x1B"}), CPopupMenu::kNoItem);
    EXPECT_EQ(TakeLog(), "");

    // The action "D" is enabled while the menu is open.
    bool isEnabled = false;
    Platform::SetModalIdleHandler([&] {
        if (!std::exchange(isEnabled, true)) d_->SetEnabled(true);
        Platform::PressKey(VK_UP);
        Platform::ReleaseKey(VK_UP);
        Platform::PressKey(VK_RETURN);
        Platform::ReleaseKey(VK_RETURN);
    });
    EXPECT_EQ(menu_.Track(host_.GetWidget(), {20, 20}), 4u);
    EXPECT_EQ(TakeLog(), "D");
}

TEST_F(MenuTest, IgnoresItemsFromOtherCode) {
    MENUITEMINFOA item{};
    item.fMask = MIIM_FTYPE | MIIM_STRING | MIIM_DATA;
    item.dwTypeData = "foreign";
    for (const std::uintptr_t data : {reinterpret_cast<std::uintptr_t>(&item), std::uintptr_t()}) {
        item.dwItemData = data;
        InsertMenuItemA(menu_.GetHandle(), 5, &item);
        EXPECT_EQ(Choose({"foreign"}), CPopupMenu::kNoItem);
    }
    menu_.Clear(false);
    EXPECT_EQ(GetMenuItemCount(menu_.GetHandle()), 0);
    EXPECT_EQ(GetMenuItemCount(sub_.GetHandle()), 1);
    menu_.AddSubMenu(sub_);
    menu_.Clear(true);
    EXPECT_EQ(GetMenuItemCount(sub_.GetHandle()), 0);
}

}  // namespace
