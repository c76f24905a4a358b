#pragma once

#include "core/CharString.h"
#include "core/Geometry.h"
#include "core/Listener.h"
#include "datamodel/objects/Action.h"
#include "platform/windowing/Menus.h"

#include <memory>
#include <optional>
#include <vector>

namespace Orvel::GUI {

class IWidget;
class IWindow;

/// A menu of texts, actions and sub-menus. Positions count from 0 and include separators. An item
/// with an action is enabled while the action is, even if this changes while the menu is open.
/// Actions and sub-menus that are passed by reference must outlive their items.
class CMenuBase {
public:
    virtual ~CMenuBase();
    CMenuBase(const CMenuBase&) = delete;
    CMenuBase& operator=(const CMenuBase&) = delete;

    HMENU GetHandle() const { return menu_; }
    /// The text of the item that opens this menu as a sub-menu.
    const char* GetTitle() const { return title_.GetString(); }

    void AddTextItem(const char* text);
    void AddItem(DataModel::Objects::IConstAction& action);
    void AddItem(std::unique_ptr<DataModel::Objects::IConstAction> action);
    void AddSeparator();
    void AddSubMenu(CMenuBase& menu);
    void AddSubMenu(std::unique_ptr<CMenuBase> menu);
    /// `recursive` also clears the borrowed sub-menus.
    void Clear(bool recursive);

    void CheckItem(UINT position, bool checked);
    void EnableItem(UINT position, bool enabled);

protected:
    CMenuBase(HMENU menu, const char* title) : menu_(menu), title_(title) {}

    struct CItem {
        using CAction = Core::TOwnership<DataModel::Objects::IConstAction>;

        void OnEnableChanged() { menu.EnableItem(position, action->IsEnabled()); }

        CMenuBase& menu;
        const UINT position;
        CAction action{nullptr};
        Core::TOwnership<CMenuBase> subMenu{nullptr};
        std::optional<Core::TListener<CItem>> enableChanged{};
    };

    /// Returns an item of this menu or of its sub-menus, or null if the item was added through the
    /// menu's handle by other code.
    const CItem* FindItem(HMENU menu, UINT position) const;

private:
    CItem& InsertItem(const char* text, CMenuBase* subMenu = nullptr);
    void FollowAction(CItem& item);
    void SetItemState(UINT position, UINT flags, bool set);

    const HMENU menu_;
    const Core::CCharString title_;
    std::vector<std::unique_ptr<CItem>> items_;
};

/// A sub-menu.
class CMenu : public CMenuBase {
public:
    explicit CMenu(const char* title) : CMenuBase(CreateMenu(), title) {}
};

/// A menu that opens anywhere on the screen.
class CPopupMenu : public CMenuBase {
public:
    static constexpr unsigned kNoItem = 0xFFFFFFFF;

    CPopupMenu() : CMenuBase(CreatePopupMenu(), "") {}

    /// Opens the menu at a point on the screen, waits until the user selects an item, and runs its
    /// action. Returns the position of the item in its own menu, or `kNoItem`. Messages are handled
    /// meanwhile, so the caller may have been destroyed when this returns.
    unsigned Track(HWND owner, const Core::C2DPoint& point);
    unsigned Track(const IWidget& owner, const Core::C2DPoint& point);
    unsigned Track(const IWindow& owner, const Core::C2DPoint& point);
};

}  // namespace Orvel::GUI
