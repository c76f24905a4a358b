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

// Xlib knows one pair of handlers for the whole process, which may have connections of its own.
std::atomic<Display*> ownDisplay{nullptr};
XErrorHandler otherErrorHandler = nullptr;
XIOErrorHandler otherLossHandler = nullptr;

/// A window may go while a request for it is under way.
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

/// Where the pointer is when no window here has it.
constexpr POINT kFarAway{INT16_MIN, INT16_MIN};

constexpr unsigned kButtons = Button1Mask | Button2Mask | Button3Mask | Button4Mask | Button5Mask;

/// Without a desktop, as in cron, nobody waits for a window.
void ReportMissingServer() {
    for (const char* const variable : {"DISPLAY", "WAYLAND_DISPLAY"}) {
        const char* const name = std::getenv(variable);
        if (!name || !*name) continue;
        std::fprintf(stderr, "No window is shown: no X server answers at %s=%s\n", variable, name);
        return;
    }
}

}  // namespace

/// Mirrors the shown top-level windows on an X server and brings the user's input back. Xlib is
/// called under the lock of the window system alone.
class CX11Display : public virtual IDisplay {
public:
    CX11Display(CWindowSystem& system, Display* display);
    ~CX11Display() override;

    bool IsLost() const override { return isLost_; }
    void Update() override;
    void OfferClipboard() override;
    void FetchClipboard(std::unique_lock<std::mutex>& lock) override;

private:
    /// The monitors, too, which may come and go.
    void ReadScreen();
    void WaitForEvents(int socket);
    void ReadEvents();
    void ReadEvent(XEvent& event);
    template <class TEvent>
    void ReadPointer(CX11Window& view, CWindowObject& window, const TEvent& event);
    void ReadLeave(const XCrossingEvent& event);
    void ReadButtonPress(const XButtonEvent& event);
    /// The class of the outermost owner, so that desktops group all windows of a program.
    std::string GetProgramName(const CWindowObject& window) const;
    void ReadPlace(CWindowObject& window, const std::optional<RECT>& place);
    void ReadFocus(const CWindowObject& window, const XFocusChangeEvent& event);
    void ShowFocus();
    void ShowCursor();
    void ShowGrab();
    /// What the server no longer shows, the user could not even close.
    static void Destroy(CWindowObject& window);
    /// Takes the windows along when the connection was just lost.
    void CheckLoss();
    void Disconnect();

    CWindowSystem& system_;
    CX11Connection connection_;
    std::atomic<bool> isLost_ = false;
    std::map<HWND, CX11Window> windows_;
    /// The active window as the server knows it.
    HWND active_ = nullptr;
    HCURSOR cursor_ = nullptr;
    ::Cursor cursorId_ = 0;
    /// The menu or list that gets all clicks, also those into other programs.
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
    // A key that is held down is pressed again and again, not released in between.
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
        // A signal ends this too soon, which does no harm.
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
    // Owners lie below what they own.
    for (CWindowObject* const window : system_.screen.children | std::views::reverse) {
        if (!window->IsShown()) continue;
        const auto [entry, isNew] = windows_.try_emplace(window->handle, connection_, *window);
        CX11Window& view = entry->second;
        view.Update(*window);
        if (isNew) {
            const auto owner = windows_.find(window->owner);
            view.Show(owner == windows_.end() ? 0 : owner->second.GetId(), GetProgramName(*window));
        }
        // Others may be painting theirs.
        if (window->picture && window->queue == &system_.GetQueue()) {
            view.Draw(*window->picture, std::exchange(window->undrawn, {}));
        }
    }
    ShowFocus();
    ShowCursor();
    ShowGrab();
    // Some of the calls may have fetched events, for which the thread would wait in vain.
    ReadEvents();
    CheckLoss();
}

std::string CX11Display::GetProgramName(const CWindowObject& window) const {
    const CWindowObject* main = &window;
    while (const CWindowObject* const owner = system_.Find(main->owner)) main = owner;
    return main->windowClass->name;
}

