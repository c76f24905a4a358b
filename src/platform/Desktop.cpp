/*
 * Plays the part of screen, mouse and keyboard for the windows of the window system. Input becomes
 * events in the queue of one window: mouse moves and buttons follow the pointer, while keys and
 * the wheel follow the focus. The pointer and button functions keep the system locked across
 * QueueMouse, whereas QueueKey takes the lock itself. DrawScreen paints the windows' pictures into
 * a device context.
 */
#include "platform/Desktop.h"

#include "platform/Painting.h"
#include "platform/WindowPlace.h"
#include "platform/WindowSystem.h"

#include <algorithm>
#include <string_view>
#include <utility>

using namespace Platform;

namespace {

constexpr COLORREF kGround = RGB(96, 112, 128);

/// Hands the event to the thread of the first of these windows that exists.
CWindowObject* Queue(CWindowSystem& system, const std::vector<HWND>& windows, CInputEvent event) {
    // Handles that no longer lead to a window are skipped, so the list is in order of preference.
    for (const HWND handle : windows) {
        CWindowObject* const window = system.Find(handle);
        if (!window) continue;
        event.point = system.pointer;
        event.time = GetTicks();
        window->queue->AddInput(event);
        return window;
    }
    return nullptr;
}

void QueueMouse(CWindowSystem& system, EInput kind, WPARAM button = 0) {
    std::vector<HWND> windows = system.screen.FindAt(system.pointer);
    // Who saw a button go down, or captures the mouse, keeps it. Whom it has left must hear of it.
    windows.insert(windows.begin(), system.heldButtons ? system.mouseWindow : system.capture);
    windows.push_back(system.mouseWindow);
    const CWindowObject* const window =
        Queue(system, windows, {.kind = kind, .value = static_cast<int>(button)});
    // Remembered for the next event: without a capture, a press on window A sends later moves and
    // the release to A, even over window B.
    if (window) system.mouseWindow = window->handle;
}

void QueueKey(EInput kind, int value, DWORD text = 0) {
    const CLockedSystem system;
    // A click that still waits may bring the focus.
    Queue(*system, {system->focus, system->mouseWindow},
          {.kind = kind, .value = value, .text = text});
}

/// The key that types the character.
int FindKey(char character) {
    // Setting bit 32 turns upper case into lower case, so 'A' (65) and 'a' (97) both pass, and
    // both give key 65.
    const bool isLetter = 'a' <= (character | 32) && (character | 32) <= 'z';
    if (isLetter) return character & ~32;
    constexpr std::string_view kOwnKeys = "0123456789 \r\t\b\x1B";
    return kOwnKeys.find(character) == kOwnKeys.npos ? VK_PACKET : character;
}

/// What of a window the screen shows.
void DrawWindow(HDC dc, const CWindowObject& window) {
    if (!window.IsShown() || !window.picture) return;
    const HDC source = CreateCompatibleDC(nullptr);
    source->state.bitmap = window.picture;
    const auto [left, top, right, bottom] = window.place;
    // Only the area that window and picture share is drawn: a picture 100 pixels wide in a window
    // of 120 leaves the last 20 columns untouched.
    const int width = std::min<int>(right - left, window.picture->GetWidth());
    const int height = std::min<int>(bottom - top, window.picture->GetHeight());
    const BYTE alpha = window.extendedStyle & WS_EX_LAYERED ? window.alpha : 255;
    AlphaBlend(dc, left, top, width, height, source, 0, 0, width, height, {alpha, 0});
    DeleteDC(source);
}

}  // namespace

void Platform::SetScreenSize(int width, int height) {
    CLockedSystem()->screen.place = LimitPlace(0, 0, width, height);
}

void Platform::DrawScreen(HDC dc) {
    const LOGBRUSH description{kGround};
    const HBRUSH brush = CreateBrushIndirect(&description);
    const CLockedSystem system;
    const CWindowObject& screen = system->screen;
    FillRect(dc, &screen.place, brush);
    DeleteObject(brush);
    // Goes from the last child to the first, so the first one ends up on top.
    for (auto window = screen.children.rbegin(); window != screen.children.rend(); ++window) {
        DrawWindow(dc, **window);
    }
}

void Platform::MovePointer(int x, int y) {
    const CLockedSystem system;
    // Must come first, since the pointer selects the window and is copied into the event.
    system->pointer = {x, y};
    QueueMouse(*system, EInput::kMove);
}

void Platform::PressButton(WPARAM button) {
    const CLockedSystem system;
    QueueMouse(*system, EInput::kPress, button);
    // Set after queuing, or the first press would prefer the previous mouse window to the one
    // under the pointer.
    system->heldButtons |= button;
}

void Platform::ReleaseButton(WPARAM button) {
    const CLockedSystem system;
    QueueMouse(*system, EInput::kRelease, button);
    // Cleared after queuing, so that the release still prefers the window that got the press.
    system->heldButtons &= ~button;
}

void Platform::TurnWheel(int delta) { QueueKey(EInput::kWheel, delta); }

void Platform::PressKey(int virtualKey) { QueueKey(EInput::kKeyDown, virtualKey); }

void Platform::ReleaseKey(int virtualKey) { QueueKey(EInput::kKeyUp, virtualKey); }

void Platform::TypeText(const char* text) {
    while (*text) {
        const int key = FindKey(*text);
        DWORD bytes = 0;
        int shift = 0;
        do {
            // Packs the UTF-8 bytes of one character, the first one lowest: C3 A9 becomes 0xA9C3.
            // The terminating zero is no continuation byte, so it ends the loop too.
            bytes |= DWORD{static_cast<BYTE>(*text++)} << shift;
            shift += 8;
        } while ((*text & 0xC0) == 0x80 && shift < 32);
        QueueKey(EInput::kKeyDown, key, bytes);
        QueueKey(EInput::kKeyUp, key);
    }
}

CObjectCounts Platform::CountObjects() {
    // What the system keeps for good counts from the beginning.
    GetSysColorBrush(COLOR_WINDOW);
    DeleteDC(CreateCompatibleDC(nullptr));
    const CLockedSystem system;
    return {static_cast<int>(system->windows.size()), static_cast<int>(system->cursors.size()),
            CObjectCounter::Get()};
}
