#include "platform/windowing/UserInput.h"

#include "platform/WideText.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>

namespace Platform {

std::string_view SplitCharacter(std::string_view& text) {
    const std::string_view whole = text;
    TakeCharacter(text);
    return whole.substr(0, whole.size() - text.size());
}

void CUserInput::MovePointer(const POINT& point) {
    pointer_ = point;
    DispatchMouse(EInput::kMove, 0);
}

void CUserInput::ChangeButton(WPARAM button, bool isDown) {
    DispatchMouse(isDown ? EInput::kPress : EInput::kRelease, button);
    buttons_ = isDown ? buttons_ | button : buttons_ & ~button;
}

void CUserInput::LoseButton(WPARAM button) {
    // The pointer was elsewhere, so a widget that was pressed must not take this for a click.
    const CWindowObject* const window = system_.Find(mouseWindow_);
    if (window) window->queue->AddAction(PostMouseLeave);
    ChangeButton(button, false);
}

void CUserInput::TurnWheel(int delta) { DispatchKey(EInput::kWheel, delta); }

void CUserInput::PressKey(int virtualKey) { DispatchKey(EInput::kKeyDown, virtualKey, kOwnText); }

void CUserInput::PressKey(int virtualKey, std::string_view text) {
    const std::string_view character = text.empty() ? text : SplitCharacter(text);
    DWORD bytes = 0;
    for (std::size_t i = 0; i < std::min(character.size(), sizeof bytes); ++i) {
        bytes |= DWORD{static_cast<BYTE>(character[i])} << 8 * i;
    }
    DispatchKey(EInput::kKeyDown, virtualKey, bytes);
    if (!text.empty()) PressKey(VK_PACKET, text);
}

void CUserInput::ReleaseKey(int virtualKey) { DispatchKey(EInput::kKeyUp, virtualKey); }

void CUserInput::DispatchMouse(EInput kind, WPARAM button) {
    std::vector<HWND> windows = system_.screen.FindAt(pointer_);
    // While a button is down, the window where it was pressed gets the event. Otherwise the window
    // that captures the mouse gets it, or the one at the pointer, or else the window of the last
    // event, which must notice that the pointer has left.
    windows.insert(windows.begin(), buttons_ ? mouseWindow_ : system_.capture);
    windows.push_back(mouseWindow_);
    mouseWindow_ = AddToFirst(windows, {.kind = kind, .value = static_cast<int>(button)});
}

void CUserInput::DispatchKey(EInput kind, int value, DWORD text) {
    // If no window has the focus, send the key to the thread of `entered_` or `mouseWindow_`: an
    // activation or a click that this thread has not handled yet may set the focus.
    const HWND window = AddToFirst({system_.focus, entered_, mouseWindow_},
                                   {.kind = kind, .value = value, .text = text});
    if (window && kind != EInput::kWheel) keys_[value & 255] = kind == EInput::kKeyDown;
}

HWND CUserInput::AddToFirst(const std::vector<HWND>& windows, CInputEvent event) {
    for (const HWND handle : windows) {
        const CWindowObject* const window = system_.Find(handle);
        if (!window) continue;
        event.point = pointer_;
        event.time = GetTicks();
        window->queue->AddInput(event);
        return handle;
    }
    return nullptr;
}

}  // namespace Platform
