/*
 * Keeps a chain of popup windows, in which a window after the first is a sub-menu of the one
 * before it, and also shows plain lists that are fitted to a given place. The windows pass mouse
 * messages and timers to CPopups, which finds the window under the pointer, moves the highlight,
 * and opens or closes sub-menus. Follow opens the sub-menu of the highlighted row, while Enter
 * also chooses plain rows. Derived classes supply OpenMenu, Choose and Cancel. The `opened` row of
 * a window and its entered flag decide which rows stay highlighted and which window gets the keys.
 */
#include "platform/controls/Popups.h"

#include "platform/Path.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>
#include <utility>

namespace Platform {

namespace {

constexpr const char* kClass = "#Popup";

constexpr int kBorder = 3;
constexpr int kRowMargin = 3;
constexpr int kSeparatorHeight = 7;
constexpr int kTextMargin = 6;
// The width of the column for the tick on the left, and of the one for the arrow on the right.
constexpr int kMarkWidth = 20;
constexpr int kArrowHeight = 14;
constexpr int kScrollStep = 20;

constexpr WPARAM kOpenTimer = 1;
constexpr WPARAM kScrollTimer = 2;
/// How long the mouse must rest on a row before its sub-menu opens, so that the mouse can cross
/// other rows on its way into an open sub-menu.
constexpr UINT kOpenMs = 250;
// With kScrollStep, this scrolls 20 pixels every 60 ms, or about 333 pixels per second.
constexpr UINT kScrollMs = 60;

}  // namespace

LRESULT CPopupWindow::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    // The window may be closed meanwhile, but this object exists until the function returns.
    switch (message) {
        case WM_MOUSEMOVE:
        case WM_LBUTTONDOWN:
        case WM_LBUTTONUP:
        case WM_RBUTTONDOWN:
        case WM_RBUTTONUP: {
            POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
            // The window that captured the mouse also gets the messages meant for the other
            // windows, so the point is passed on in screen coordinates.
            ClientToScreen(window_, &point);
            // A window that is closed while a button is down gets a button-up, which must choose
            // nothing.
            if (popups && IsUsable()) popups->HandleMouse(message, point);
            return 0;
        }
        case WM_TIMER:
            if (popups) popups->HandleTimer(*this, wParam);
            return 0;
        default:
            return CControl::Handle(message, wParam, lParam);
    }
}

// Row i lies between tops_[i] and tops_[i + 1], so tops_ has one entry more than there are rows.
// With a row height of 20, a row, a separator and a row give 3, 23, 30 and 50.
void CPopupWindow::SetRows(std::vector<CPopupRow> rows) {
    rows_ = std::move(rows);
    tops_ = {kBorder};
    textWidth_ = 0;
    const int rowHeight = Measure("X").cy + 2 * kRowMargin;
    // The text of the window contains all rows, so that tests and `WaitInModalLoop` can read them.
    std::string text;
    for (const CPopupRow& row : rows_) {
        text += row.text + '\n';
        tops_.push_back(tops_.back() + (row.isSeparator ? kSeparatorHeight : rowHeight));
        textWidth_ = std::max<int>(textWidth_, Measure(row.text).cx);
    }
    SetText(text);
    // Keeps the highlight when rows are replaced, unless its index no longer exists.
    if (hot_ >= static_cast<int>(rows_.size())) hot_ = -1;
    ScrollBy(0);
}

int CPopupWindow::GetTextLeft() const { return kBorder + (isMenu ? kMarkWidth : kTextMargin); }

// The text's left offset is counted twice, which in a menu leaves room for the arrow on the right.
SIZE CPopupWindow::GetWantedSize() const {
    return {2 * GetTextLeft() + textWidth_, tops_.back() + kBorder};
}

bool CPopupWindow::Scrolls() const { return GetWantedSize().cy > GetClient().bottom; }

// When the rows do not fit, the strips for the arrows replace the border at the top and bottom, so
// rows are visible only between them.
RECT CPopupWindow::GetRowArea() const {
    const RECT client = GetClient();
    const int border = Scrolls() ? kArrowHeight : kBorder;
    return {client.left + kBorder, client.top + border, client.right - kBorder,
            client.bottom - border};
}

