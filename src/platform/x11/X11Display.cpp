#include "platform/windowing/Desktop.h"
#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowPlace.h"
#include "platform/windowing/WindowSystem.h"
#include "platform/x11/X11Clipboard.h"
#include "platform/x11/X11Input.h"
#include "platform/x11/X11Window.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <mutex>
#include <ranges>
#include <thread>
#include <utility>

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <X11/XKBlib.h>
#include <X11/Xutil.h>
#include <X11/extensions/Xrandr.h>

namespace Platform {

namespace {

// Xlib has one pair of error handlers for the whole process. Errors of other connections, which the
// host may have, are passed on to the previous handlers.
std::atomic<Display*> ownDisplay{nullptr};
XErrorHandler otherErrorHandler = nullptr;
XIOErrorHandler otherLossHandler = nullptr;

/// Ignores errors of our connection: a window may be destroyed while a request for it is on its
/// way.
int HandleError(Display* display, XErrorEvent* error) {
    return display == ownDisplay ? 0 : otherErrorHandler(display, error);
}

int HandleLoss(Display* display) { return display == ownDisplay ? 0 : otherLossHandler(display); }

void SetErrorHandlers() {
    const XErrorHandler errorHandler = XSetErrorHandler(HandleError);
    if (errorHandler != HandleError) otherErrorHandler = errorHandler;
    const XIOErrorHandler lossHandler = XSetIOErrorHandler(HandleLoss);
    if (lossHandler != HandleLoss) otherLossHandler = lossHandler;
}

/// The position of the pointer when it is outside our windows.
constexpr POINT kFarAway{INT16_MIN, INT16_MIN};

constexpr unsigned kButtons = Button1Mask | Button2Mask | Button3Mask | Button4Mask | Button5Mask;

/// Prints an error if the environment names a display, but no X server can be reached. Without a
/// desktop, as in cron, a missing window is not an error.
void ReportMissingServer() {
    for (const char* const variable : {"DISPLAY", "WAYLAND_DISPLAY"}) {
        const char* const name = std::getenv(variable);
        if (!name || !*name) continue;
        std::fprintf(stderr, "Cannot show a window: no X server at %s=%s\n", variable, name);
        return;
    }
}

}  // namespace

/// Shows the top-level windows on an X server, and gets the user's input from there. Only calls
/// Xlib while the window system is locked.
class CX11Display : public virtual IDisplay {
public:
    CX11Display(CWindowSystem& system, Display* display);
    ~CX11Display() override;

    bool IsLost() const override { return isLost_; }
    void Update() override;
    void OfferClipboard() override;
    void FetchClipboard(std::unique_lock<std::mutex>& lock) override;

private:
    /// Reads the size of the screen and the places of the monitors, which may change at any time.
    void ReadScreen();
    void WaitForEvents(int socket);
    void ReadEvents();
    void ReadEvent(XEvent& event);
    /// Presses and releases the modifier keys as in `state`, the keys and buttons of an event:
    /// another program may have got the key-down or the key-up.
    void ReadModifiers(unsigned state);
    /// Like `ReadModifiers`, but for the mouse buttons. Only for pointer events: an input method
    /// may send key events late.
    void ReadButtons(unsigned state);
    template <class TEvent>
    void ReadPointer(CX11Window& view, CWindowObject& window, const TEvent& event);
    void ReadLeave(const XCrossingEvent& event);
    void ReadButtonPress(const XButtonEvent& event);
    void ReadPlace(CWindowObject& window, const std::optional<RECT>& place);
    void ReadFocus(const CWindowObject& window, const XFocusChangeEvent& event);
    void ShowFocus();
    void ShowCursor();
    void ShowGrab();
    /// Destroys a window that the server no longer shows, since the user could not close it.
    static void Destroy(CWindowObject& window);
    /// If the connection was lost, destroys the windows that it showed, and disconnects.
    void CheckLoss();
    void Disconnect();

