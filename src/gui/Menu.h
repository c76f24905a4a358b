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

/// A list of texts, actions and sub-menus, known by their positions; separators count too. Items
/// that run an action are enabled as it is, also while the menu is open. What is given by reference
/// must outlive its item.
class CMenuBase {
public:
    virtual ~CMenuBase();
    CMenuBase(const CMenuBase&) = delete;
    CMenuBase& operator=(const CMenuBase&) = delete;

    HMENU GetHandle() const { return menu_; }
    /// The text of the item that opens the menu in another one.
    const char* GetTitle() const { return title_.GetString(); }

    void AddTextItem(const char* text);
    void AddItem(DataModel::Objects::IConstAction& action);
    void AddItem(std::unique_ptr<DataModel::Objects::IConstAction> action);
    void AddSeparator();
    void AddSubMenu(CMenuBase& menu);
    void AddSubMenu(std::unique_ptr<CMenuBase> menu);
    /// `recursive` also empties the sub-menus that live on.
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

    /// An item here or in a sub-menu. Null when somebody else has added it.
    const CItem* FindItem(HMENU menu, UINT position) const;

private:
    CItem& InsertItem(const char* text, CMenuBase* subMenu = nullptr);
    void FollowAction(CItem& item);
    void SetItemState(UINT position, UINT flags, bool set);

    const HMENU menu_;
    const Core::CCharString title_;
    std::vector<std::unique_ptr<CItem>> items_;
};

/// A menu inside another one.
class CMenu : public CMenuBase {
public:
    explicit CMenu(const char* title) : CMenuBase(CreateMenu(), title) {}
};

/// A menu that opens anywhere on the screen.
class CPopupMenu : public CMenuBase {
public:
    static constexpr unsigned kNoItem = 0xFFFFFFFF;

    CPopupMenu() : CMenuBase(CreatePopupMenu(), "") {}

    /// Shows the menu at a point of the screen until it closes, runs the action that was chosen,
    /// and returns the position of the item in its menu. Messages are handled meanwhile, so that
    /// the caller may be gone afterwards.
    unsigned Track(HWND owner, const Core::C2DPoint& point);
    unsigned Track(const IWidget& owner, const Core::C2DPoint& point);
    unsigned Track(const IWindow& owner, const Core::C2DPoint& point);
};

}  // namespace Orvel::GUI
