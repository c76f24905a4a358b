/*
 * Implements push buttons and check boxes as one control, which reads the window's style at each
 * use to decide what it is. The mouse and the space bar share one pressed state: a press sets it,
 * dragging out of the button or losing the focus clears it, and a release clicks only if it is
 * still set. A click toggles a check box first and then notifies the parent, so the parent's
 * handler already finds the new state. Drawing starts with the parent's background, because a
 * check box does not cover its whole area.
 */
#include "platform/controls/Control.h"
#include "platform/controls/Controls.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Input.h"

#include <algorithm>

namespace Platform {

namespace {

constexpr LONG kBoxSize = 13;
// Separates the box from the label's background, and pads the text inside that background.
constexpr LONG kLabelGap = 4;

/// A push button or a check box, depending on the current style of the window.
class CButton : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void Draw(HDC dc) override;

private:
    bool HasStyle(DWORD style) const { return GetWindowLongPtrA(window_, GWL_STYLE) & style; }
    // The lowest four bits hold one number, not flags. BS_AUTOCHECKBOX is 3 and contains the bit
    // of BS_DEFPUSHBUTTON, so the whole number must be compared.
    bool IsCheckBox() const {
        return (GetWindowLongPtrA(window_, GWL_STYLE) & 0xF) == BS_AUTOCHECKBOX;
    }
    bool IsDefault() const {
        return (GetWindowLongPtrA(window_, GWL_STYLE) & 0xF) == BS_DEFPUSHBUTTON;
    }

    void SetPressed(bool isPressed);
    void SetChecked(bool isChecked);
    void Click();
    void BeginPress();
    void MovePress(LPARAM point);
    void EndPress();

    void DrawParentBackground(HDC dc) const;
    void DrawCheckBox(HDC dc, const CLook& look) const;

    // BM_SETCHECK sets this without regard to the style, so a push button can be checked too, and
    // is then drawn pressed.
    bool isChecked_ = false;
};

LRESULT CButton::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_GETDLGCODE:
            return IsDefault() ? DLGC_BUTTON | DLGC_DEFPUSHBUTTON : DLGC_BUTTON;
        case BM_GETCHECK:
            return isChecked_ ? BST_CHECKED : BST_UNCHECKED;
        case BM_SETCHECK:
            SetChecked(wParam == static_cast<WPARAM>(BST_CHECKED));
            return 0;
        case BM_CLICK:
            Click();
            return 0;
        case WM_LBUTTONDOWN:
            BeginPress();
            return 0;
        case WM_LBUTTONUP:
            EndPress();
            return 0;
        case WM_MOUSEMOVE:
            MovePress(lParam);
            // The base class must see the move as well, since it keeps track of whether the mouse
            // is over the control.
            break;
        case WM_KEYDOWN:
            if (wParam == VK_SPACE) SetPressed(true);
            return 0;
        case WM_KEYUP:
            if (wParam == VK_SPACE) EndPress();
            return 0;
        case WM_KILLFOCUS:
            // A space bar or mouse button that is released after this no longer clicks.
            SetPressed(false);
            break;
        default:
            break;
    }
    return CControl::Handle(message, wParam, lParam);
}

void CButton::SetPressed(bool isPressed) {
    isPressed_ = isPressed;
    Invalidate();
}

void CButton::SetChecked(bool isChecked) {
    isChecked_ = isChecked;
    Invalidate();
}

void CButton::Click() {
    // BM_CLICK gets here without the check in `EndPress`, so a disabled button has to be refused
    // here.
    if (!IsWindowEnabled(window_)) return;
    if (IsCheckBox()) SetChecked(!isChecked_);
    SendCommand(BN_CLICKED);
}

void CButton::BeginPress() {
    SetFocus(window_);
    // With the capture, moves and the release arrive here even when the pointer has left the
    // button.
    SetCapture(window_);
    SetPressed(true);
}

void CButton::MovePress(LPARAM point) {
    // Without the capture the press did not come from the mouse, so passing over the button must
    // not change a press by the space bar.
    if (GetCapture() != window_) return;
    const bool isInside = IsInside({GET_X_LPARAM(point), GET_Y_LPARAM(point)}, GetClient());
    if (isInside != isPressed_) SetPressed(isInside);
}

void CButton::EndPress() {
    if (GetCapture() == window_) ReleaseCapture();
    // Has to be read before `SetPressed` clears it. The click comes last, when the capture and the
    // pressed state are already reset, because the parent may react in any way.
    const bool wasPressed = isPressed_;
    SetPressed(false);
    // A button that is hidden or disabled while it is pressed also gets here, but is not clicked.
    if (wasPressed && IsUsable()) Click();
}

void CButton::Draw(HDC dc) {
    DrawParentBackground(dc);
    CLook look = GetLook();
    look.isDefault = IsDefault();
    const bool isPlate = !IsCheckBox() || HasStyle(BS_PUSHLIKE);
    if (!isPlate) return DrawCheckBox(dc, look);
    // A ticked check box in the push button style stays down this way.
    look.isPressed |= isChecked_;
    DrawPlate(dc, GetClient(), look);
    DrawLabel(dc, GetText(), GetClient(), GetTextColor(look), DT_CENTER);
}

/// Draws the parent's background behind the control.
void CButton::DrawParentBackground(HDC dc) const {
    const HWND parent = GetParent(window_);
    POINT corner{};
    ClientToScreen(window_, &corner);
    ScreenToClient(parent, &corner);
    const int level = SaveDC(dc);
    // Moves the origin so that the parent draws in its own coordinates. For a control at (30, 40),
    // the parent's point (30, 40) lands on the control's (0, 0).
    OffsetViewportOrgEx(dc, -corner.x, -corner.y);
    SendMessageA(parent, WM_ERASEBKGND, reinterpret_cast<WPARAM>(dc), 0);
    // Undoes the shifted origin and whatever the parent has changed in `dc`, before the control
    // draws itself.
    RestoreDC(dc, level);
}

void CButton::DrawCheckBox(HDC dc, const CLook& look) const {
    const RECT client = GetClient();
    // The box shrinks if the control is smaller than it. In a control 21 pixels high, the full box
    // starts at (21 - 13) / 2 = 4.
    const LONG size = std::min({kBoxSize, client.right, client.bottom});
    const LONG top = (client.bottom - size) / 2;
    const RECT box{0, top, size, top + size};
    DrawPlate(dc, box, look);
    if (isChecked_) DrawTick(dc, box, GetTextColor(look));

    const std::string text = GetText();
    if (text.empty()) return;
    // The text has its own background, since that of the parent may have any colour.
    const SIZE extent = Measure(text);
    const LONG left = size + kLabelGap;
    // The limits keep the label inside the control when the text is too large. With a height of 21
    // and text 14 high, it spans 3 to 18.
    const RECT label{left, std::max<LONG>((client.bottom - extent.cy) / 2, 0),
                     std::min(left + extent.cx + 2 * kLabelGap, client.right),
                     std::min((client.bottom + extent.cy) / 2 + 1, client.bottom)};
    // Only the disabled state is passed on, so the background of the text does not change on
    // hovering or pressing.
    Fill(dc, label, GetBackgroundColor({.isDisabled = look.isDisabled}));
    DrawLabel(dc, text, {label.left + kLabelGap, label.top, label.right, label.bottom},
              GetTextColor(look));
}

}  // namespace

LRESULT HandleButton(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return HandleControl<CButton>(window, message, wParam, lParam);
}

}  // namespace Platform