    CWindowSystem& system_;
    CX11Connection connection_;
    std::atomic<bool> isLost_ = false;
    std::map<HWND, CX11Window> windows_;
    /// The window that is active on the server.
    HWND active_ = nullptr;
    HCURSOR cursor_ = nullptr;
    /// Shared with the cursor, so that a new cursor at the same address has another picture.
    std::shared_ptr<const CBitmapObject> cursorPicture_;
    ::Cursor cursorId_ = 0;
    /// The menu or list that has grabbed the pointer, so that it also gets the clicks on other
    /// programs.
    HWND grabber_ = nullptr;
    CX11Clipboard clipboard_;
    std::condition_variable clipboardChange_;
    const int stop_ = eventfd(0, 0);
    std::thread thread_;
};

CX11Display::CX11Display(CWindowSystem& system, Display* display)
    : system_(system),
      connection_{display},
      clipboard_(display),
      thread_([this, socket = ConnectionNumber(display)] { WaitForEvents(socket); }) {
    XSetIOErrorExitHandler(
        display, [](Display*, void* self) { static_cast<CX11Display*>(self)->isLost_ = true; },
        this);
    // A key that is held down should repeat only KeyPress, without a KeyRelease in between.
    XkbSetDetectableAutoRepeat(display, True, nullptr);
    XSelectInput(display, DefaultRootWindow(display), StructureNotifyMask);
    ReadScreen();
}

CX11Display::~CX11Display() {
    eventfd_write(stop_, 1);
    thread_.join();
    close(stop_);
    if (!isLost_) Disconnect();
}

void CX11Display::Disconnect() {
    windows_.clear();
    if (connection_.inputMethod) XCloseIM(connection_.inputMethod);
    XCloseDisplay(connection_.display);
}

void CX11Display::ReadScreen() {
    Display* const display = connection_.display;
    const ::Window root = DefaultRootWindow(display);
    XWindowAttributes screen;
    if (!XGetWindowAttributes(display, root, &screen)) return;
    std::vector<RECT> monitors;
    int firstEvent;
    int firstError;
    int count = 0;
    if (XRRQueryExtension(display, &firstEvent, &firstError)) {
        XRRMonitorInfo* const found = XRRGetMonitors(display, root, True, &count);
        for (int i = 0; i < count; ++i) {
            monitors.push_back(LimitPlace(found[i].x, found[i].y, found[i].width, found[i].height));
        }
        XRRFreeMonitors(found);
    }
    system_.SetScreen(screen.width, screen.height, std::move(monitors));
}

void CX11Display::WaitForEvents(int socket) {
    pollfd sources[]{{socket, POLLIN, 0}, {stop_, POLLIN, 0}};
    for (;;) {
        // A signal may end the wait early, which does no harm.
        poll(sources, std::size(sources), -1);
        if (sources[1].revents) return;
        const CLockedSystem locked;
        if (isLost_) return;
        ReadEvents();
        CheckLoss();
    }
}

void CX11Display::Update() {
    if (isLost_) return;
    std::erase_if(windows_, [this](const auto& entry) {
        const CWindowObject* const window = system_.Find(entry.first);
        return !window || !window->IsShown();
    });
    // From the bottom up, since a window can only be shown above its owner if that is shown
    // already.
    for (CWindowObject* const window : system_.screen.children | std::views::reverse) {
        if (!window->IsShown()) continue;
        const auto [entry, isNew] = windows_.try_emplace(window->handle, connection_, *window);
        CX11Window& view = entry->second;
        view.Update(*window);
        if (isNew) {
            window->isAway = false;
            const CWindowObject* const owner = system_.Find(window->owner);
            const auto ownerView = windows_.find(window->owner);
            view.Show(ownerView == windows_.end() ? 0 : ownerView->second.GetId(),
                      owner && owner->style & WS_DISABLED);
        }
        // Draw only the windows of this thread: other threads may be painting theirs now.
        if (window->picture && window->queue == &system_.GetQueue()) {
            view.Draw(*window->picture, std::exchange(window->undrawn, {}));
        }
    }
    ShowFocus();
    ShowCursor();
    ShowGrab();
    // The calls above may have read events from the connection, which would not wake
    // `WaitForEvents` any more.
    ReadEvents();
    CheckLoss();
}

void CX11Display::CheckLoss() {
    if (!isLost_) return;
    for (auto& [handle, view] : windows_) {
        if (CWindowObject* const window = system_.Find(handle)) Destroy(*window);
        // Do not destroy the context: Xlib would wait for ever for an answer of the input method.
        view.inputContext = nullptr;
    }
    connection_.inputMethod = nullptr;
    // Disconnect here, since only the thread that noticed the loss may still call Xlib.
    Disconnect();
    eventfd_write(stop_, 1);
}

void CX11Display::Destroy(CWindowObject& window) {
    window.queue->AddAction([handle = window.handle] { DestroyWindow(handle); });
}

void CX11Display::ReadEvents() {
    while (!isLost_ && XPending(connection_.display) > 0) {
        XEvent event;
        XNextEvent(connection_.display, &event);
        if (!isLost_ && !XFilterEvent(&event, 0)) ReadEvent(event);
    }
}

void CX11Display::ReadEvent(XEvent& event) {
    if (event.type == MappingNotify) {
        XRefreshKeyboardMapping(&event.xmapping);
        return;
    }
    if (clipboard_.ReadEvent(event, system_.clipboard)) return clipboardChange_.notify_all();
    const bool isOfScreen = event.xany.window == DefaultRootWindow(connection_.display);
    if (isOfScreen && event.type == ConfigureNotify) return ReadScreen();
    const auto entry = std::ranges::find_if(windows_, [&event](const auto& other) {
        return other.second.GetId() == event.xany.window;
    });
    CWindowObject* const window = entry == windows_.end() ? nullptr : system_.Find(entry->first);
    if (!window) return;
    CX11Window& view = entry->second;
    switch (event.type) {
        case Expose: {
            const XExposeEvent& area = event.xexpose;
            return view.Reveal({{area.x, area.y, area.x + area.width, area.y + area.height}});
        }
        case ConfigureNotify:
            return ReadPlace(*window, view.TakePlace(event.xconfigure));
        case MapNotify:
        case UnmapNotify:
            window->isAway = event.type == UnmapNotify;
            window->queue->wake.notify_all();
            view.canTakeFocus = event.type == MapNotify && !connection_.HasWindowManager();
            return ShowFocus();
        case DestroyNotify:
            return Destroy(*window);
        case FocusIn:
        case FocusOut:
            view.ReadFocus(event.type == FocusIn);
            return ReadFocus(*window, event.xfocus);
        case ClientMessage:
            if (event.xclient.message_type != connection_.GetAtom("WM_PROTOCOLS")) return;
            // This is WM_DELETE_WINDOW, the only protocol that our windows ask for.
            return window->queue->AddAction([handle = window->handle] {
                if (IsWindowEnabled(handle)) SendMessageA(handle, WM_CLOSE, 0, 0);
            });
        case MotionNotify:
            return ReadPointer(view, *window, event.xmotion);
        case EnterNotify:
            return ReadPointer(view, *window, event.xcrossing);
        case LeaveNotify:
            return ReadLeave(event.xcrossing);
        case ButtonPress:
            ReadPointer(view, *window, event.xbutton);
            return ReadButtonPress(event.xbutton);
        case ButtonRelease:
            ReadPointer(view, *window, event.xbutton);
            if (const WPARAM button = ReadButton(event.xbutton)) {
                system_.user.ChangeButton(button, false);
            }
            return;
        case KeyPress:
        case KeyRelease: {
            // Text from an input method has the key code 0, and its state lacks the modifiers.
            if (event.xkey.keycode) ReadModifiers(event.xkey.state);
            const auto [key, text] = ReadKey(event.xkey, view.inputContext);
            if (key && event.type == KeyPress) system_.user.PressKey(key, text);
            if (key && event.type == KeyRelease) system_.user.ReleaseKey(key);
            return;
        }
        default:
            return;
    }
}

void CX11Display::ReadModifiers(unsigned state) {
    constexpr std::pair<unsigned, int> kModifiers[]{
        {ShiftMask, VK_SHIFT}, {ControlMask, VK_CONTROL}, {Mod1Mask, VK_MENU}};
    for (const auto& [mask, key] : kModifiers) {
        const bool isDown = state & mask;
        if (isDown == system_.user.IsKeyDown(key)) continue;
        isDown ? system_.user.PressKey(key, "") : system_.user.ReleaseKey(key);
    }
}

void CX11Display::ReadButtons(unsigned state) {
    constexpr std::pair<unsigned, WPARAM> kHeldButtons[]{
        {Button1Mask, MK_LBUTTON}, {Button2Mask, MK_MBUTTON}, {Button3Mask, MK_RBUTTON}};
    for (const auto& [mask, button] : kHeldButtons) {
        if (!(state & mask) && system_.user.IsButtonDown(button)) system_.user.LoseButton(button);
    }
}

template <class TEvent>
void CX11Display::ReadPointer(CX11Window& view, CWindowObject& window, const TEvent& event) {
    ReadModifiers(event.state);
    ReadButtons(event.state);
    const POINT point{event.x_root, event.y_root};
    // Some window managers move a window without sending ConfigureNotify.
    ReadPlace(window, view.TakeCorner({point.x - event.x, point.y - event.y}, event.serial));
    // The window that gets the event is on top at this point of the screen. But while a button is
    // down, the window where it was pressed gets all events.
    const bool isOnTop = IsInside(point, window.place) && !(event.state & kButtons);
    for (const CWindowObject* const other : system_.screen.children) {
        if (other == &window || !isOnTop) break;
        if (other->IsShown() && IsInside(point, other->place)) {
            window.Restack(HWND_TOP);
            break;
        }
    }
    // Needed even if the pointer has not moved, since another window may be below it now.
    system_.user.MovePointer(point);
}

void CX11Display::ReadLeave(const XCrossingEvent& event) {
    ReadModifiers(event.state);
    ReadButtons(event.state);
    // Ignore grabs, which do not move the pointer. While a button is down, the window also gets the
    // moves outside it.
    const bool isBorrowed = event.mode == NotifyGrab;
    if (!isBorrowed && !(event.state & kButtons)) system_.user.MovePointer(kFarAway);
}

void CX11Display::ReadButtonPress(const XButtonEvent& event) {
    if (const WPARAM button = ReadButton(event)) system_.user.ChangeButton(button, true);
    if (const int turn = ReadWheel(event)) system_.user.TurnWheel(turn);
}

void CX11Display::ReadPlace(CWindowObject& window, const std::optional<RECT>& place) {
    if (!place) return;
    const RECT before = window.place;
    {
        const CRearrangement change(window);
        window.place = *place;
        window.hasPosition = true;
    }
    window.queue->AddAction([handle = window.handle, before] { SendPlaceChange(handle, before); });
}

void CX11Display::ReadFocus(const CWindowObject& window, const XFocusChangeEvent& event) {
    // Ignore menus of other programs, which only borrow the focus, and changes that only follow the
    // pointer.
    const bool isBorrowed = event.mode == NotifyGrab || event.mode == NotifyUngrab;
    if (isBorrowed || event.detail == NotifyPointer) return;
    if (event.type == FocusOut) ReadModifiers(0);  // the key-ups may go to another program
    system_.user.EnterWindow(event.type == FocusIn ? window.handle : nullptr);
    if (event.type == FocusIn) {
        active_ = window.handle;
        window.queue->AddAction([handle = window.handle] { EnterWindow(handle); });
    } else {
        window.queue->AddAction([handle = window.handle] { LeaveWindow(handle); });
    }
}

void CX11Display::ShowFocus() {
    if (active_ == system_.active) return;
    const auto entry = windows_.find(system_.active);
    // A window that is not on the screen yet gets the focus later.
    if (system_.active && (entry == windows_.end() || !entry->second.canTakeFocus)) return;
    active_ = system_.active;
    if (active_) entry->second.TakeFocus();
}

void CX11Display::ShowCursor() {
    const ::Cursor previous = cursorId_;
    const auto picture = system_.cursor ? system_.cursor->picture : nullptr;
    if (!previous || cursor_ != system_.cursor || cursorPicture_ != picture) {
        cursor_ = system_.cursor;
        cursorPicture_ = picture;
        cursorId_ = CreateX11Cursor(connection_.display, cursor_);
    }
    for (auto& [handle, view] : windows_) view.SetCursor(cursorId_);
    if (previous && previous != cursorId_) XFreeCursor(connection_.display, previous);
}

void CX11Display::ShowGrab() {
    const CWindowObject* const capture = system_.Find(system_.capture);
    const bool isPopup = capture && !capture->GetTopLevel().TakesActivation();
    const HWND wanted = isPopup ? capture->GetTopLevel().handle : nullptr;
    if (wanted == grabber_) return;
    const auto entry = windows_.find(wanted);
    if (entry != windows_.end()) {
        constexpr unsigned kEvents = ButtonPressMask | ButtonReleaseMask | PointerMotionMask;
        // This fails until the window is on the screen, and is tried again with the next update.
        const int result = XGrabPointer(connection_.display, entry->second.GetId(), True, kEvents,
                                        GrabModeAsync, GrabModeAsync, 0, 0, CurrentTime);
        if (result == GrabSuccess) grabber_ = wanted;
    } else if (grabber_) {
        XUngrabPointer(connection_.display, CurrentTime);
        grabber_ = nullptr;
    }
}

void CX11Display::OfferClipboard() {
    if (!isLost_) clipboard_.Offer();
}

void CX11Display::FetchClipboard(std::unique_lock<std::mutex>& lock) {
    constexpr std::chrono::seconds kTimeout{1};
    if (isLost_ || !clipboard_.Request()) return;
    // The request may have read the answer from the connection already, so handle it first.
    ReadEvents();
    const auto isDone = [this] { return !clipboard_.IsWaiting(); };
    if (!clipboardChange_.wait_for(lock, kTimeout, isDone)) system_.clipboard.clear();
}

bool ShowOnDisplay() {
    // Only one thread at a time may be here, or two would each create a display.
    static std::mutex showing;
    std::lock_guard lock(showing);
    {
        const CLockedSystem system;
        if (system->display && !system->display->IsLost()) return true;
    }
    // Take out a lost display before destroying it: that waits for its thread, which may need the
    // lock.
    const std::unique_ptr<IDisplay> lost = std::exchange(CLockedSystem()->display, nullptr);
    Display* const display = XOpenDisplay(nullptr);
    if (!display) {
        ReportMissingServer();
        return false;
    }
    const Visual& visual = *DefaultVisual(display, DefaultScreen(display));
    if (visual.red_mask != 0xFF0000 || visual.green_mask != 0xFF00 || visual.blue_mask != 0xFF) {
        XCloseDisplay(display);
        std::fprintf(stderr, "Cannot show a window: the X server needs 24-bit colours\n");
        return false;
    }
    const CLockedSystem system;
    ownDisplay = display;
    SetErrorHandlers();
    system->display = std::make_unique<CX11Display>(*system, display);
    return true;
}

}  // namespace Platform