RECT CPopupWindow::GetRowPlace(int row) const {
    const RECT area = GetRowArea();
    // tops_ already contains the border, so it is subtracted here. Unscrolled, row 0 starts
    // exactly at area.top: 14 - 3 + 3 = 14 with arrows.
    const LONG start = area.top - kBorder - scroll_;
    return {area.left, start + tops_[row], area.right, start + tops_[row + 1]};
}

bool CPopupWindow::Contains(const POINT& point) const {
    RECT place{};
    GetWindowRect(window_, &place);
    return IsInside(point, place);
}

int CPopupWindow::FindRow(const POINT& point) const {
    POINT inside = point;
    ScreenToClient(window_, &inside);
    // Rows that are partly scrolled out extend below the arrows, where they must not be found.
    if (!IsInside(inside, GetRowArea())) return -1;
    for (int i = 0; i < static_cast<int>(rows_.size()); ++i) {
        // Separators count as no row, but greyed rows are returned, and callers must check them.
        if (IsInside(inside, GetRowPlace(i))) return rows_[i].isSeparator ? -1 : i;
    }
    return -1;
}

// A row of -1 removes the highlight. The window still counts as entered then, until Leave, so that
// it keeps receiving the keys.
void CPopupWindow::SetHot(int row) {
    if (row >= static_cast<int>(rows_.size())) row = -1;
    isEntered_ |= row >= 0;
    if (std::exchange(hot_, row) != row) Invalidate();
}

void CPopupWindow::Leave() {
    SetHot(-1);
    isEntered_ = false;
}

// Highlights the next usable row whose text begins with `start`; an empty `start` accepts any
// text. Menus wrap around, while lists stop at their ends. At most `count` steps are made, so if
// nothing matches, the highlight stays as it is.
void CPopupWindow::MoveHot(int direction, std::string_view start) {
    const int count = static_cast<int>(rows_.size());
    // Without a highlight, moving up begins behind the last row: with 5 rows, 5 becomes 4. Moving
    // down begins at -1, which becomes 0.
    int row = hot_ < 0 && direction < 0 ? count : hot_;
    for (int steps = 0; steps < count; ++steps) {
        row += direction;
        if (isMenu) row = (row + count) % count;
        if (row < 0 || row >= count) return;
        const CPopupRow& next = rows_[row];
        const std::string_view text = next.text;
        if (next.isSeparator || next.isGreyed) continue;
        if (CompareNames(text.substr(0, start.size()), start) != 0) continue;
        SetHot(row);
        return ShowHot();
    }
}

void CPopupWindow::ShowHot() {
    if (hot_ < 0) return;
    const RECT area = GetRowArea();
    const RECT place = GetRowPlace(hot_);
    // At most one of the terms applies if the row fits into the area. With an area from 14 to 114,
    // a row from 110 to 130 scrolls by 16, and one from 4 to 24 by -10.
    ScrollBy(std::min(place.top - area.top, 0) + std::max(place.bottom - area.bottom, 0));
}

// Limits the position to the range from 0 to the hidden height: 300 pixels of rows in an area of
// 200 allow at most 100. A distance of 0 therefore corrects the position after the rows or the
// size have changed.
void CPopupWindow::ScrollBy(int distance) {
    const RECT area = GetRowArea();
    const int content = tops_.back() - kBorder;
    scroll_ =
        std::clamp(scroll_ + distance, 0, std::max<int>(content - (area.bottom - area.top), 0));
    Invalidate();
}

// Returns true while the pointer is on one of the arrows, even if the end is reached, which keeps
// the scroll timer running in HandleTimer.
bool CPopupWindow::ScrollAt(const POINT& point) {
    POINT inside = point;
    ScreenToClient(window_, &inside);
    if (!Scrolls() || !IsInside(inside, GetClient())) return false;
    const RECT area = GetRowArea();
    if (inside.y >= area.top && inside.y < area.bottom) return false;
    ScrollBy(inside.y < area.top ? -kScrollStep : kScrollStep);
    return true;
}

