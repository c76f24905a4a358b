/*
 * Shows a menu as a chain of popup windows and runs its own message loop until they close.
 * TrackPopupMenu opens the first window and calls Run, which passes keys and the wheel to the
 * CPopups base and dispatches other messages, such as those of the mouse, to the windows. The base
 * calls back OpenMenu, Choose and Cancel. Entry i of menus_ belongs to entry i of windows_, and a
 * choice is posted to the owner after the loop ends.
 */
#include "platform/controls/Popups.h"
#include "platform/windowing/Desktop.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <optional>
#include <utility>

using namespace Platform;

namespace {

constexpr UINT kGreyed = MFS_GRAYED | MFS_DISABLED;

struct CChoice {
    HMENU menu;
    UINT position;
};

/// Shows a menu and its sub-menus until the user chooses an item or cancels.
class CMenuTracking : public CPopups {
public:
    CMenuTracking(HMENU menu, HWND owner) : owner_(owner), menus_{menu} {}

    bool Open(const POINT& point) {
        return CPopups::Open(owner_, GetRows(menus_[0]), {point.x, point.y, point.x, point.y},
                             true);
    }
    void Run();

    // Stays empty if the menu is cancelled.
    std::optional<CChoice> choice;

protected:
    void OpenMenu(std::size_t level, int row) override;
    void Choose(std::size_t level, int row) override;
    void Cancel() override { Close(); }

private:
    static std::vector<CPopupRow> GetRows(HMENU menu);
    void Handle(const MSG& message);
    /// Selects the next item that begins with the text that a key types.
    void FindItem(DWORD text);
    void Refresh();

    const HWND owner_;
    const HWND active_ = GetActiveWindow();
    /// The menu of each open window.
    std::vector<HMENU> menus_;
    // The menu counter that the last Refresh saw; the rows are rebuilt when it differs.
    int changes_ = 0;
};

// Separators become rows too, so that a row's index equals the item's position, which OpenMenu and
// Choose rely on.
std::vector<CPopupRow> CMenuTracking::GetRows(HMENU menu) {
    std::vector<CPopupRow> rows;
    for (const CMenuItem& item : GetMenuItems(menu)) {
        rows.push_back({.text = item.text,
                        .isSeparator = (item.type & MFT_SEPARATOR) != 0,
                        .isGreyed = (item.state & kGreyed) != 0,
                        .isChecked = (item.state & MFS_CHECKED) != 0,
                        .hasMenu = item.subMenu != nullptr});
    }
    return rows;
}

void CMenuTracking::OpenMenu(std::size_t level, int row) {
    const CMenuObject items = GetMenuItems(menus_[level]);
    // The menu may have lost items since its rows were built.
    if (row >= static_cast<int>(items.size())) return;
    // Closing windows leaves their menus in this list, so cut it first: with three menus and level
    // 0, one is kept and the new one becomes entry 1.
    menus_.resize(level + 1);
    menus_.push_back(items[row].subMenu);
    const HWND window = windows_[level]->GetWindow();
    RECT place{};
    GetWindowRect(window, &place);
    POINT corner{0, windows_[level]->GetRowPlace(row).top};
    ClientToScreen(window, &corner);
    CPopups::Open(owner_, GetRows(items[row].subMenu),
                  {place.left, corner.y, place.right, corner.y}, true);
}

void CMenuTracking::Choose(std::size_t level, int row) {
    choice = CChoice{menus_[level], static_cast<UINT>(row)};
    Close();
}

void CMenuTracking::Run() {
    TakeMouse();
    while (IsOpen()) {
        MSG message;
        Refresh();
        // Refresh closes all windows if the first menu has become empty, and the code below needs
        // a first window.
        if (!IsOpen()) break;
        // Close the menu if its owner was destroyed, or if another window was activated or captures
        // the mouse.
        if (!IsWindow(owner_) || GetActiveWindow() != active_ ||
            GetCapture() != windows_.front()->GetWindow()) {
            Close();
        } else if (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            Handle(message);
        } else {
            WaitInModalLoop(windows_.front()->GetWindow());
        }
    }
    Close();
}

void CMenuTracking::Handle(const MSG& message) {
    switch (message.message) {
        case WM_QUIT:
            // Post the message again for the outer loop, since it was removed from the queue here.
            PostQuitMessage(static_cast<int>(message.wParam));
            return Close();
        case WM_KEYDOWN:
            PressKey(message.wParam);
            return FindItem(GetKeyText(message));
        case WM_MOUSEWHEEL:
            // The high word is unsigned, so the cast restores the sign: 0xFF88 becomes -120.
            return TurnWheel(static_cast<std::int16_t>(HIWORD(message.wParam)));
        default:
            DispatchMessageA(&message);
    }
}

void CMenuTracking::FindItem(DWORD text) {
    std::string start;
    // The first byte is the lowest one: 0xA9C3 gives C3, then A9.
    for (; text; text >>= 8) start += static_cast<char>(text & 0xFF);
    if (IsOpen() && !start.empty()) MoveHot(1, start);
}

// Menus can change while they are shown. A window whose menu has no items left is closed together
// with all deeper ones.
void CMenuTracking::Refresh() {
    const int changes = CLockedSystem()->menuChanges;
    if (std::exchange(changes_, changes) == changes) return;
    for (std::size_t i = 0; i < windows_.size(); ++i) {
        if (GetMenuItemCount(menus_[i]) < 1) return CloseFrom(i);
        Update(i, GetRows(menus_[i]));
    }
}

}  // namespace

// Returns TRUE even if the user cancels; the choice arrives only as a posted message with the
// item's position and its menu.
BOOL TrackPopupMenu(HMENU menu, int x, int y, HWND owner) {
    CMenuTracking tracking(menu, owner);
    const bool canShow = IsWindow(owner) && GetMenuItemCount(menu) > 0;
    if (!canShow || !tracking.Open({x, y})) return FALSE;
    tracking.Run();
    if (const auto& choice = tracking.choice) {
        PostMessageA(owner, WM_MENUCOMMAND, choice->position,
                     reinterpret_cast<LPARAM>(choice->menu));
    }
    return TRUE;
}
