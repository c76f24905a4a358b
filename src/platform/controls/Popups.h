#pragma once

#include "platform/controls/Control.h"

#include <vector>

namespace Platform {

struct CPopupRow {
    std::string text;
    bool isSeparator = false;
    bool isGreyed = false;
    bool isChecked = false;
    /// Leads to a menu of its own.
    bool hasMenu = false;
};

class CPopups;

/// Rows to choose from, in a window that never takes the focus. Points are on the screen.
class CPopupWindow : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    HWND GetWindow() const { return window_; }
    const std::vector<CPopupRow>& GetRows() const { return rows_; }
    void SetRows(std::vector<CPopupRow> rows);
    /// What it takes to show everything.
    SIZE GetWantedSize() const;
    /// In client coordinates.
    RECT GetRowPlace(int row) const;

    bool Contains(const POINT& point) const;
    /// -1 for none.
    int FindRow(const POINT& point) const;
    /// -1 for none, or the row that the user has reached.
    int GetHot() const { return hot_; }
    void SetHot(int row);
    /// To the next row that can be chosen and begins with a text; from the end of a menu to its
    /// other end.
    void MoveHot(int direction, std::string_view start = {});
    void ShowHot();

    void ScrollBy(int distance);
    /// Scrolls one step while the pointer rests on one of the arrows; returns whether it does.
    bool ScrollAt(const POINT& point);

    /// Hears of the mouse and the timers; null for nobody.
    CPopups* user = nullptr;
    /// Menus leave a column for ticks.
    bool isMenu = false;
    /// The row whose menu is open.
    int opened = -1;

protected:
    void Draw(HDC dc) override;

private:
    void DrawRow(HDC dc, const CPopupRow& row, const RECT& place, bool isHot) const;
    /// Where rows show; arrows stand above and below when some do not.
    RECT GetRowArea() const;
    int GetTextLeft() const;
    bool Scrolls() const;

    std::vector<CPopupRow> rows_;
    /// Where the rows begin, and the last one ends, before anything is scrolled.
    std::vector<int> tops_{0};
    int textWidth_ = 0;
    int hot_ = -1;
    int scroll_ = 0;
};

/// The open windows of a list, or of a menu with its sub-menus. One of them has the mouse, and
/// whoever has the focus passes the keys on.
class CPopups {
public:
    virtual ~CPopups() = default;

    bool IsOpen() const { return !windows_.empty() && IsWindow(windows_.front()->GetWindow()); }
    /// From then on, all clicks come here.
    void TakeMouse() const;
    void Close() { CloseFrom(0); }

    void HandleMouse(UINT message, const POINT& point);
    void HandleTimer(const CPopupWindow& window, WPARAM timer);
    void PressKey(WPARAM key);
    void TurnWheel(int delta);

protected:
    /// Opens one more window beside a place on the screen: below or above a place without width,
    /// and of a list; to the right or left of a row. False when that fails.
    bool Open(HWND owner, std::vector<CPopupRow> rows, const RECT& place, bool isMenu);
    void CloseFrom(std::size_t level);
    /// The window keeps its place as far as the screen allows.
    void Update(std::size_t level, std::vector<CPopupRow> rows);

    /// Opens the menu of a row.
    virtual void OpenMenu(std::size_t /*level*/, int /*row*/) {}
    /// The row is neither grey nor a menu. Both this and the next one close the windows.
    virtual void Choose(std::size_t level, int row) = 0;
    virtual void Cancel() = 0;

    std::vector<std::shared_ptr<CPopupWindow>> windows_;

private:
    void MoveTo(const POINT& point);
    /// Opens what the row leads to, and closes what others have opened.
    void Follow(std::size_t level);
    void Enter(std::size_t level, int row);
    /// Counts from 0; the number of windows when the point is in none.
    std::size_t FindLevel(const POINT& point) const;

    /// Where the pointer was when the menu opened. Until it moves, it chooses nothing.
    POINT start_{};
    bool hasMoved_ = false;
};

}  // namespace Platform
