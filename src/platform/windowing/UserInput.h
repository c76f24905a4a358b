#pragma once

#include "platform/windowing/MessageQueue.h"

#include <bitset>
#include <string_view>
#include <vector>

namespace Platform {

class CWindowSystem;

/// Removes the first character from a UTF-8 text, which must not be empty, and returns it.
std::string_view SplitCharacter(std::string_view& text);

/// Sends the user's input to the thread that finds out which window it is for. Guarded by the lock
/// of WindowSystem.h.
class CUserInput {
public:
    explicit CUserInput(CWindowSystem& system) : system_(system) {}

    const POINT& GetPointer() const { return pointer_; }
    /// These also include input that no thread has handled yet.
    bool IsButtonDown(WPARAM button) const { return buttons_ & button; }
    bool IsKeyDown(int virtualKey) const { return keys_[virtualKey]; }

    /// Call this when the user has activated a top-level window, with null when the user leaves it.
    void EnterWindow(HWND window) { entered_ = window; }
    void MovePointer(const POINT& point);
    /// `button` is one of the bits MK_LBUTTON to MK_XBUTTON2.
    void ChangeButton(WPARAM button, bool isDown);
    /// Releases a button after another program has got the button-up.
    void LoseButton(WPARAM button);
    void TurnWheel(int delta);
    void PressKey(int virtualKey);
    /// `text` is what the key types, in UTF-8; it may be empty.
    void PressKey(int virtualKey, std::string_view text);
    void ReleaseKey(int virtualKey);

private:
    void DispatchMouse(EInput kind, WPARAM button);
    void DispatchKey(EInput kind, int value, DWORD text = 0);
    /// Adds the event to the queue of the first of these windows that exists, and returns that
    /// window.
    HWND AddToFirst(const std::vector<HWND>& windows, CInputEvent event);

    CWindowSystem& system_;
    POINT pointer_{};
    WPARAM buttons_ = 0;
    std::bitset<256> keys_;
    /// The window that got the last mouse event.
    HWND mouseWindow_ = nullptr;
    /// The top-level window that the user has activated. Its thread may not have handled that yet.
    HWND entered_ = nullptr;
};

}  // namespace Platform
