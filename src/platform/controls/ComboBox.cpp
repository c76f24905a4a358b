/*
 * Implements a box that shows the selected item and opens a popup list to choose another. While
 * the list is open, this window still receives the keys, the wheel and the captured mouse, and
 * hands them to the functions of `CPopups`. An open list ends in `Choose` or `Cancel`, which close
 * it and reset the pressed look before they notify the parent. The selection is kept as an index,
 * and its text is also stored as the window's text, which is what gets drawn.
 */
#include "platform/controls/Controls.h"
#include "platform/controls/Popups.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <algorithm>

namespace Platform {

namespace {

constexpr int kArrowWidth = 18;
constexpr int kMargin = 4;

/// Shows the selected item of a list, which opens on demand.
class CComboBox : public CControl, private CPopups {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void Draw(HDC dc) override;

private:
    int GetCount() const { return static_cast<int>(items_.size()); }

    LRESULT Add(const char* text);
    LRESULT Select(int index);

    void OpenList();
    void BeginPress();
    void MovePress(UINT message, LPARAM place);
    void PressKeyWhenClosed(WPARAM key);

    void Choose(std::size_t level, int row) override;
    void Cancel() override;

    std::vector<std::string> items_;
    // An index into `items_`, or -1 for none. Only `Select` changes it, and it keeps the index in
    // range.
    int selected_ = -1;
};

LRESULT CComboBox::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_GETDLGCODE:
            // An open list needs keys such as Return and Escape, which a dialog would otherwise
            // use itself. A closed one needs just the arrows.
            return IsOpen() ? DLGC_WANTALLKEYS : DLGC_WANTARROWS;
        case CB_ADDSTRING:
            return Add(reinterpret_cast<const char*>(lParam));
        case CB_GETCOUNT:
            return GetCount();
        case CB_GETCURSEL:
            return selected_;
        case CB_SETCURSEL:
            return Select(static_cast<int>(wParam));
        case CB_GETDROPPEDSTATE:
            return IsOpen();
        case CB_INITSTORAGE:
            return 0;
        case WM_LBUTTONDOWN:
            BeginPress();
            return 0;
        case WM_MOUSEMOVE:
        case WM_LBUTTONUP:
            // Without the capture, no press began on the box, and the move only matters to the
            // base class.
            if (GetCapture() == window_) MovePress(message, lParam);
            break;
        case WM_KEYDOWN:
            IsOpen() ? PressKey(wParam) : PressKeyWhenClosed(wParam);
            return 0;
        case WM_MOUSEWHEEL:
            // If the list is closed, the parent gets the wheel.
            if (!IsOpen()) break;
            // The distance is signed: an upper word of 0xFF88 means -120, and would be 65416
            // without the cast.
            TurnWheel(static_cast<std::int16_t>(HIWORD(wParam)));
            return 0;
        case WM_KILLFOCUS:
        case WM_DESTROY:
            // The check keeps a closed list from sending CBN_SELENDCANCEL whenever the focus
            // leaves.
            if (IsOpen()) Cancel();
            break;
        default:
            break;
    }
    return CControl::Handle(message, wParam, lParam);
}

LRESULT CComboBox::Add(const char* text) {
    items_.emplace_back(text ? text : "");
    return GetCount() - 1;
}

LRESULT CComboBox::Select(int index) {
    // An index out of range becomes -1, which equals CB_ERR and is also the result. With three
    // items, 3 clears the selection.
    selected_ = index >= 0 && index < GetCount() ? index : -1;
    SetText(selected_ < 0 ? std::string() : items_[selected_]);
    return selected_;
}

void CComboBox::OpenList() {
    std::vector<CPopupRow> rows;
    // Rows are in the order of the items, so the row passed to `Choose` is also the item's index.
    for (const std::string& item : items_) rows.push_back({.text = item});
    RECT place{};
    GetWindowRect(window_, &place);
    if (rows.empty() || !Open(window_, std::move(rows), place, false)) return;
    windows_.front()->SetHot(selected_);
    windows_.front()->ShowHot();
    // Gives the box its pressed look for as long as the list is open.
    isPressed_ = true;
    Invalidate();
}

/// Lets the user press the mouse button on the box, and release it on an item to choose the item.
void CComboBox::BeginPress() {
    SetFocus(window_);
    OpenList();
    // An empty list does not open, and then the mouse must not be captured.
    if (IsOpen()) SetCapture(window_);
}

void CComboBox::MovePress(UINT message, LPARAM place) {
    POINT point{GET_X_LPARAM(place), GET_Y_LPARAM(place)};
    // The list is a different window, so the point is converted from this window's coordinates to
    // those of the screen.
    ClientToScreen(window_, &point);
    // The capture is given up first, since the release can choose an item and so notify the
    // parent.
    if (message == WM_LBUTTONUP) ReleaseCapture();
    HandleMouse(message, point);
    if (message == WM_LBUTTONUP) TakeMouse();
}

void CComboBox::PressKeyWhenClosed(WPARAM key) {
    if (key != VK_UP && key != VK_DOWN) return;
    // The state is negative while the key is down, so Alt with an arrow key opens the list instead
    // of changing the selection.
    if (GetKeyState(VK_MENU) < 0) {
        OpenList();
        return TakeMouse();
    }
    const int next = selected_ + (key == VK_UP ? -1 : 1);
    // Steps beyond either end are ignored. From no selection (-1), Down gives 0 and Up gives -2,
    // which does nothing. Using `Choose` sends the parent the same notifications as a choice from
    // the list.
    if (next >= 0 && next < GetCount()) Choose(0, next);
}

// The level is ignored, since the list has no submenus. The selection is stored before the
// notifications, so a handler that asks for it gets the new item.
void CComboBox::Choose(std::size_t, int row) {
    Close();
    isPressed_ = false;
    Select(row);
    for (const WORD code : {CBN_SELENDOK, CBN_SELCHANGE, CBN_CLOSEUP}) SendCommand(code);
}

// Leaves the selection alone. It must request the repaint itself, which `Choose` gets through
// `Select`.
void CComboBox::Cancel() {
    Close();
    isPressed_ = false;
    Invalidate();
    for (const WORD code : {CBN_SELENDCANCEL, CBN_CLOSEUP}) SendCommand(code);
}

void CComboBox::Draw(HDC dc) {
    const CLook look = GetLook();
    const RECT client = GetClient();
    // The limit keeps the arrow's area from starting left of a very narrow control. At a width of
    // 100, the text lies between 4 and 82.
    const LONG arrow = std::max<LONG>(client.right - kArrowWidth, 0);
    const COLORREF color = GetTextColor(look);
    Fill(dc, client, GetBackgroundColor(look));
    DrawArrow(dc, {arrow, 0, client.right, client.bottom}, EArrow::kDown, color);
    DrawLabel(dc, GetText(), {kMargin, 0, arrow, client.bottom}, color);
}

}  // namespace

LRESULT HandleComboBox(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return HandleControl<CComboBox>(window, message, wParam, lParam);
}

}  // namespace Platform
