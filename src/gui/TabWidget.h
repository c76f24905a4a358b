#pragma once

#include "core/CharString.h"
#include "core/Ownership.h"
#include "gui/SystemControl.h"

#include <deque>

namespace Orvel::GUI::Widgets {

/// Shows one of its pages at a time, below a row of tabs. Whoever adds a page has given it its
/// place in the tab widget; it gets its window when it is shown first.
class CTabWidget : public CSystemControl {
public:
    CTabWidget() { SetSize({200, 200}); }

    bool CreateInWidget(IWidget& parent) override;

    /// A borrowed page outlives its tab.
    void AddTab(ICreatableWidget* page, const char* title,
                Core::EOwnership ownership = Core::kBorrowed);
    void RemoveAllTabs();

    /// -1 for none. When the tabs or the window have gone, the one that was selected last.
    int GetSelectedTab() const;
    /// May be said before there is a window. An index without a tab changes nothing.
    void SelectTab(int index);
    void ShowSelectedPage();

protected:
    void ProcessMessage(INativeEvent& event) override;

private:
    struct CPage {
        CPage(ICreatableWidget* page, Core::EOwnership ownership, const char* text)
            : widget(page, ownership), title(text) {}

        Core::TOwnership<ICreatableWidget> widget;
        Core::CCharString title;
    };

    void InsertTab(int index) const;
    void HidePage(int index);

    std::deque<CPage> pages_;
    mutable int selected_ = -1;
};

}  // namespace Orvel::GUI::Widgets
