#include "platform/windowing/Input.h"

#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowSystem.h"

#include <utility>

using namespace Platform;

namespace {

bool IsOfThisThread(HWND window) {
    const CLockedWindow object(window);
    return object && object->queue == &object.system->GetQueue();
}

/// Sends WM_KILLFOCUS, but does not wait for the window if it belongs to another thread.
void SendKillFocus(HWND window, HWND next) {
    const WPARAM other = reinterpret_cast<WPARAM>(next);
    if (IsOfThisThread(window)) {
        SendMessageA(window, WM_KILLFOCUS, other, 0);
    } else {
        PostMessageA(window, WM_KILLFOCUS, other, 0);
    }
}

/// Returns the window of this thread that gets the focus when `window` can no longer have it: for a
/// child, the nearest parent that accepts input; for a top-level window, its owner, or without an
/// owner the topmost other window.
HWND FindNextFocus(const CWindowObject& window, CWindowSystem& system) {
    const auto takesFocus = [&system](const CWindowObject* other) {
        return other && other->queue == &system.GetQueue() && other->TakesInput();
    };
    if (!window.IsTopLevel()) {
        const CWindowObject* parent = window.parent;
        while (parent && !takesFocus(parent)) parent = parent->parent;
        return parent ? parent->handle : nullptr;
    }
    if (window.owner) return takesFocus(system.Find(window.owner)) ? window.owner : nullptr;
    for (const CWindowObject* const other : system.screen.children) {
        if (other != &window && other->IsShown() && other->TakesActivation() && takesFocus(other)) {
            return other->handle;
        }
    }
    return nullptr;
}

}  // namespace

HWND SetFocus(HWND window) {
    HWND previous;
    int change;
    {
        const CLockedWindow object(window);
        CWindowSystem& system = *object.system;
        if (object) {
            if (object->queue != &system.GetQueue() || !object->TakesInput()) return nullptr;
            system.Activate(object->GetTopLevel());
        } else if (window) {
            return nullptr;
        }
        previous = std::exchange(system.focus, window);
        if (previous == window) return previous;
        change = ++system.focusChange;
    }
    if (previous) SendKillFocus(previous, window);
    // The handler of WM_KILLFOCUS may have moved the focus again.
    if (window && CLockedSystem()->focusChange == change) {
        SendMessageA(window, WM_SETFOCUS, reinterpret_cast<WPARAM>(previous), 0);
    }
    return previous;
}

HWND GetFocus() { return CLockedSystem()->focus; }

HWND GetActiveWindow() { return CLockedSystem()->active; }

void Platform::EnterWindow(HWND window) {
    HWND focus = window;
    HWND dialog = nullptr;
    {
        const CLockedWindow object(window);
        if (!object || object.system->active == window) return;
        if (object->Contains(object.system->Find(object->lastFocus))) focus = object->lastFocus;
        const auto isOwned = [&object](const CWindowObject* other) {
            do {
                other = object.system->Find(other->owner);
            } while (other && other != &*object);
            return other != nullptr;
        };
        // A disabled window is waiting for its dialog, which may in turn be waiting for another
        // dialog. Enter the topmost one that accepts input.
        for (const CWindowObject* const other : object.system->screen.children) {
            const bool isDialog = other->IsShown() && other->TakesActivation() &&
                                  other->TakesInput() && isOwned(other);
            if (!object->TakesInput() && isDialog && !dialog) dialog = other->handle;
        }
    }
    if (dialog) return EnterWindow(dialog);
    SetFocus(focus);
    RepeatMouseEnter(window);
}

void Platform::LeaveWindow(HWND window) {
    {
        const CLockedWindow object(window);
        if (!object || object.system->active != window) return;
        object->lastFocus = object.system->focus;
        object.system->active = nullptr;
        // The key-ups will go to another program.
        object.system->keys.reset();
    }
    SetFocus(nullptr);
}

void Platform::ReleaseInput(HWND window) {
    HWND capture;
    {
        const CLockedWindow object(window);
        if (!object) return;
        capture = object.system->capture;
        if (!object->Contains(object.system->Find(capture))) capture = nullptr;
    }
    if (capture) EndCapture(capture);

    HWND next;
    bool wasActive;
    {
        const CLockedWindow object(window);
        if (!object) return;
        CWindowSystem& system = *object.system;
        wasActive = system.active == window;
        if (!wasActive && !object->Contains(system.Find(system.focus))) return;
        next = FindNextFocus(*object, system);
        if (wasActive) system.active = nullptr;
    }
    SetFocus(next);
    if (wasActive) RepeatMouseEnter(next);
}
