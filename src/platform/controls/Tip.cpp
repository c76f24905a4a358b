#include "platform/controls/Control.h"
#include "platform/controls/Controls.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>

namespace Platform {

namespace {

constexpr int kMargin = 5;
/// The height of the pointer below its hot spot.
constexpr int kPointerHeight = 20;

constexpr WPARAM kRestTimer = 1;
constexpr WPARAM kWatchTimer = 2;
constexpr UINT kWatchMs = 100;

constexpr WORD kOwnDelay = 65535;
constexpr UINT kRestMs = 500;
constexpr UINT kShowMs = 10000;

/// A text that appears when the pointer rests on a certain window, which is called the tool.
class CTip : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void Draw(HDC dc) override;

private:
    void Start();
    void SetTool(const TOOLINFOA& tool);
    void UpdateText(const TOOLINFOA& tool);
    LRESULT DescribeTool(TOOLINFOA* tool) const;
    void Activate(bool isActive);
    void SetDelay(WPARAM which, WORD ms);
    void HandleTimer(WPARAM timer);

    void FollowPointer();
    bool IsOverTool() const;
    void Show();
    void Hide();
    /// Fits the size to the text, and places the tip beside `pointer_`.
    void Fit();

    bool IsShown() const { return IsWindowVisible(window_); }
    bool IsBalloon() const { return GetWindowLongPtrA(window_, GWL_STYLE) & TTS_BALLOON; }
    int GetMargin() const { return IsBalloon() ? 2 * kMargin : kMargin; }

    HWND tool_ = nullptr;
    bool isActive_ = true;
    /// The tip was shown for its full time, and does not appear again until TTM_ACTIVATE.
    bool isSpent_ = false;
    /// The last position of the mouse; at first, an impossible one.
    POINT pointer_{INT32_MIN, INT32_MIN};
    UINT restMs_ = kRestMs;
    UINT showMs_ = kShowMs;
    LONGLONG end_ = 0;
    int maxWidth_ = INT16_MAX;
    COLORREF textColor_ = GetSysColor(COLOR_INFOTEXT);
    COLORREF background_ = GetSysColor(COLOR_INFOBK);
};

LRESULT CTip::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_CREATE:
            Start();
            return 0;
        case WM_NCHITTEST:
            return HTTRANSPARENT;
        case WM_TIMER:
            HandleTimer(wParam);
            return 0;
        case TTM_ACTIVATE:
            Activate(wParam);
            return 0;
        case TTM_SETDELAYTIME:
            SetDelay(wParam, LOWORD(lParam));
            return 0;
        case TTM_ADDTOOLA:
            SetTool(*reinterpret_cast<const TOOLINFOA*>(lParam));
            return TRUE;
        case TTM_RELAYEVENT:
            FollowPointer();
            return 0;
        case TTM_UPDATETIPTEXTA:
            UpdateText(*reinterpret_cast<const TOOLINFOA*>(lParam));
            return 0;
        case TTM_GETCURRENTTOOLA:
            return DescribeTool(reinterpret_cast<TOOLINFOA*>(lParam));
        case TTM_SETTIPBKCOLOR:
            background_ = static_cast<COLORREF>(wParam);
            Invalidate();
            return 0;
        case TTM_SETTIPTEXTCOLOR:
            textColor_ = static_cast<COLORREF>(wParam);
            Invalidate();
            return 0;
        case TTM_SETMAXTIPWIDTH:
            maxWidth_ = std::clamp<int>(static_cast<int>(lParam), 1, INT16_MAX);
            return 0;
        default:
            return CControl::Handle(message, wParam, lParam);
    }
}

void CTip::Start() {
    const std::intptr_t style = GetWindowLongPtrA(window_, GWL_EXSTYLE);
    SetWindowLongPtrA(window_, GWL_EXSTYLE, style | WS_EX_NOACTIVATE | WS_EX_TOOLWINDOW);
}

void CTip::SetTool(const TOOLINFOA& tool) {
    tool_ = tool.hwnd;
    UpdateText(tool);
}

