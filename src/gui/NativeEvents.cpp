#include "gui/NativeEvents.h"

#include "gui/WindowFunctions.h"
#include "platform/windowing/Input.h"

namespace Orvel::GUI {

namespace {

constexpr WPARAM kExtraButtons = MK_XBUTTON1 | MK_XBUTTON2;
constexpr WPARAM kAllButtons = MK_LBUTTON | MK_RBUTTON | MK_MBUTTON | kExtraButtons;

/// Asks the keyboard, since not every message contains the modifiers.
bool IsModifierDown(EModifierKey key) { return GetKeyState(ModifierToVirtualKey(key)) < 0; }

}  // namespace

Core::C2DPoint CWin32PositionEvent::GetPosition() const {
    const LPARAM position = GetNativeEvent().GetLParam();
    return {GET_X_LPARAM(position), GET_Y_LPARAM(position)};
}

CWin32MouseEvent::CWin32MouseEvent(INativeEvent& event)
    : CWin32PositionEvent(event), onScreen_(ClientToScreen(event.GetHandle(), GetPosition())) {}

bool CWin32MouseEvent::IsModifierPressed(EModifierKey key) const { return IsModifierDown(key); }

bool CWin32MouseEvent::IsButtonDown(EButton button) const {
    const WPARAM down = GetNativeEvent().GetWParam();
    switch (button) {
        case kLeft:
            return down & MK_LBUTTON;
        case kRight:
            return down & MK_RBUTTON;
        case kMiddle:
            return down & MK_MBUTTON;
        case kExtra:
            return down & kExtraButtons;
        default:
            return false;
    }
}

bool CWin32MouseEvent::IsAnyButtonDown() const {
    return GetNativeEvent().GetWParam() & kAllButtons;
}

Core::C2DSize CWin32SizeEvent::GetSize() const {
    const LPARAM size = GetNativeEvent().GetLParam();
    return {GET_X_LPARAM(size), GET_Y_LPARAM(size)};
}

bool CWin32EnableEvent::IsEnabled() const { return GetNativeEvent().GetWParam() == 1; }

int CWin32MouseWheelEvent::GetWheelDelta() const {
    return static_cast<std::int16_t>(HIWORD(GetNativeEvent().GetWParam())) / WHEEL_DELTA;
}

bool CWin32MouseWheelEvent::IsModifierPressed(EModifierKey key) const {
    return IsModifierDown(key);
}

IKeyEvent::EKey CWin32KeyEvent::GetKey() const {
    const INativeEvent& event = GetNativeEvent();
    return event.GetMessage() == WM_CHAR ? kCharacter : VirtualKeyToKeyCode(event.GetWParam());
}

char CWin32KeyEvent::GetCharacter() const {
    const INativeEvent& event = GetNativeEvent();
    return static_cast<char>(event.GetMessage() == WM_CHAR ? event.GetWParam() : 0xFF);
}

bool CWin32KeyEvent::IsModifierPressed(EModifierKey key) const { return IsModifierDown(key); }

std::uint16_t CWin32KeyEvent::GetRepeatCount() const {
    return LOWORD(GetNativeEvent().GetLParam());
}

std::uint16_t CWin32HotKeyEvent::GetVirtualKey() const {
    return HIWORD(GetNativeEvent().GetLParam());
}

std::uint16_t CWin32HotKeyEvent::GetModifiers() const {
    return LOWORD(GetNativeEvent().GetLParam());
}

Core::C2DRectangle CWin32OpenEvent::GetCreateRect() const {
    const auto& create = *reinterpret_cast<const CREATESTRUCTA*>(GetNativeEvent().GetLParam());
    return {create.x, create.y, create.cx, create.cy};
}

IKeyEvent::EKey VirtualKeyToKeyCode(WPARAM virtualKey) {
    switch (virtualKey) {
        case VK_RETURN:
            return IKeyEvent::kReturn;
        case VK_SPACE:
            return IKeyEvent::kSpace;
        case VK_TAB:
            return IKeyEvent::kTab;
        case VK_ESCAPE:
            return IKeyEvent::kEscape;
        case VK_SHIFT:
            return IKeyEvent::kShift;
        case VK_MENU:
            return IKeyEvent::kAlt;
        case VK_UP:
            return IKeyEvent::kUp;
        case VK_DOWN:
            return IKeyEvent::kDown;
        case VK_LEFT:
            return IKeyEvent::kLeft;
        case VK_RIGHT:
            return IKeyEvent::kRight;
        case VK_PRIOR:
            return IKeyEvent::kPageUp;
        case VK_NEXT:
            return IKeyEvent::kPageDown;
        case VK_DELETE:
            return IKeyEvent::kDelete;
        case VK_BACK:
            return IKeyEvent::kBackspace;
        default:
            return IKeyEvent::kOther;
    }
}

bool IsAnyMouseButtonDown() {
    return GetKeyState(VK_LBUTTON) < 0 || GetKeyState(VK_RBUTTON) < 0 ||
           GetKeyState(VK_MBUTTON) < 0;
}

int ModifierToVirtualKey(EModifierKey key) {
    switch (key) {
        case EModifierKey::kAlt:
            return VK_MENU;
        case EModifierKey::kShift:
            return VK_SHIFT;
        case EModifierKey::kControl:
            return VK_CONTROL;
        default:
            return 0;
    }
}

}  // namespace Orvel::GUI