void CPopupWindow::Draw(HDC dc) {
    const RECT client = GetClient();
    Fill(dc, client, kBorderColor);
    Fill(dc, {1, 1, client.right - 1, client.bottom - 1}, GetBackgroundColor({}));
    const RECT area = GetRowArea();
    if (Scrolls()) {
        DrawArrow(dc, {0, 0, client.right, area.top}, EArrow::kUp, GetTextColor({}));
        DrawArrow(dc, {0, area.bottom, client.right, client.bottom}, EArrow::kDown,
                  GetTextColor({}));
    }
    // Keeps rows that are partly scrolled out from painting over the arrows.
    IntersectClipRect(dc, area.left, area.top, area.right, area.bottom);
    for (int i = 0; i < static_cast<int>(rows_.size()); ++i) {
        DrawRow(dc, rows_[i], GetRowPlace(i), i == hot_);
    }
}

void CPopupWindow::DrawRow(HDC dc, const CPopupRow& row, const RECT& place, bool isHot) const {
    if (row.isSeparator) {
        const LONG middle = (place.top + place.bottom) / 2;
        return Fill(dc, {place.left, middle, place.right, middle + 1},
                    GetBorderColor({.isDisabled = true}));
    }
    COLORREF color = GetTextColor({.isDisabled = row.isGreyed});
    // The mouse can make a greyed row the hot one, but it is not drawn as highlighted.
    if (isHot && !row.isGreyed) {
        Fill(dc, place, GetSysColor(COLOR_HIGHLIGHT));
        color = GetSysColor(COLOR_HIGHLIGHTTEXT);
    }
    const RECT mark{place.left, place.top, place.left + kMarkWidth, place.bottom};
    const RECT arrow{place.right - kMarkWidth, place.top, place.right, place.bottom};
    if (row.isChecked) DrawTick(dc, mark, color);
    if (row.hasMenu) DrawArrow(dc, arrow, EArrow::kRight, color);
    DrawLabel(dc, row.text, {GetTextLeft(), place.top, place.right, place.bottom}, color);
}

// Adds a window to the end of the chain. `place` is in screen coordinates: the control's area for
// a list, or what a menu should appear next to. If it returns false, the chain is unchanged.
bool CPopups::Open(HWND owner, std::vector<CPopupRow> rows, const RECT& place, bool isMenu) {
    // Registers the class once; a failure is remembered and makes later calls fail too.
    static const bool isRegistered = [] {
        const WNDCLASSA description{0, HandleControl<CPopupWindow>, nullptr, nullptr, kClass};
        return RegisterClassA(&description);
    }();
    if (!isRegistered) return false;
    const HWND window = CreateWindowExA(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE, kClass,
                                        "", WS_POPUP, 0, 0, 0, 0, owner, nullptr);
    const auto popup = std::static_pointer_cast<CPopupWindow>(CControl::Find(window));
    if (!popup) return false;
    popup->popups = this;
    popup->isMenu = isMenu;
    if (!isMenu) {
        // A list uses the font of its owner, which must be set before SetRows measures the text.
        SendMessageA(window, WM_SETFONT, SendMessageA(owner, WM_GETFONT, 0, 0), FALSE);
    }
    popup->SetRows(std::move(rows));

    const RECT monitor = FindMonitor({place.left, place.top});
    const CSpan across{monitor.left, monitor.right};
    const CSpan down{monitor.top, monitor.bottom};
    const SIZE wanted = popup->GetWantedSize();
    const bool isList = !isMenu;
    const bool isFirst = windows_.empty();
    // A list must not cover its control, so it gets the larger space above or below: on a monitor
    // from 0 to 1000, a control from 700 to 720 leaves 700.
    const int room =
        isList ? std::max(place.top - down.low, down.high - place.bottom) : down.high - down.low;
    const int width = std::max(wanted.cx, isList ? place.right - place.left : 0);
    const int height = std::min<int>(wanted.cy, room);
    const int x = isList ? PlaceWithin(across, width, place.left)
                         : PlaceBeside(across, width, {place.left, place.right});
    const int y = isFirst ? PlaceBeside(down, height, {place.top, place.bottom})
                          : PlaceWithin(down, height, place.top);
    if (isFirst) {
        // Until the mouse moves away from here or a button is pressed, a menu ignores button-ups,
        // so that releasing the click that opened it chooses nothing. A list reacts at once.
        GetCursorPos(&start_);
        hasMoved_ = isList;
    }
    windows_.push_back(popup);
    SetWindowPos(window, HWND_TOP, x, y, width, height, 0);
    ShowWindow(window, SW_SHOWNOACTIVATE);
    return true;
}

