/*
 * Simulates the user and draws the screen from the windows' stored pictures. Input functions take
 * the system's lock for one call and hand over to its `user` object, while drawing and typing hold
 * the lock throughout. Drawing composes finished pictures and sends no paint messages itself.
 */
#include "platform/windowing/Desktop.h"

#include "platform/windowing/Painting.h"
#include "platform/windowing/WindowSystem.h"

#include <algorithm>
#include <string_view>

using namespace Platform;

namespace {

constexpr COLORREF kBackground = RGB(96, 112, 128);

/// Returns the virtual key that types the character.
int FindKey(char character) {
    // Bit 32 is the only difference between the cases in ASCII: 'a' is 97 and 'A' is 65. Setting
    // it tests both at once, and clearing it gives the key.
    const bool isLetter = 'a' <= (character | 32) && (character | 32) <= 'z';
    if (isLetter) return character & ~32;
    constexpr std::string_view kOwnKeys = "0123456789 \r\t\b\x1B";
    // These characters have the same codes as their keys. Others, including all that start with a
    // non-ASCII byte, share `VK_PACKET`.
    return kOwnKeys.find(character) == kOwnKeys.npos ? VK_PACKET : character;
}

/// Draws a top-level window as the screen shows it.
void DrawWindow(HDC dc, const CWindowObject& window) {
    if (!window.IsShown() || !window.picture) return;
    const HDC source = CreateCompatibleDC(nullptr);
    source->state.bitmap = window.picture;
    const auto [left, top, right, bottom] = window.place;
    // The picture can differ in size from the window, so only the common part is drawn: 280 pixels
    // for a window of 300 and a picture of 280.
    const int width = std::min<int>(right - left, window.picture->GetWidth());
    const int height = std::min<int>(bottom - top, window.picture->GetHeight());
    AlphaBlend(dc, left, top, width, height, source, 0, 0, width, height, {window.GetAlpha(), 0});
    DeleteDC(source);
}

}  // namespace

void Platform::SetScreenSize(int width, int height) { CLockedSystem()->SetScreen(width, height); }

void Platform::DrawScreen(HDC dc) {
    const LOGBRUSH description{kBackground};
    const HBRUSH brush = CreateBrushIndirect(&description);
    const CLockedSystem system;
    const CWindowObject& screen = system->screen;
    FillRect(dc, &screen.place, brush);
    DeleteObject(brush);
    // Goes backwards, so that the first child is drawn last and covers the others.
    for (auto window = screen.children.rbegin(); window != screen.children.rend(); ++window) {
        DrawWindow(dc, **window);
    }
}

void Platform::MovePointer(int x, int y) { CLockedSystem()->user.MovePointer({x, y}); }

void Platform::PressButton(WPARAM button) { CLockedSystem()->user.ChangeButton(button, true); }

void Platform::ReleaseButton(WPARAM button) { CLockedSystem()->user.ChangeButton(button, false); }

void Platform::TurnWheel(int delta) { CLockedSystem()->user.TurnWheel(delta); }

void Platform::PressKey(int virtualKey) { CLockedSystem()->user.PressKey(virtualKey); }

void Platform::ReleaseKey(int virtualKey) { CLockedSystem()->user.ReleaseKey(virtualKey); }

void Platform::TypeText(const char* text) {
    // Held for the whole text, so input from other threads cannot get between its keys.
    const CLockedSystem system;
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view character = SplitCharacter(rest);
        // The first byte is enough to choose the key; `PressKey` also gets the complete character.
        const int key = FindKey(character.front());
        system->user.PressKey(key, character);
        system->user.ReleaseKey(key);
    }
}

CObjectCounts Platform::CountObjects() {
    // Create the system's permanent objects first, so that every count includes them.
    GetSysColorBrush(COLOR_WINDOW);
    DeleteDC(CreateCompatibleDC(nullptr));
    const CLockedSystem system;
    return {static_cast<int>(system->windows.size()), static_cast<int>(system->cursors.size()),
            CObjectCounter::Get(), static_cast<int>(system->menus.size())};
}
