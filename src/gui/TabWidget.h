#pragma once

#include "core/CharString.h"
#include "core/Ownership.h"
#include "gui/SystemControl.h"

#include <deque>

namespace Orvel::GUI::Widgets {

/// Shows one of its pages at a time, below a row of tabs. The caller of `AddTab` must set the
/// position and size of the page. The window of a page is created when the page is first shown.
class CTabWidget : public CSystemControl {
public:
    CTabWidget() { SetSize({200, 200}); }

    bool CreateInWidget(IWidget& parent) override;

    /// A borrowed page must outlive its tab.
    void AddTab(ICreatableWidget* page, const char* title,
                Core::EOwnership ownership = Core::kBorrowed);
    void RemoveAllTabs();

    /// Returns the index of the selected tab, or -1 if none is selected. Without tabs or without a
    /// window, returns the last index that was selected.
    int GetSelectedTab() const;
    /// May be called before the window is created, even for a tab that is added later. In an
    /// existing window, an index without a tab is ignored.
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
