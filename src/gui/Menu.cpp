#include "gui/Menu.h"

#include "gui/interfaces/Widget.h"
#include "gui/interfaces/Window.h"

#include <algorithm>

namespace Orvel::GUI {

using DataModel::Objects::IConstAction;

namespace {

std::uintptr_t GetItemData(HMENU menu, UINT position) {
    MENUITEMINFOA item{};
    item.fMask = MIIM_DATA;
    return GetMenuItemInfoA(menu, position, &item) ? item.dwItemData : 0;
}

}  // namespace

CMenuBase::~CMenuBase() {
    Clear(false);
    DestroyMenu(menu_);
}

CMenuBase::CItem& CMenuBase::InsertItem(const char* text, CMenuBase* subMenu) {
    const auto position = static_cast<UINT>(GetMenuItemCount(menu_));
    items_.emplace_back(new CItem{*this, position});
    MENUITEMINFOA item{};
    item.fMask = MIIM_FTYPE | MIIM_STRING | MIIM_DATA | MIIM_ID;
    item.wID = position + 1;
    item.dwTypeData = text;
    item.dwItemData = reinterpret_cast<std::uintptr_t>(items_.back().get());
    if (subMenu) {
        item.fMask |= MIIM_SUBMENU;
        item.hSubMenu = subMenu->GetHandle();
    }
    InsertMenuItemA(menu_, position, &item);
    return *items_.back();
}

void CMenuBase::FollowAction(CItem& item) {
    item.enableChanged.emplace(item.action->GetEnableChangedEventProvider(), &item,
                               &CItem::OnEnableChanged);
    item.OnEnableChanged();
}

void CMenuBase::AddTextItem(const char* text) { InsertItem(text); }

void CMenuBase::AddItem(IConstAction& action) {
    CItem& item = InsertItem(action.GetInfo().GetName());
    item.action.Set(&action, Core::kBorrowed);
    FollowAction(item);
}

void CMenuBase::AddItem(std::unique_ptr<IConstAction> action) {
    CItem& item = InsertItem(action->GetInfo().GetName());
    item.action.Set(std::move(action));
    FollowAction(item);
}

void CMenuBase::AddSeparator() {
    MENUITEMINFOA item{};
    item.fMask = MIIM_FTYPE;
    item.fType = MFT_SEPARATOR;
    InsertMenuItemA(menu_, static_cast<UINT>(GetMenuItemCount(menu_)), &item);
}

void CMenuBase::AddSubMenu(CMenuBase& menu) {
    InsertItem(menu.GetTitle(), &menu).subMenu.Set(&menu, Core::kBorrowed);
}

void CMenuBase::AddSubMenu(std::unique_ptr<CMenuBase> menu) {
    InsertItem(menu->GetTitle(), menu.get()).subMenu.Set(std::move(menu));
}

void CMenuBase::Clear(bool recursive) {
    for (int position = GetMenuItemCount(menu_) - 1; position >= 0; --position) {
        RemoveMenu(menu_, position);
    }
    for (const auto& item : items_) {
        if (recursive && item->subMenu.Get()) item->subMenu->Clear(true);
    }
    items_.clear();
}

void CMenuBase::SetItemState(UINT position, UINT flags, bool set) {
    MENUITEMINFOA item{};
    item.fMask = MIIM_STATE;
    if (!GetMenuItemInfoA(menu_, position, &item)) return;
    item.fState = set ? item.fState | flags : item.fState & ~flags;
    SetMenuItemInfoA(menu_, position, &item);
}

void CMenuBase::CheckItem(UINT position, bool checked) {
    SetItemState(position, MFS_CHECKED, checked);
}

void CMenuBase::EnableItem(UINT position, bool enabled) {
    SetItemState(position, MFS_GRAYED | MFS_DISABLED, !enabled);
}

const CMenuBase::CItem* CMenuBase::FindItem(HMENU menu, UINT position) const {
    const std::uintptr_t data = menu == menu_ ? GetItemData(menu, position) : 0;
    for (const auto& item : items_) {
        if (reinterpret_cast<std::uintptr_t>(item.get()) == data) return item.get();
        if (const CMenuBase* const subMenu = item->subMenu.Get()) {
            if (const CItem* const found = subMenu->FindItem(menu, position)) return found;
        }
    }
    return nullptr;
}

unsigned CPopupMenu::Track(HWND owner, const Core::C2DPoint& point) {
    TrackPopupMenu(GetHandle(), point.GetX(), point.GetY(), owner);
    MSG message;
    if (!PeekMessageA(&message, owner, WM_MENUCOMMAND, WM_MENUCOMMAND, PM_REMOVE)) return kNoItem;
    const auto position = static_cast<UINT>(message.wParam);
    const CItem* const item = FindItem(reinterpret_cast<HMENU>(message.lParam), position);
    if (!item) {
        DispatchMessageA(&message);
        return kNoItem;
    }
    if (item->action.Get()) item->action->Execute();
    return position;
}

unsigned CPopupMenu::Track(const IWidget& owner, const Core::C2DPoint& point) {
    return Track(owner.GetHandle(), point);
}

unsigned CPopupMenu::Track(const IWindow& owner, const Core::C2DPoint& point) {
    return Track(owner.GetHandle(), point);
}

}  // namespace Orvel::GUI