void CPopups::Update(std::size_t level, std::vector<CPopupRow> rows) {
    CPopupWindow& window = *windows_[level];
    window.SetRows(std::move(rows));
    RECT place{};
    GetWindowRect(window.GetWindow(), &place);
    const RECT monitor = FindMonitor({place.left, place.top});
    SIZE size = window.GetWantedSize();
    size.cy = std::min(size.cy, monitor.bottom - monitor.top);
    const auto [x, y] = PlaceWithin(monitor, size, {place.left, place.top});
    SetWindowPos(window.GetWindow(), nullptr, x, y, size.cx, size.cy, SWP_NOZORDER);
    // SetRows limited the scroll position by the old size of the window, so do it again for the
    // new one.
    window.ScrollBy(0);
}

// Closes the deepest window first. A window is removed from the chain and loses its `popups`
// pointer before it is destroyed, so messages that arrive meanwhile cannot reach the chain. The
// local pointer keeps the object alive until then.
void CPopups::CloseFrom(std::size_t level) {
    while (windows_.size() > level) {
        const std::shared_ptr<CPopupWindow> last = windows_.back();
        windows_.pop_back();
        last->popups = nullptr;
        if (GetCapture() == last->GetWindow()) ReleaseCapture();
        DestroyWindow(last->GetWindow());
    }
    // The last remaining window has no open sub-menu any more.
    if (level > 0 && !windows_.empty()) windows_.back()->opened = -1;
}

// Gives the mouse to the first window, even if sub-menus are open, so that presses outside the
// windows are noticed as well.
void CPopups::TakeMouse() const {
    if (const HWND other = GetCapture()) EndCapture(other);
    if (IsOpen()) SetCapture(windows_.front()->GetWindow());
}

// Searches from the deepest window, since sub-menus may overlap their parents. Returns the number
// of windows if none contains the point: with three windows and a point only in the second, the
// loop stops at 2 and the result is 1.
std::size_t CPopups::FindLevel(const POINT& point) const {
    std::size_t level = windows_.size();
    while (level > 0 && !windows_[level - 1]->Contains(point)) --level;
    return level > 0 ? level - 1 : windows_.size();
}

// A press only opens sub-menus, and the release chooses a row, so the user can press, drag and
// release. A press outside all windows cancels, but a release there does nothing.
void CPopups::HandleMouse(UINT message, const POINT& point) {
    const bool isPress = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN;
    if (isPress) hasMoved_ = true;
    // Must come first, because Follow opens the sub-menu of the highlighted row.
    MoveTo(point);
    if (message == WM_MOUSEMOVE || !hasMoved_) return;
    const std::size_t level = FindLevel(point);
    if (level == windows_.size()) {
        if (isPress) Cancel();
        return;
    }
    const int row = windows_[level]->FindRow(point);
    if (row < 0) return;
    if (isPress) {
        Follow(level);
    } else {
        Enter(level, row);
    }
}

void CPopups::MoveTo(const POINT& point) {
    hasMoved_ |= point.x != start_.x || point.y != start_.y;
    const std::size_t level = FindLevel(point);
    if (!hasMoved_ || level == windows_.size()) return;
    // In the menus above this one, highlight the rows whose sub-menus are open.
    for (std::size_t i = 0; i < level; ++i) {
        // The pointer has reached a deeper window, so a row that it crossed on the way must not
        // open its sub-menu any more.
        KillTimer(windows_[i]->GetWindow(), kOpenTimer);
        windows_[i]->SetHot(windows_[i]->opened);
    }
    // Makes the keys go to the window under the pointer instead of a deeper one.
    for (std::size_t i = level + 1; i < windows_.size(); ++i) windows_[i]->Leave();
    CPopupWindow& window = *windows_[level];
    const int before = window.GetHot();
    window.SetHot(window.FindRow(point));
    // Setting the timer again restarts it, so the delay counts from the last change of the row.
    if (window.GetHot() != before) SetTimer(window.GetWindow(), kOpenTimer, kOpenMs);
    // The pointer may be on an arrow; if it is not, HandleTimer stops the timer at its first tick.
    if (window.GetHot() < 0) SetTimer(window.GetWindow(), kScrollTimer, kScrollMs);
}