void CX11Display::CheckLoss() {
    if (!isLost_) return;
    for (auto& [handle, view] : windows_) {
        if (CWindowObject* const window = system_.Find(handle)) Destroy(*window);
        // Xlib would wait without end for the answer of an input method.
        view.inputContext = nullptr;
    }
    connection_.inputMethod = nullptr;
    // Xlib lets only the thread that has met the loss go on.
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
            const auto& [type, serial, sent, display, id, x, y, width, height, count] =
                event.xexpose;
            return view.Reveal({{x, y, x + width, y + height}});
        }
        case ConfigureNotify:
            return ReadPlace(*window, view.TakePlace(event.xconfigure));
        case MapNotify:
        case UnmapNotify:
            view.canTakeFocus = event.type == MapNotify && !connection_.HasWindowManager();
            return ShowFocus();
        case DestroyNotify:
            return Destroy(*window);
        case FocusIn:
        case FocusOut:
            view.ReadFocus(event.type == FocusIn);
            return ReadFocus(*window, event.xfocus);
        case ClientMessage:
            // The only one asked for is WM_DELETE_WINDOW.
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
            const auto [key, text] = ReadKey(event.xkey, view.inputContext);
            if (key && event.type == KeyPress) system_.user.PressKey(key, text);
            if (key && event.type == KeyRelease) system_.user.ReleaseKey(key);
            return;
        }
        default:
            return;
    }
}

template <class TEvent>
void CX11Display::ReadPointer(CX11Window& view, CWindowObject& window, const TEvent& event) {
    const POINT point{event.x_root, event.y_root};
    // Some window managers move a window without telling it.
    ReadPlace(window, view.TakeCorner({point.x - event.x, point.y - event.y}, event.serial));
    // Which window lies on top, the server knows best. But while a button is down, all events go to
    // the one where it was pressed.
    const bool isOnTop = IsInside(point, window.place) && !(event.state & kButtons);
    for (const CWindowObject* const other : system_.screen.children) {
        if (other == &window || !isOnTop) break;
        if (other->IsShown() && IsInside(point, other->place)) {
            window.Restack(HWND_TOP);
            break;
        }
    }
    // Also when it rests: another window may have come or gone there.
    system_.user.MovePointer(point);
}

void CX11Display::ReadLeave(const XCrossingEvent& event) {
    // Whoever has a button down goes on to follow the pointer.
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
    // Menus of other programs only borrow it, and the pointer says nothing of it.
    const bool isBorrowed = event.mode == NotifyGrab || event.mode == NotifyUngrab;
    if (isBorrowed || event.detail == NotifyPointer) return;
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
    // One that is still to come up gets the focus then.
    if (system_.active && (entry == windows_.end() || !entry->second.canTakeFocus)) return;
    active_ = system_.active;
    if (active_) entry->second.TakeFocus();
}

void CX11Display::ShowCursor() {
    const ::Cursor previous = cursorId_;
    if (!previous || cursor_ != system_.cursor) {
        cursor_ = system_.cursor;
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
        // Until the window is on the screen this fails, and is tried again.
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
    constexpr std::chrono::seconds kPatience{1};
    if (isLost_ || !clipboard_.Request()) return;
    // The request may have fetched the answer already.
    ReadEvents();
    clipboardChange_.wait_for(lock, kPatience, [this] { return !clipboard_.IsWaiting(); });
}

bool ShowOnDisplay() {
    // One at a time, or two would each make a display.
    static std::mutex showing;
    std::lock_guard lock(showing);
    {
        const CLockedSystem system;
        if (system->display && !system->display->IsLost()) return true;
    }
    // One that was lost waits for its thread, which may need the lock.
    const std::unique_ptr<IDisplay> lost = std::exchange(CLockedSystem()->display, nullptr);
    Display* const display = XOpenDisplay(nullptr);
    if (!display) {
        ReportMissingServer();
        return false;
    }
    const Visual& visual = *DefaultVisual(display, DefaultScreen(display));
    if (visual.red_mask != 0xFF0000 || visual.green_mask != 0xFF00 || visual.blue_mask != 0xFF) {
        XCloseDisplay(display);
        std::fprintf(stderr, "No window is shown: the display needs colours of 24 bits\n");
        return false;
    }
    const CLockedSystem system;
    ownDisplay = display;
    SetErrorHandlers();
    system->display = std::make_unique<CX11Display>(*system, display);
    return true;
}

}  // namespace Platform
