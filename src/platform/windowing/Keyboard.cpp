/*
 * Records which keys are down, posts key messages to the window with the focus, and works out what
 * a key types. PostInput hands each event on by its kind. PostKeyInput stores the new key state
 * before it posts, and GetKeyText reads that state back through GetKeyState.
 */
#include "platform/windowing/Input.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

using namespace Platform;

namespace {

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
    // The range check comes first, so that no other number is used as an index.
    bool down = IsBetween(0, virtualKey, 255) && system->keys[virtualKey];
    for (const CButtonKey& button : kButtonKeys) {
        // Mouse buttons are kept as bits of `buttons`, which overrides the result from the key
        // table.
        if (button.key == virtualKey) down = system->buttons & button.bit;
    }
    return down ? INT16_MIN : 0;
}

void Platform::PostKeyInput(const CInputEvent& event) {
    const bool isDown = event.kind == EInput::kKeyDown;
    HWND focus;
    {
        // The lock must end with this block, because PostFromUser takes it again.
        const CLockedSystem system;
        system->keys[event.value & 255] = isDown;
        focus = system->focus;
    }
    // The lower half of lParam is the repeat count, the upper half the text for `GetKeyText`.
    PostFromUser(focus, isDown ? WM_KEYDOWN : WM_KEYUP, event.value, LPARAM{event.text} << 32 | 1);
}

DWORD Platform::GetKeyText(const MSG& keyDown) {
    // A key-down with 0x61 in the upper half types "a", whatever the key is.
    if (const DWORD text = static_cast<DWORD>(keyDown.lParam >> 32); text != kOwnText) return text;
    if (GetKeyState(VK_MENU) < 0) return 0;
    const int key = static_cast<int>(keyDown.wParam);
    if (IsBetween('A', key, 'Z')) {
        // Control+C gives 67 - 65 + 1 = 3.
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
