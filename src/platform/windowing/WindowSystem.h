#pragma once

#include "platform/windowing/CursorObject.h"
#include "platform/windowing/MenuObject.h"
#include "platform/windowing/MessageQueue.h"
#include "platform/windowing/UserInput.h"
#include "platform/windowing/WindowObject.h"

#include <bitset>
#include <functional>
#include <mutex>
#include <unordered_map>

// The state of all windows of this process, under one lock. Release the lock before calling a
// window procedure, and find the window again afterwards, since the call may have destroyed it.

namespace Platform {

/// The window that will get WM_MOUSELEAVE or WM_MOUSEHOVER.
struct CMouseTracking {
    HWND window = nullptr;
    bool leave = false;
    /// In ticks. If `hoverTime` is 0, there will be no WM_MOUSEHOVER.
    LONGLONG hoverTime = 0;
    LONGLONG hoverDue = 0;
};

struct CClick {
    HWND window = nullptr;
    CInputEvent event{};
};

/// Shows the top-level windows to the user and returns the input. Without a display, the windows
/// exist only in memory.
class IDisplay {
public:
    virtual ~IDisplay() = default;

    /// Shows everything that has changed. Call this when the windows of this thread are painted.
    virtual void Update() = 0;
    /// Offers the text in `CWindowSystem::clipboard` to other programs.
    virtual void OfferClipboard() = 0;
    /// If another program owns the clipboard, copies its text to `CWindowSystem::clipboard`.
    /// Releases the lock while it waits for the answer.
    virtual void FetchClipboard(std::unique_lock<std::mutex>& lock) = 0;
    virtual bool IsLost() const = 0;
};

class CWindowSystem {
public:
    CWindowSystem();

    /// Returns null if the window does not exist.
    CWindowObject* Find(HWND window);
    /// This thread's queue.
    CMessageQueue& GetQueue();
    /// Deletes the window object, and removes all references to it.
    void Remove(CWindowObject& window);
    /// Makes a top-level window the active one and brings it to the top.
    void Activate(CWindowObject& window);
    /// `places` are those of the monitors. If there are none, the whole screen is one monitor.
    void SetScreen(int width, int height, std::vector<RECT> places = {});

    // WM_PAINT, WM_MOUSEHOVER and WM_TIMER are not stored in a queue, but created when this thread
    // asks for messages. These functions take them into account.

    /// Returns a WM_PAINT for `window` or the next window below it in the tree. Parents come before
    /// their children, since they may paint over them.
    std::optional<MSG> FindPaint(CWindowObject& window, const CMessageFilter& filter);
    /// Returns WM_MOUSEHOVER if it is due.
    std::optional<MSG> TakeHover(const CMessageFilter& filter, LONGLONG now);
    bool HasMessage();
    /// Returns when the next timer or WM_MOUSEHOVER is due, at most an hour from now.
    LONGLONG GetNextTick();

    /// Returns the window of this thread that waits for WM_MOUSEHOVER, or null.
    const CWindowObject* FindHovered();

    std::map<std::string, std::shared_ptr<const CWindowClass>, std::less<>> classes;
    std::unordered_map<HWND, std::unique_ptr<CWindowObject>> windows;
    std::uintptr_t lastHandle = 0x10000;
    /// The parent of all top-level windows.
    CWindowObject screen;
    /// The places of the monitors on the screen; at least one.
    std::vector<RECT> monitors;
    std::map<DWORD, CMessageQueue> queues;

    HWND focus = nullptr;
    int focusChange = 0;
    HWND active = nullptr;
    HWND capture = nullptr;
    HCURSOR cursor = nullptr;
    CMouseTracking tracking;
    CClick lastClick;
    /// The mouse buttons and the keys that are down, as of the last input message.
    WPARAM buttons = 0;
    std::bitset<256> keys;
    std::vector<std::unique_ptr<CCursor>> cursors;
    std::string clipboard;
    std::map<HMENU, CMenuObject> menus;
    /// Counts the changes of all menus.
    int menuChanges = 0;

    CUserInput user{*this};

    /// Tests set this: see Desktop.h.
    std::function<void()> modalIdleHandler;

    /// Null if the windows exist only in memory. This is the last member, so that its thread ends
    /// before the other members are destroyed.
    std::unique_ptr<IDisplay> display;
};

/// Registers the classes of the system's controls, such as "Button".
void AddControlClasses(CWindowSystem& system);

/// Locks the window system while this object exists.
class CLockedSystem {
public:
    CLockedSystem();

    CWindowSystem* operator->() const { return &system_; }
    CWindowSystem& operator*() const { return system_; }
    /// For callers that wait, or that call a window procedure meanwhile.
    std::unique_lock<std::mutex>& GetLock() { return lock_; }

private:
    CWindowSystem& system_;
    std::unique_lock<std::mutex> lock_;
};

/// Locks the window system and finds a window in it. Converts to false if the window does not
/// exist.
class CLockedWindow {
public:
    explicit CLockedWindow(HWND window) : window_(system->Find(window)) {}

    explicit operator bool() const { return window_; }
    CWindowObject* operator->() const { return window_; }
    CWindowObject& operator*() const { return *window_; }

    CLockedSystem system;

private:
    CWindowObject* const window_;
};

}  // namespace Platform
