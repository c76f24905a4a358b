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

// Everything behind the windows of this process, under one lock. No window procedure runs while the
// lock is held, so whoever calls one must look its window up again afterwards.

namespace Platform {

/// The window that will hear when the mouse leaves it or rests on it.
struct CMouseTracking {
    HWND window = nullptr;
    bool leave = false;
    /// In ticks; no hover when the time is 0.
    LONGLONG hoverTime = 0;
    LONGLONG hoverDue = 0;
};

struct CClick {
    HWND window = nullptr;
    CInputEvent event{};
};

/// Shows the top-level windows to a user and brings the input back. Without one, they live in
/// memory alone.
class IDisplay {
public:
    virtual ~IDisplay() = default;

    /// Shows whatever has changed. Each window of this thread has been painted by then.
    virtual void Update() = 0;
    /// Other programs may have the clipboard's text now.
    virtual void OfferClipboard() = 0;
    /// Takes over what another program offers. The lock is open while that answers.
    virtual void FetchClipboard(std::unique_lock<std::mutex>& lock) = 0;
    virtual bool IsLost() const = 0;
};

class CWindowSystem {
public:
    CWindowSystem();

    /// Null when it is gone.
    CWindowObject* Find(HWND window);
    /// This thread's queue.
    CMessageQueue& GetQueue();
    /// Takes the window out of everything here.
    void Remove(CWindowObject& window);
    /// Makes a top-level window the active one and brings it to the top.
    void Activate(CWindowObject& window);
    /// Without places of monitors, the whole screen is one.
    void SetScreen(int width, int height, std::vector<RECT> places = {});

    // What the queue of this thread does not hold itself.

    /// The next window below `window` to be painted. Parents come before their children, which they
    /// may paint over.
    std::optional<MSG> FindPaint(CWindowObject& window, const CMessageFilter& filter);
    /// A WM_MOUSEHOVER that is due.
    std::optional<MSG> TakeHover(const CMessageFilter& filter, LONGLONG now);
    bool HasMessage();
    /// When the next timer or WM_MOUSEHOVER is due; within the hour.
    LONGLONG GetNextTick();

    /// The window of this thread that waits for a WM_MOUSEHOVER.
    const CWindowObject* FindHovered();

    std::map<std::string, std::shared_ptr<const CWindowClass>, std::less<>> classes;
    std::unordered_map<HWND, std::unique_ptr<CWindowObject>> windows;
    std::uintptr_t lastHandle = 0x10000;
    /// The parent of all top-level windows.
    CWindowObject screen;
    /// Where they lie on the screen; at least one.
    std::vector<RECT> monitors;
    std::map<DWORD, CMessageQueue> queues;

    HWND focus = nullptr;
    int focusChange = 0;
    HWND active = nullptr;
    HWND capture = nullptr;
    HCURSOR cursor = nullptr;
    CMouseTracking tracking;
    CClick lastClick;
    /// What messages have told so far, like the keys.
    WPARAM buttons = 0;
    std::bitset<256> keys;
    std::vector<std::unique_ptr<CCursor>> cursors;
    std::string clipboard;
    std::map<HMENU, CMenuObject> menus;
    /// Grows with each change of one.
    int menuChanges = 0;

    CUserInput user{*this};

    // Tests set these: see Desktop.h.
    std::function<void()> modalUser;
    std::deque<int> answers;
    std::deque<std::vector<std::string>> menuAnswers;
    std::deque<std::optional<std::string>> pathAnswers;

    /// Null when the windows live in memory alone. Its thread ends before the rest goes.
    std::unique_ptr<IDisplay> display;
};

/// "Button" and its like.
void AddControlClasses(CWindowSystem& system);

/// The window system with its lock.
class CLockedSystem {
public:
    CLockedSystem();

    CWindowSystem* operator->() const { return &system_; }
    CWindowSystem& operator*() const { return system_; }
    /// For who waits, or calls a window procedure.
    std::unique_lock<std::mutex>& GetLock() { return lock_; }

private:
    CWindowSystem& system_;
    std::unique_lock<std::mutex> lock_;
};

/// One window with the lock of the window system; null when it is gone.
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
