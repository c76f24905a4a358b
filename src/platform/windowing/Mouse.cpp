#include "platform/windowing/Input.h"

#include "platform/windowing/Cursors.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

#include <cstdlib>
#include <utility>

using namespace Platform;

namespace {

constexpr DWORD kDefaultHoverMs = 400;
constexpr LONGLONG kDoubleClickTicks = 500 * kTicksPerMs;
/// How many pixels the pointer may move between the two clicks of a double click.
constexpr int kDoubleClickReach = 2;

/// The messages of a button have successive numbers: button-down, button-up, double click.
struct CButton {
    WPARAM bit;
    UINT pressed;
    /// For an X button, its number in the upper word of wParam; otherwise 0.
    WPARAM extra;
};

constexpr CButton kButtons[]{{MK_LBUTTON, WM_LBUTTONDOWN, 0},
                             {MK_RBUTTON, WM_RBUTTONDOWN, 0},
                             {MK_MBUTTON, WM_MBUTTONDOWN, 0},
                             {MK_XBUTTON1, WM_XBUTTONDOWN, 0x10000},
                             {MK_XBUTTON2, WM_XBUTTONDOWN, 0x20000}};

struct CHit {
    HWND window;
    /// The window's answer to WM_NCHITTEST.
    LRESULT answer;
};

/// Sends WM_NCHITTEST to the windows at the point, the topmost first, until one does not answer
/// HTTRANSPARENT.
CHit FindWindowAt(const POINT& point) {
    const std::vector<HWND> windows = CLockedSystem()->screen.FindAt(point);
    for (const HWND window : windows) {
        const LRESULT answer =
            window ? SendMessageA(window, WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)) : HTERROR;
        if (answer != HTTRANSPARENT) return {window, answer};
    }
    return {nullptr, HTNOWHERE};
}

LPARAM ToClient(HWND window, POINT point) {
    ScreenToClient(window, &point);
    return MAKELPARAM(point.x, point.y);
}

/// `window` is the one that gets the mouse messages now, or null. Restarts the hover time. If the
/// pointer has left a window that requested WM_MOUSELEAVE, posts that message to the window.
void TrackMouse(const CInputEvent& event, HWND window) {
    CMouseTracking left;
    {
        const CLockedSystem system;
        CMouseTracking& tracking = system->tracking;
        tracking.hoverDue = event.time + tracking.hoverTime;
        if (tracking.window != window) left = std::exchange(tracking, {});
    }
    if (left.leave) PostFromUser(left.window, WM_MOUSELEAVE, 0, 0);
}

/// Activates the top-level window of a window that was clicked.
void ActivateFor(HWND window) {
    HWND top;
    {
        const CLockedWindow object(window);
        if (!object) return;
        const CWindowObject& topLevel = object->GetTopLevel();
        top = topLevel.handle;
        if (object.system->active == top || !topLevel.TakesActivation()) return;
    }
    SetFocus(top);
}

bool IsSecondClick(const CInputEvent& event, HWND window) {
    const CLockedWindow object(window);
    if (!object) return false;
    const CClick click{window, event};
    const CClick last = std::exchange(object.system->lastClick, click);
    const bool isSecond = object->windowClass->style & CS_DBLCLKS && last.window == window &&
                          last.event.value == event.value &&
                          event.time - last.event.time <= kDoubleClickTicks &&
                          std::abs(event.point.x - last.event.point.x) <= kDoubleClickReach &&
                          std::abs(event.point.y - last.event.point.y) <= kDoubleClickReach;
    // After a double click, the next click counts as a first click again.
    if (isSecond) object.system->lastClick = {};
    return isSecond;
}

/// The buttons that are down after an event, and the message for the event.
struct CChange {
    WPARAM buttons;
    UINT message;
    WPARAM extra;
};

CChange ChangeButtons(const CInputEvent& event) {
    const CLockedSystem system;
    WPARAM& buttons = system->buttons;
    for (const CButton& button : kButtons) {
        if (button.bit != static_cast<WPARAM>(event.value)) continue;
        const bool isPress = event.kind == EInput::kPress;
        buttons = isPress ? buttons | button.bit : buttons & ~button.bit;
        return {buttons, isPress ? button.pressed : button.pressed + 1, button.extra};
    }
    return {buttons, WM_MOUSEMOVE, 0};
}

}  // namespace

