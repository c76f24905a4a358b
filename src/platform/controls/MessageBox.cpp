/*
 * Shows a modal box with a text, an optional icon and one or two buttons. MessageBoxA creates the
 * box, and Ask measures the text, derives the size of the window from it, adds the controls and
 * runs the dialog. OnCommand stores the id of the pressed button in answer_ and destroys the
 * window, after which Ask returns that answer. CMessageText measures and draws with the same width
 * and format, so that its scroll range fits the drawn lines.
 */
#include "platform/controls/MessageBox.h"

#include "platform/controls/Controls.h"
#include "platform/controls/Dialog.h"
#include "platform/controls/ScrolledControl.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>
#include <span>

using namespace Platform;

namespace {

constexpr int kMargin = 16;
// The preferred width; a single long word may exceed it.
constexpr int kTextWidth = 440;
constexpr SIZE kButton{80, 26};
/// The width of the icon's column, and the height of the character that is used as the icon.
constexpr int kIconWidth = 32;
constexpr int kIconSize = 22;
/// How much of the monitor's size the window's frame and the panels of the desktop may need.
constexpr int kReserve = 100;

constexpr const char* kTextClass = "#MessageBoxText";

// The last answer of a list is also the result if the box is closed without a button.
struct CAnswer {
    int id;
    const char* text;
};

std::span<const CAnswer> GetAnswers(UINT type) {
    // The arrays are static because the returned span only points to them.
    static constexpr CAnswer kOk[]{{IDOK, "OK"}};
    static constexpr CAnswer kYesNo[]{{IDYES, "Yes"}, {IDNO, "No"}};
    return type & MB_YESNO ? std::span<const CAnswer>(kYesNo) : kOk;
}

struct CIcon {
    const char* sign;
    COLORREF color;
};

CIcon GetIcon(UINT type) {
    // Compare the whole field instead of single bits, since a warning (0x30) contains the bit of
    // an error (0x10). For example, 0x134 gives 0x30, a warning.
    switch (type & 0xF0) {
        case MB_ICONERROR:
            return {"\u2716", RGB(180, 30, 30)};
        case MB_ICONWARNING:
            return {"\u26A0", RGB(150, 90, 0)};
        case MB_ICONINFORMATION:
            return {"\u2139", GetSysColor(COLOR_HIGHLIGHT)};
        default:
            // The empty sign tells Ask to reserve no column for an icon.
            return {"", 0};
    }
}

/// Breaks long words, such as paths, only where they do not fit at all.
constexpr UINT kFormat = DT_WORDBREAK | DT_EDITCONTROL;

// Only measures, because of DT_CALCRECT. The resulting width can exceed `width` if a word does not
// fit and `format` does not allow breaking it.
SIZE MeasureLines(const std::string& text, int width, UINT format) {
    RECT area{0, 0, width, 0};
    const HDC dc = CreateCompatibleDC(nullptr);
    DrawTextA(dc, text.data(), static_cast<int>(text.size()), &area, format | DT_CALCRECT);
    DeleteDC(dc);
    return {area.right, area.bottom};
}

/// The text of a message box, which scrolls if it is too long.
class CMessageText : public CScrolledControl {
public:
    using CScrolledControl::CScrolledControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override {
        if (message == WM_CREATE) SetContentHeight(MeasureLines(GetText(), GetWidth(), kFormat).cy);
        return CScrolledControl::Handle(message, wParam, lParam);
    }

protected:
    void Draw(HDC dc) override {
        const std::string text = GetText();
        Fill(dc, GetClient(), GetBackgroundColor({}));
        // Scrolling moves the top up. Halving the largest integer keeps the height, bottom minus
        // top, from overflowing.
        RECT area{0, -GetScroll(), GetWidth(), INT32_MAX / 2};
        SetTextColor(dc, GetTextColor({}));
        DrawTextA(dc, text.data(), static_cast<int>(text.size()), &area, kFormat);
    }

private:
    /// Always leaves room for the scroll bar, so that the lines break at the same places with and
    /// without it.
    int GetWidth() const {
        RECT place{};
        GetWindowRect(window_, &place);
        return place.right - place.left - kScrollBarWidth;
    }
};

class CMessageBox : public CDialog {
public:
    using CDialog::CDialog;