void CTip::UpdateText(const TOOLINFOA& tool) {
    const std::string text = tool.lpszText ? tool.lpszText : "";
    if (text == GetText()) return;
    SetText(text);
    if (text.empty()) Hide();
    if (IsShown()) Fit();
}

LRESULT CTip::DescribeTool(TOOLINFOA* tool) const {
    if (!IsShown()) return FALSE;
    if (tool) *tool = {TTF_IDISHWND, tool_, reinterpret_cast<std::uintptr_t>(tool_), nullptr};
    return TRUE;
}

void CTip::Activate(bool isActive) {
    isActive_ = isActive;
    isSpent_ = false;
    pointer_ = {INT32_MIN, INT32_MIN};
    if (!isActive) Hide();
}

void CTip::SetDelay(WPARAM which, WORD ms) {
    if (which == TTDT_INITIAL) restMs_ = ms == kOwnDelay ? kRestMs : ms;
    if (which == TTDT_AUTOPOP) showMs_ = ms == kOwnDelay ? kShowMs : ms;
}

void CTip::FollowPointer() {
    POINT pointer;
    GetCursorPos(&pointer);
    if (!isActive_ || isSpent_ || IsShown()) return;
    if (pointer.x == pointer_.x && pointer.y == pointer_.y) return;
    pointer_ = pointer;
    SetTimer(window_, kRestTimer, restMs_);
}

void CTip::HandleTimer(WPARAM timer) {
    if (timer == kRestTimer) {
        KillTimer(window_, kRestTimer);
        if (isActive_ && IsOverTool() && !GetText().empty()) Show();
    } else if (!IsOverTool()) {
        Hide();
    } else if (GetTicks() >= end_) {
        isSpent_ = true;
        Hide();
    }
}

bool CTip::IsOverTool() const {
    RECT place{};
    POINT pointer;
    GetCursorPos(&pointer);
    return IsWindowVisible(tool_) && GetWindowRect(tool_, &place) && IsInside(pointer, place);
}

void CTip::Show() {
    GetCursorPos(&pointer_);
    end_ = GetTicks() + showMs_ * kTicksPerMs;
    Fit();
    ShowWindow(window_, SW_SHOWNOACTIVATE);
    SetTimer(window_, kWatchTimer, kWatchMs);
}

void CTip::Hide() {
    KillTimer(window_, kRestTimer);
    KillTimer(window_, kWatchTimer);
    ShowWindow(window_, SW_HIDE);
}

void CTip::Fit() {
    const RECT monitor = FindMonitor(pointer_);
    const int margin = GetMargin();
    const std::string text = GetText();
    RECT area{0, 0, std::min(maxWidth_, monitor.right - monitor.left - 2 * margin), 0};
    const HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, GetFont());
    DrawTextA(dc, text.data(), static_cast<int>(text.size()), &area, DT_WORDBREAK | DT_CALCRECT);
    DeleteDC(dc);
    const int width = area.right + 2 * margin;
    const int height = area.bottom + 2 * margin;
    const int x = PlaceWithin({monitor.left, monitor.right}, width, pointer_.x);
    const int y = PlaceBeside({monitor.top, monitor.bottom}, height,
                              {pointer_.y, pointer_.y + kPointerHeight});
    SetWindowPos(window_, HWND_TOPMOST, x, y, width, height, SWP_NOACTIVATE);
    Invalidate();
}

void CTip::Draw(HDC dc) {
    const RECT client = GetClient();
    const int border = IsBalloon() ? 2 : 1;
    Fill(dc, client, kBorderColor);
    Fill(dc, {border, border, client.right - border, client.bottom - border}, background_);
    const int margin = GetMargin();
    RECT area{margin, margin, client.right - margin, client.bottom - margin};
    const std::string text = GetText();
    SetTextColor(dc, textColor_);
    DrawTextA(dc, text.data(), static_cast<int>(text.size()), &area, DT_WORDBREAK);
}

}  // namespace

LRESULT HandleTip(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return HandleControl<CTip>(window, message, wParam, lParam);
}

}  // namespace Platform
