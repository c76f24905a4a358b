#include "platform/windowing/Input.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

using namespace Platform;

namespace {

/// A key that exists on both sides of the keyboard. Messages use one virtual key for both.
struct CTwinKey {
    int either;
    int left;
    int right;
};

constexpr CTwinKey kTwinKeys[]{{VK_SHIFT, VK_LSHIFT, VK_RSHIFT},
                               {VK_CONTROL, VK_LCONTROL, VK_RCONTROL},
                               {VK_MENU, VK_LMENU, VK_RMENU}};

struct CButtonKey {
    int key;
    WPARAM bit;
};

constexpr CButtonKey kButtonKeys[]{
    {VK_LBUTTON, MK_LBUTTON}, {VK_RBUTTON, MK_RBUTTON}, {VK_MBUTTON, MK_MBUTTON}};

constexpr bool IsBetween(int first, int value, int last) { return first <= value && value <= last; }

}  // namespace

SHORT GetKeyState(int virtualKey) {
    const CLockedSystem system;
    const auto isDown = [&system](int key) { return IsBetween(0, key, 255) && system->keys[key]; };
    bool down = isDown(virtualKey);
    for (const CButtonKey& button : kButtonKeys) {
        if (button.key == virtualKey) down = system->buttons & button.bit;
    }
    for (const CTwinKey& key : kTwinKeys) {
        if (key.either == virtualKey) down = isDown(key.left) || isDown(key.right);
    }
    return down ? INT16_MIN : 0;
}

void Platform::PostKeyInput(const CInputEvent& event) {
    int pressed = event.value;
    int reported = pressed;
    for (const CTwinKey& key : kTwinKeys) {
        if (pressed == key.either) pressed = key.left;
        if (pressed == key.left || pressed == key.right) reported = key.either;
    }
    const bool isDown = event.kind == EInput::kKeyDown;
    HWND focus;
    {
        const CLockedSystem system;
        system->keys[pressed & 255] = isDown;
        focus = system->focus;
    }
    // The lower half of lParam is the repeat count, the upper half the text for `GetKeyText`.
    PostFromUser(focus, isDown ? WM_KEYDOWN : WM_KEYUP, reported, LPARAM{event.text} << 32 | 1);
}

DWORD Platform::GetKeyText(const MSG& keyDown) {
    if (const DWORD text = static_cast<DWORD>(keyDown.lParam >> 32); text != kOwnText) return text;
    if (GetKeyState(VK_MENU) < 0) return 0;
    const int key = static_cast<int>(keyDown.wParam);
    if (IsBetween('A', key, 'Z')) {
        if (GetKeyState(VK_CONTROL) < 0) return key - 'A' + 1;
        return GetKeyState(VK_SHIFT) < 0 ? key : key - 'A' + 'a';
    }
    const bool typesItself = IsBetween('0', key, '9') || key == VK_SPACE || key == VK_RETURN ||
                             key == VK_TAB || key == VK_BACK || key == VK_ESCAPE;
    return typesItself ? key : 0;
}

void Platform::PostInput(const CInputEvent& event) {
    switch (event.kind) {
        case EInput::kKeyDown:
        case EInput::kKeyUp:
            return PostKeyInput(event);
        case EInput::kWheel:
            return PostWheelInput(event);
        case EInput::kAction:
            return event.action();
        default:
            return PostMouseInput(event);
    }
}