    int Ask(const char* text, UINT type);

protected:
    void Draw(HDC dc) override;
    void OnCommand(HWND control, WORD code) override;

private:
    CIcon icon_{};
    std::vector<std::pair<HWND, int>> buttons_;
    int answer_ = 0;
};

int CMessageBox::Ask(const char* text, UINT type) {
    const WNDCLASSA description{0, HandleControl<CMessageText>, nullptr, nullptr, kTextClass};
    RegisterClassA(&description);
    icon_ = GetIcon(type);

    const std::span<const CAnswer> answers = GetAnswers(type);
    // Two answers need 2 * (80 + 16) = 192, which includes the margin to the right of the last
    // button.
    const int buttonsWidth = static_cast<int>(answers.size()) * (kButton.cx + kMargin);
    const int left = kMargin + (*icon_.sign ? kIconWidth : 0);
    const int right = kScrollBarWidth + kMargin;
    // The margins are above the text, between the text and the buttons, and below the buttons.
    const int rest = kButton.cy + 3 * kMargin;
    const RECT monitor = FindMonitor(FindMiddle());
    // On a very small monitor the room can be negative, but a size must stay at least 1.
    const auto limit = [](int wanted, int room) { return std::max(std::min(wanted, room), 1); };
    const int room = monitor.right - monitor.left - kReserve - left - right;
    // Long words may make the box wider, as long as it fits on the monitor.
    const int textWidth = limit(MeasureLines(text, limit(kTextWidth, room), DT_WORDBREAK).cx, room);
    // Measure again with the final width, now breaking words that are wider than the monitor
    // allows.
    const SIZE lines = MeasureLines(text, textWidth, kFormat);
    const int textHeight = limit(lines.cy, monitor.bottom - monitor.top - kReserve - rest);
    const int width = std::max(left + lines.cx + right, kMargin + buttonsWidth);
    const int height = textHeight + rest;
    // The control is wider than the text by at least the scroll bar, which CMessageText::GetWidth
    // subtracts again, so the lines need no more height than was measured here.
    scrolled_ =
        AddControl(kTextClass, text, 0, {left, kMargin, width - kMargin, kMargin + textHeight});

    // The flag is ignored if there is only one button, since the result is used as an index.
    const bool startsWithSecond = type & MB_DEFBUTTON2 && answers.size() > 1;
    const CAnswer& first = answers[startsWithSecond];
    HWND focus = nullptr;
    // Aligns the buttons to the right: with two answers and a width of 400, they span 208 to 288
    // and 304 to 384, which leaves the margin of 16.
    int x = width - buttonsWidth;
    for (const CAnswer& answer : answers) {
        const int y = height - kMargin - kButton.cy;
        const bool isFirst = &answer == &first;
        const DWORD style = WS_TABSTOP | (isFirst ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON);
        const HWND button =
            AddControl("Button", answer.text, style, {x, y, x + kButton.cx, y + kButton.cy});
        buttons_.emplace_back(button, answer.id);
        if (isFirst) focus = button;
        x += kButton.cx + kMargin;
    }
    // Must be set before Run, because closing the box without a button leaves it unchanged.
    answer_ = answers.back().id;
    Run({width, height}, focus);
    return answer_;
}

void CMessageBox::Draw(HDC dc) {
    CDialog::Draw(dc);
    LOGFONTA description{};
    description.lfHeight = -kIconSize;
    const HFONT font = CreateFontIndirectA(&description);
    const HGDIOBJ previous = SelectObject(dc, font);
    // Aligns the icon with the first line of the text.
    constexpr int kTop = kMargin / 2;
    DrawLabel(dc, icon_.sign, {kMargin, kTop, kMargin + kIconWidth, kTop + kIconWidth},
              icon_.color);
    // The font must not be selected in the device context when it is deleted.
    SelectObject(dc, previous);
    DeleteObject(font);
}

// The window closes even if the control is not one of the buttons; the preset answer then remains.
void CMessageBox::OnCommand(HWND control, WORD) {
    for (const auto& [button, id] : buttons_) {
        if (button == control) answer_ = id;
    }
    DestroyWindow(window_);
}

}  // namespace

int MessageBoxA(HWND owner, const char* text, const char* title, UINT type) {
    const auto box = CreateDialog<CMessageBox>("#MessageBox", title, owner);
    return box ? box->Ask(text, type) : 0;
}
