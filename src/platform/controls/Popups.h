#pragma once

#include "platform/controls/Control.h"

#include <vector>

namespace Platform {

struct CPopupRow {
    std::string text;
    bool isSeparator = false;
    bool isGreyed = false;
    bool isChecked = false;
    /// The row opens a sub-menu.
    bool hasMenu = false;
};

class CPopups;

/// A window with rows to choose from, which never gets the focus. Points are in screen coordinates.
class CPopupWindow : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    HWND GetWindow() const { return window_; }
    const std::vector<CPopupRow>& GetRows() const { return rows_; }
    void SetRows(std::vector<CPopupRow> rows);
    /// Returns the size that is needed to show all rows.
    SIZE GetWantedSize() const;
    /// In client coordinates.
    RECT GetRowPlace(int row) const;

    bool Contains(const POINT& point) const;
    /// Returns -1 if there is no row at the point, or a separator.
    int FindRow(const POINT& point) const;
    /// Returns the highlighted row, or -1.
    int GetHot() const { return hot_; }
    void SetHot(int row);
    /// Highlights the next row that can be chosen and begins with `start`. In a menu, the search
    /// continues at the other end.
    void MoveHot(int direction, std::string_view start = {});
    void ShowHot();
    /// Whether a row has been highlighted since the window opened, or since the last `Leave`.
    bool IsEntered() const { return isEntered_; }
    /// Call this when the mouse returns to the parent menu.
    void Leave();

    void ScrollBy(int distance);
    /// Scrolls one step if the point is on one of the arrows; returns whether it is.
    bool ScrollAt(const POINT& point);

    /// Receives the mouse and timer events of this window; may be null.
    CPopups* popups = nullptr;
    /// True for menus, which have a column for ticks.
    bool isMenu = false;
    /// The row whose sub-menu is open, or -1.
    int opened = -1;

protected:
    void Draw(HDC dc) override;

private:
    void DrawRow(HDC dc, const CPopupRow& row, const RECT& place, bool isHot) const;
    /// Returns the area of the rows. If there is not enough room for all, arrows are above and
    /// below it.
    RECT GetRowArea() const;
    int GetTextLeft() const;
    bool Scrolls() const;

    std::vector<CPopupRow> rows_;
    /// The top of each row, and the bottom of the last one, when nothing is scrolled.
    std::vector<int> tops_{0};
    int textWidth_ = 0;
    int hot_ = -1;
    bool isEntered_ = false;
    int scroll_ = 0;
};

/// The open windows of a list, or of a menu with its sub-menus. They never have the focus, so other
/// code must pass the keys to them.
class CPopups {
public:
    virtual ~CPopups() = default;

    bool IsOpen() const { return !windows_.empty() && IsWindow(windows_.front()->GetWindow()); }
    /// Captures the mouse, so that these windows get all clicks.
    void TakeMouse() const;
    void Close() { CloseFrom(0); }

    void HandleMouse(UINT message, const POINT& point);
    void HandleTimer(const CPopupWindow& window, WPARAM timer);
    void PressKey(WPARAM key);
    /// Scrolls the window under the pointer, or the one that opened last.
    void TurnWheel(int delta);

protected:
    /// Opens another window next to a place on the screen: the first window below or above it, a
    /// sub-menu to the right or left. Returns false if that fails.
    bool Open(HWND owner, std::vector<CPopupRow> rows, const RECT& place, bool isMenu);
    void CloseFrom(std::size_t level);
    /// Replaces the rows. The window moves only if it would not fit on the monitor otherwise.
    void Update(std::size_t level, std::vector<CPopupRow> rows);
    /// Moves the highlight by the keyboard: see `CPopupWindow::MoveHot`.
    void MoveHot(int direction, std::string_view start = {});

    /// Opens the sub-menu of a row.
    virtual void OpenMenu(std::size_t /*level*/, int /*row*/) {}
    /// Called for a row that is neither greyed nor a sub-menu. `Choose` and `Cancel` must close the
    /// windows.
    virtual void Choose(std::size_t level, int row) = 0;
    virtual void Cancel() = 0;

    std::vector<std::shared_ptr<CPopupWindow>> windows_;

private:
    void MoveTo(const POINT& point);
    /// Opens the sub-menu of the highlighted row, and closes those of other rows.
    void Follow(std::size_t level);
    void Enter(std::size_t level, int row);
    /// Returns the index of the window at the point, or the number of windows if there is none.
    std::size_t FindLevel(const POINT& point) const;
    /// Returns the index of the window that the keys control. If the mouse has opened a sub-menu,
    /// this is still the menu above, until a row of the sub-menu has been highlighted.
    std::size_t GetKeyLevel() const;

    /// Where the pointer was when the menu opened. Until the pointer moves or a button is pressed,
    /// the mouse chooses nothing.
    POINT start_{};
    bool hasMoved_ = false;
};

}  // namespace Platform
