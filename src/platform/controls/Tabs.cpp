#include "platform/controls/Control.h"
#include "platform/controls/Controls.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <algorithm>
#include <utility>

namespace Platform {

namespace {

constexpr int kHeight = 24;
constexpr int kMargin = 10;

/// A row of tabs above the area for the pages.
class CTabs : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void Draw(HDC dc) override;

private:
    int GetCount() const { return static_cast<int>(titles_.size()); }

    LRESULT Insert(int index, const TCITEMA& item);
    LRESULT DeleteAll();
    LRESULT Select(int index);
    /// Selects a tab for the user, unless the parent prevents that.
    void Choose(int index);
    LRESULT Notify(UINT code);

    RECT GetPlace(int tab) const;
    /// Returns -1 if there is no tab at the point.
    int FindTab(const POINT& point) const;

    std::vector<std::string> titles_;
    int selected_ = -1;
    int hot_ = -1;
};

LRESULT CTabs::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    const POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
        case WM_GETDLGCODE:
            return DLGC_WANTARROWS;
        case TCM_INSERTITEMA:
            return Insert(static_cast<int>(wParam), *reinterpret_cast<const TCITEMA*>(lParam));
        case TCM_DELETEALLITEMS:
            return DeleteAll();
        case TCM_GETCURSEL:
            return selected_;
        case TCM_SETCURSEL:
            return Select(static_cast<int>(wParam));
        case WM_ERASEBKGND:
            // The controls on a page use this for their background, too.
            Print(reinterpret_cast<HDC>(wParam));
            return TRUE;
        case WM_LBUTTONDOWN:
            SetFocus(window_);
            Choose(FindTab(point));
            return 0;
        case WM_KEYDOWN:
            if (wParam == VK_LEFT) Choose(selected_ - 1);
            if (wParam == VK_RIGHT) Choose(selected_ + 1);
            return 0;
        case WM_MOUSEMOVE:
            if (std::exchange(hot_, FindTab(point)) != hot_) Invalidate();
            break;
        case WM_MOUSELEAVE:
            hot_ = -1;
            break;
        default:
            break;
    }
    return CControl::Handle(message, wParam, lParam);
}

LRESULT CTabs::Insert(int index, const TCITEMA& item) {
    index = std::clamp(index, 0, GetCount());
    titles_.insert(titles_.begin() + index, item.pszText ? item.pszText : "");
    // Keep the same tab selected, or select the first one that is inserted.
    if (selected_ < 0 || index <= selected_) ++selected_;
    Invalidate();
    return index;
}

LRESULT CTabs::DeleteAll() {
    titles_.clear();
    selected_ = -1;
    Invalidate();
    return TRUE;
}

LRESULT CTabs::Select(int index) {
    if (index < 0 || index >= GetCount()) return -1;
    Invalidate();
    return std::exchange(selected_, index);
}

void CTabs::Choose(int index) {
    if (index < 0 || index >= GetCount() || index == selected_ || Notify(TCN_SELCHANGING)) return;
    // The parent may have removed the tab while it was notified.
    if (Select(index) >= 0) Notify(TCN_SELCHANGE);
}

LRESULT CTabs::Notify(UINT code) {
    const NMHDR header{window_, 0, code};
    return SendMessageA(GetParent(window_), WM_NOTIFY, 0, reinterpret_cast<LPARAM>(&header));
}

RECT CTabs::GetPlace(int tab) const {
    LONG left = 0;
    for (int i = 0; i < tab; ++i) left += Measure(titles_[i]).cx + 2 * kMargin - 1;
    return {left, 0, left + Measure(titles_[tab]).cx + 2 * kMargin, kHeight};
}

int CTabs::FindTab(const POINT& point) const {
    for (int i = 0; i < GetCount(); ++i) {
        if (IsInside(point, GetPlace(i))) return i;
    }
    return -1;
}

void CTabs::Draw(HDC dc) {
    const CLook look = GetLook();
    const RECT client = GetClient();
    const CLook plate{.isDisabled = look.isDisabled};
    const COLORREF page = GetSysColor(COLOR_WINDOW);
    Fill(dc, {0, 0, client.right, kHeight}, GetBackgroundColor({.isDisabled = true}));
    DrawPlate(dc, {0, kHeight - 1, client.right, client.bottom}, plate, page);
    for (int i = 0; i < GetCount(); ++i) {
        const RECT place = GetPlace(i);
        const bool isSelected = i == selected_;
        const CLook tab{.isDisabled = look.isDisabled || i != hot_, .isHot = true};
        DrawPlate(dc, place, plate, isSelected ? page : GetBackgroundColor(tab));
        // The selected tab has no border towards its page.
        if (isSelected) {
            Fill(dc, {place.left + 1, kHeight - 1, place.right - 1, kHeight}, page);
        }
        DrawLabel(dc, titles_[i], place, GetTextColor(plate), DT_CENTER);
        if (isSelected && look.isFocused) {
            Fill(dc, {place.left + kMargin, kHeight - 4, place.right - kMargin, kHeight - 2},
                 GetBorderColor(look));
        }
    }
}

}  // namespace

LRESULT HandleTabs(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return HandleControl<CTabs>(window, message, wParam, lParam);
}

}  // namespace Platform
