/*
 * Holds the one window system of the process with its mutex, and creates the messages that depend
 * on its state. CLockedSystem gives access to it; the methods of CWindowSystem take no lock
 * themselves and rely on the caller's. GetQueue makes a queue when a thread first asks for one and
 * arranges its removal at the end of the thread. HasMessage combines the stored messages with
 * FindPaint and the due times from GetNextTick.
 */
#include "platform/windowing/WindowSystem.h"

#include "platform/Threads.h"
#include "platform/windowing/Cursors.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>
#include <utility>

namespace Platform {

namespace {

// Globals here outlive those of the modules that use this library, whose destructors may still use
// windows.
std::mutex mutex;
// Defined after the mutex and so destroyed before it.
CWindowSystem system;

/// Each thread has one of these, which removes the thread's windows when the thread ends.
class CThreadEnd {
public:
    ~CThreadEnd() {
        const CLockedSystem locked;
        CMessageQueue& queue = locked->queues[thread_];
        // The windows are collected first, because Remove erases from the map that this loop walks
        // through.
        std::vector<CWindowObject*> windows;
        for (const auto& [handle, window] : locked->windows) {
            if (window->queue == &queue) windows.push_back(window.get());
        }
        for (CWindowObject* const window : windows) locked->Remove(*window);
        // Update the display here, since no other thread may be left to do it.
        if (locked->display) locked->display->Update();
        // The queue goes last, since Remove still uses the queue of each window.
        locked->queues.erase(thread_);
    }

private:
    const DWORD thread_ = GetCurrentThreadId();
};

}  // namespace

CWindowSystem::CWindowSystem() {
    AddControlClasses(*this);
    // FindPaint starts at the screen and skips hidden windows with all their children, so nothing
    // would be painted without this style.
    screen.style = WS_VISIBLE;
    SetScreen(1920, 1080);
    cursor = LoadCursorA(IDC_ARROW);
}

CWindowObject* CWindowSystem::Find(HWND window) {
    const auto found = windows.find(window);
    return found == windows.end() ? nullptr : found->second.get();
}

CMessageQueue& CWindowSystem::GetQueue() {
    // Constructed at the first call in each thread; its destructor then runs when that thread
    // ends.
    thread_local const CThreadEnd end;
    return queues[GetCurrentThreadId()];
}

void CWindowSystem::Remove(CWindowObject& window) {
    {
        // The window is hidden in a block of its own, so that the areas below it are invalidated
        // while it is still in the tree.
        const CRearrangement change(window);
        window.style &= ~WS_VISIBLE;
    }
    // The remaining children belong to other threads, or are being destroyed. Hide them and let the
    // threads destroy them.
    while (!window.children.empty()) {
        // Making the removed window the owner marks these children, so the next loop finds them
        // together with the windows it really owned.
        CWindowObject& child = *window.children.back();
        child.Unlink();
        child.parent = &screen;
        child.owner = window.handle;
        child.style &= ~WS_VISIBLE;
        screen.children.push_back(&child);
    }
    for (const CWindowObject* const other : screen.children) {
        if (other->owner != window.handle) continue;
        // The handle is captured rather than the object, which may be gone when the other thread
        // runs the action.
        other->queue->AddAction([handle = other->handle] { DestroyWindow(handle); });
    }
    window.Unlink();
    window.queue->Forget(window.handle);
    for (HWND* const holder : {&focus, &active, &capture, &tracking.window}) {
        if (*holder == window.handle) *holder = nullptr;
    }
    // The map owns the object, so `window` must not be used after this.
    windows.erase(window.handle);
}

void CWindowSystem::Activate(CWindowObject& window) {
    // A window that is already active is not raised again.
    if (active == window.handle) return;
    active = window.handle;
    window.Restack(HWND_TOP);
}

void CWindowSystem::SetScreen(int width, int height, std::vector<RECT> places) {
    screen.place = LimitPlace(0, 0, width, height);
    monitors = std::move(places);
    if (monitors.empty()) monitors = {screen.place};
}

std::optional<MSG> CWindowSystem::FindPaint(CWindowObject& window, const CMessageFilter& filter) {
    if (!window.IsShown() || (window.isAway && !filter.first)) return std::nullopt;
    const CMessageQueue& queue = GetQueue();
    // A window that invalidates itself whenever it paints gets one turn per round, so it cannot
    // keep the others from painting. Merely peeking neither uses up the turn nor respects it.
    const bool hadTurn = filter.removes && window.paintTurn == queue.paintTurn;
    if (!window.invalid.empty() && window.queue == &queue && !hadTurn &&
        filter.Takes(window.handle, WM_PAINT)) {
        if (!window.GetUpdate().empty()) {
            if (filter.removes) window.paintTurn = queue.paintTurn;
            return MSG{window.handle, WM_PAINT, 0, 0};
        }
        // If this area is uncovered later, it becomes invalid again.
        window.invalid.clear();
    }
    // The search goes on even below a window of another thread, since its children may belong to
    // this one.
    for (CWindowObject* const child : window.children) {
        if (const auto message = FindPaint(*child, filter)) return message;
    }
    return std::nullopt;
}

const CWindowObject* CWindowSystem::FindHovered() {
    const CWindowObject* const window = Find(tracking.window);
    return window && window->queue == &GetQueue() && tracking.hoverTime ? window : nullptr;
}

std::optional<MSG> CWindowSystem::TakeHover(const CMessageFilter& filter, LONGLONG now) {
    const CWindowObject* const window = FindHovered();
    if (!window || now < tracking.hoverDue || !filter.Takes(window->handle, WM_MOUSEHOVER)) {
        return std::nullopt;
    }
    // One request yields one message; a peek leaves the request in place.
    if (filter.removes) tracking.hoverTime = 0;
    // With the pointer at (500, 300) and the origin at (450, 280), the message carries (50, 20).
    const POINT origin = window->GetOrigin();
    return MSG{window->handle, WM_MOUSEHOVER, buttons,
               MAKELPARAM(user.GetPointer().x - origin.x, user.GetPointer().y - origin.y)};
}

bool CWindowSystem::HasMessage() {
    const CMessageQueue& queue = GetQueue();
    return !queue.sent.empty() || !queue.posted.empty() || !queue.fromUser.empty() ||
           queue.exitCode || !queue.input.empty() || FindPaint(screen, {}) ||
           GetNextTick() <= GetTicks();
}

LONGLONG CWindowSystem::GetNextTick() {
    constexpr LONGLONG kHour = 3'600'000 * kTicksPerMs;
    // Without timers or a hover, the result stays an hour ahead, so the comparison in HasMessage
    // is false.
    LONGLONG next = GetTicks() + kHour;
    for (const CTimer& timer : GetQueue().timers) next = std::min(next, timer.due);
    return FindHovered() ? std::min(next, tracking.hoverDue) : next;
}

// The mutex is not recursive: a thread must not create a second one of these while it holds the
// lock.
CLockedSystem::CLockedSystem() : system_(system), lock_(mutex) {}

}  // namespace Platform
