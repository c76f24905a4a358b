#pragma once

#include "platform/windowing/MessageQueue.h"

#include <string_view>
#include <vector>

namespace Platform {

class CWindowSystem;

/// Takes the first character off a UTF-8 text that is not empty.
std::string_view SplitCharacter(std::string_view& text);

/// What the user does with the pointer, the buttons and the keys, on its way to the thread that
/// finds out which window is meant. Guarded by the lock of WindowSystem.h.
class CUserInput {
public:
    explicit CUserInput(CWindowSystem& system) : system_(system) {}

    const POINT& GetPointer() const { return pointer_; }

    void MovePointer(const POINT& point);
    /// One of the bits MK_LBUTTON to MK_XBUTTON2.
    void ChangeButton(WPARAM button, bool isDown);
    void TurnWheel(int delta);
    void PressKey(int virtualKey);
    /// The text is what the key types, in UTF-8, if anything.
    void PressKey(int virtualKey, std::string_view text);
    void ReleaseKey(int virtualKey);

private:
    void DispatchMouse(EInput kind, WPARAM button);
    void DispatchKey(EInput kind, int value, DWORD text = 0);
    /// The thread of the first of these windows that exists gets it.
    HWND Hand(const std::vector<HWND>& windows, CInputEvent event);

    CWindowSystem& system_;
    POINT pointer_{};
    WPARAM buttons_ = 0;
    /// The mouse was in this one last.
    HWND mouseWindow_ = nullptr;
};

}  // namespace Platform