// Timers repeat until they are killed. The scroll timer goes on as long as ScrollAt succeeds, and
// the open timer runs only once.
void CPopups::HandleTimer(const CPopupWindow& window, WPARAM timer) {
    POINT pointer;
    GetCursorPos(&pointer);
    const auto found = std::ranges::find(windows_, &window, &std::shared_ptr<CPopupWindow>::get);
    if (found == windows_.end()) return;
    if (timer == kScrollTimer && (*found)->ScrollAt(pointer)) return;
    KillTimer(window.GetWindow(), timer);
    if (timer == kOpenTimer) Follow(found - windows_.begin());
}

// Makes the open sub-menus match the highlighted row. Does nothing if its sub-menu is already
// open; otherwise closes the deeper windows, even if the new row has no sub-menu.
void CPopups::Follow(std::size_t level) {
    const std::shared_ptr<CPopupWindow> window = windows_[level];
    KillTimer(window->GetWindow(), kOpenTimer);
    const int row = window->GetHot();
    if (row < 0 || row == window->opened) return;
    CloseFrom(level + 1);
    const CPopupRow& chosen = window->GetRows()[row];
    if (!chosen.hasMenu || chosen.isGreyed) return;
    OpenMenu(level, row);
    // OpenMenu may have opened nothing, so only a window that was really added is recorded.
    if (windows_.size() > level + 1) window->opened = row;
}

void CPopups::Enter(std::size_t level, int row) {
    const CPopupRow& chosen = windows_[level]->GetRows()[row];
    if (chosen.isGreyed) return;
    if (chosen.hasMenu) return Follow(level);
    Choose(level, row);
}

// Finds the deepest window that was entered, or the first one if none was. A sub-menu that opened
// because the mouse rested on its row is not entered yet, so the keys still move in its parent.
// Needs at least one open window.
std::size_t CPopups::GetKeyLevel() const {
    std::size_t level = windows_.size() - 1;
    while (level > 0 && !windows_[level]->IsEntered()) --level;
    return level;
}

void CPopups::MoveHot(int direction, std::string_view start) {
    const std::size_t level = GetKeyLevel();
    CPopupWindow& window = *windows_[level];
    window.MoveHot(direction, start);
    // The sub-menu stays open only if the highlight is still on its row.
    if (window.GetHot() != window.opened) CloseFrom(level + 1);
}

void CPopups::PressKey(WPARAM key) {
    if (!IsOpen()) return;
    const std::size_t level = GetKeyLevel();
    const std::shared_ptr<CPopupWindow> window = windows_[level];
    // Left and Escape close the deepest window, even if the keys go to one above it.
    const std::size_t last = windows_.size() - 1;
    const int row = window->GetHot();
    const bool isOnMenu = row >= 0 && window->GetRows()[row].hasMenu;
    switch (key) {
        case VK_UP:
        case VK_DOWN:
            return MoveHot(key == VK_UP ? -1 : 1);
        case VK_RETURN:
        case VK_RIGHT:
            if (key == VK_RIGHT && !isOnMenu) return;
            if (row >= 0) Enter(level, row);
            // There is no window to enter if the row was plain or greyed, or if OpenMenu opened
            // nothing. Enter may also have closed the whole chain.
            if (!isOnMenu || windows_.size() <= level + 1) return;
            // Highlight the first row of the sub-menu, whose own sub-menu may still be open.
            CloseFrom(level + 2);
            return windows_.back()->MoveHot(1);
        case VK_LEFT:
            if (last > 0) CloseFrom(last);
            return;
        case VK_ESCAPE:
            return last > 0 ? CloseFrom(last) : Cancel();
        default:
            return;
    }
}

void CPopups::TurnWheel(int delta) {
    if (!IsOpen()) return;
    POINT pointer;
    GetCursorPos(&pointer);
    // If the pointer is outside all windows, the wheel scrolls the deepest one.
    const std::size_t level = std::min(FindLevel(pointer), windows_.size() - 1);
    // Turning the wheel up gives a positive delta and scrolls back: 120 becomes -60 pixels.
    windows_[level]->ScrollBy(-delta / 2);
    // Another row may be under the pointer now.
    MoveTo(pointer);
}

}  // namespace Platform
