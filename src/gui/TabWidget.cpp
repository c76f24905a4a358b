#include "gui/TabWidget.h"

#include "platform/controls/Controls.h"
#include "platform/windowing/Input.h"

namespace Orvel::GUI::Widgets {

bool CTabWidget::CreateInWidget(IWidget& parent) {
    if (!CreateControl(0, "SysTabControl32", WS_CHILD | WS_TABSTOP, parent)) return false;
    const int selected = selected_;
    for (int i = 0; i < std::ssize(pages_); ++i) InsertTab(i);
    SelectTab(selected);
    return true;
}

// The tabs.

void CTabWidget::AddTab(ICreatableWidget* page, const char* title, Core::EOwnership ownership) {
    const auto index = static_cast<int>(std::ssize(pages_));
    pages_.emplace_back(page, ownership, title);
    InsertTab(index);
    if (!IsCreated() || GetSelectedTab() != index) return page->Show(false);
    ShowSelectedPage();
}

void CTabWidget::InsertTab(int index) const {
    const TCITEMA item{TCIF_TEXT | TCIF_IMAGE, pages_[index].title.GetString(), -1};
    SendMessageA(GetHandle(), TCM_INSERTITEMA, index, reinterpret_cast<LPARAM>(&item));
}

void CTabWidget::RemoveAllTabs() {
    SendMessageA(GetHandle(), TCM_DELETEALLITEMS, 0, 0);
    pages_.clear();
}

// Selection.

int CTabWidget::GetSelectedTab() const {
    if (IsCreated() && !pages_.empty()) {
        selected_ = static_cast<int>(SendMessageA(GetHandle(), TCM_GETCURSEL, 0, 0));
    }
    return selected_;
}

void CTabWidget::SelectTab(int index) {
    selected_ = index;
    if (!IsCreated()) return;
    HidePage(static_cast<int>(SendMessageA(GetHandle(), TCM_SETCURSEL, index, 0)));
    ShowSelectedPage();
}

void CTabWidget::HidePage(int index) {
    if (index >= 0 && index < std::ssize(pages_)) pages_[index].widget->Show(false);
}

void CTabWidget::ShowSelectedPage() {
    const int index = GetSelectedTab();
    if (!IsCreated() || index < 0 || index >= std::ssize(pages_)) return;
    ICreatableWidget& page = *pages_[index].widget;
    if (!page.IsCreated()) page.CreateInWidget(*this);
    page.Show(true);
}

void CTabWidget::ProcessMessage(INativeEvent& event) {
    if (event.GetMessage() != kReflectedMessage + WM_NOTIFY) {
        return CSystemControl::ProcessMessage(event);
    }
    switch (reinterpret_cast<const NMHDR*>(event.GetLParam())->code) {
        case TCN_SELCHANGING:
            return HidePage(GetSelectedTab());
        case TCN_SELCHANGE:
            return ShowSelectedPage();
    }
}

}  // namespace Orvel::GUI::Widgets
