#include "platform/windowing/Desktop.h"
#include "platform/windowing/WindowSystem.h"

#include <cstdio>
#include <string>
#include <utility>

using namespace Platform;

namespace {

/// After this time without any message, the idle handler of a test is not expected to close the
/// window any more.
constexpr std::chrono::seconds kMaxSilence{10};

bool HasUser() {
    const CLockedSystem system;
    if (system->display && !system->display->IsLost()) return true;
    const auto silence = std::chrono::steady_clock::now() - system->GetQueue().lastTaken;
    return system->modalIdleHandler && silence < kMaxSilence;
}

/// Returns the title of a window and the texts of its children.
std::string Describe(HWND window) {
    std::string text(GetWindowTextLengthA(window), ' ');
    GetWindowTextA(window, text.data(), static_cast<int>(text.size()) + 1);
    for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
        text += '\n' + Describe(child);
    }
    return text;
}

}  // namespace

void Platform::SetModalIdleHandler(std::function<void()> handler) {
    CLockedSystem()->modalIdleHandler = std::move(handler);
}

void Platform::WaitInModalLoop(HWND window) {
    if (HasUser()) return WaitMessage();
    std::fprintf(stderr, "%s\n", Describe(window).c_str());
    SendMessageA(window, WM_CLOSE, 0, 0);
    DestroyWindow(window);
}