void Platform::PostMouseInput(const CInputEvent& event) {
    auto [buttons, message, extra] = ChangeButtons(event);
    const HWND capture = GetCapture();
    const auto [window, answer] = capture ? CHit{capture, HTCLIENT} : FindWindowAt(event.point);
    const bool isClient = answer == HTCLIENT;
    TrackMouse(event, isClient ? window : nullptr);
    // A disabled window chooses no cursor: that of a dialog's text box would remain.
    if (answer == HTERROR) SetCursor(LoadCursorA(IDC_ARROW));
    if (!window) return;

    const bool isPress = event.kind == EInput::kPress;
    if (!capture) {
        if (isPress) ActivateFor(window);
        SendMessageA(window, WM_SETCURSOR, reinterpret_cast<WPARAM>(window),
                     MAKELPARAM(static_cast<int>(answer), static_cast<int>(message)));
    }
    if (!isClient) return;
    if (isPress && IsSecondClick(event, window)) message += 2;
    PostFromUser(window, message, buttons | extra, ToClient(window, event.point));
}

void Platform::PostWheelInput(const CInputEvent& event) {
    const HWND focus = GetFocus();
    const WPARAM buttons = CLockedSystem()->buttons;
    PostFromUser(focus, WM_MOUSEWHEEL, static_cast<DWORD>(event.value) << 16 | buttons,
                 MAKELPARAM(event.point.x, event.point.y));
}

void Platform::PostMouseLeave() { TrackMouse({}, nullptr); }

void Platform::RepeatMouseEnter(HWND window) {
    {
        const CLockedWindow object(window);
        if (!object) return;
        CWindowSystem& system = *object.system;
        if (system.capture || !object->Contains(system.Find(system.tracking.window))) return;
    }
    PostMouseLeave();
    const CLockedSystem system;
    system->user.MovePointer(system->user.GetPointer());
}

void Platform::EndCapture(HWND window) {
    WPARAM buttons;
    POINT pointer;
    {
        const CLockedSystem system;
        buttons = system->buttons;
        pointer = system->user.GetPointer();
    }
    for (const CButton& button : kButtons) {
        if (!(buttons & button.bit)) continue;
        buttons &= ~button.bit;
        SendMessageA(window, button.pressed + 1, buttons | button.extra, ToClient(window, pointer));
    }
    const CLockedSystem system;
    if (system->capture == window) system->capture = nullptr;
}

HWND SetCapture(HWND window) {
    const CLockedWindow object(window);
    if (!object || object->queue != &object.system->GetQueue()) return nullptr;
    return std::exchange(object.system->capture, window);
}

BOOL ReleaseCapture() {
    const CLockedSystem system;
    const HWND window = std::exchange(system->capture, nullptr);
    // If the pointer is over another window, that window must get a mouse move now.
    const std::vector<HWND> windows = system->screen.FindAt(system->user.GetPointer());
    if (window && (windows.empty() || windows.front() != window)) {
        system->GetQueue().AddInput(
            {.kind = EInput::kMove, .point = system->user.GetPointer(), .time = GetTicks()});
    }
    return TRUE;
}

HWND GetCapture() { return CLockedSystem()->capture; }

BOOL TrackMouseEvent(const TRACKMOUSEEVENT* wanted) {
    const CLockedWindow object(wanted->hwndTrack);
    if (!object) return FALSE;
    const DWORD hoverMs =
        wanted->dwHoverTime == HOVER_DEFAULT ? kDefaultHoverMs : wanted->dwHoverTime;
    CMouseTracking& tracking = object.system->tracking;
    if (tracking.window != wanted->hwndTrack) tracking = {.window = wanted->hwndTrack};
    if (wanted->dwFlags & TME_LEAVE) tracking.leave = true;
    if (wanted->dwFlags & TME_HOVER) {
        tracking.hoverTime = hoverMs * kTicksPerMs;
        tracking.hoverDue = GetTicks() + tracking.hoverTime;
    }
    return TRUE;
}

BOOL GetCursorPos(POINT* point) {
    *point = CLockedSystem()->user.GetPointer();
    return TRUE;
}
