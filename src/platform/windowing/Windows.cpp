/*
 * Creates and destroys windows, registers their classes, and gives access to their attributes,
 * properties and text. Functions reach the shared state through `CLockedSystem` or
 * `CLockedWindow`, and look a window up by its handle again for each locked step. Creation and
 * destruction send messages between these steps, since a window procedure may call the same
 * functions or even destroy the window. So a handle, not a pointer, is carried from one step to
 * the next.
 */
#include "platform/windowing/Windows.h"

#include "platform/windowing/InputEvents.h"
#include "platform/windowing/WindowPlace.h"
#include "platform/windowing/WindowSystem.h"

using namespace Platform;

namespace {

/// The size of a top-level window for CW_USEDEFAULT.
constexpr SIZE kDefaultSize{800, 600};

/// Adds a hidden window to the tree, without calling its procedure. Returns null if the class or
/// the parent does not exist.
CWindowObject* AddWindow(CWindowSystem& system, const char* className, DWORD style, HWND parent) {
    const auto windowClass = system.classes.find(className);
    CWindowObject* const above = system.Find(parent);
    const bool isChild = style & WS_CHILD;
    // A child needs a parent that is not being destroyed, or it could be added after the loop in
    // `Destroy` has looked for children. A top-level window may have no parent, but a handle that
    // is not found is an error for it too.
    if (windowClass == system.classes.end() || (isChild && (!above || above->dying)))
        return nullptr;
    if (parent && !above) return nullptr;

    // The counter only rises, so a handle that was kept after its window was destroyed does not
    // find a newer window.
    const HWND handle = reinterpret_cast<HWND>(++system.lastHandle);
    CWindowObject& window = *(system.windows[handle] = std::make_unique<CWindowObject>());
    window.handle = handle;
    window.queue = &system.GetQueue();
    window.windowClass = windowClass->second;
    window.procedure = windowClass->second->procedure;
    // `ShowWindow` makes the window visible at the end of `CreateWindowExA`, after WM_CREATE has
    // succeeded.
    window.style = style & ~WS_VISIBLE;
    window.parent = isChild ? above : &system.screen;
    // The first sibling is the topmost, so this puts the window at the bottom. `CreateWindowExA`
    // then raises it if it is a top-level window.
    window.parent->children.push_back(&window);
    // A window that opens while its owner is being destroyed must not be destroyed with it.
    if (!isChild && above && !above->GetTopLevel().dying)
        window.owner = above->GetTopLevel().handle;
    return &window;
}

/// Returns a window that must be destroyed together with this one: a child if `isChild` is set,
/// otherwise an owned window. Returns null if there is none.
HWND FindDependent(HWND window, bool isChild) {
    const CLockedWindow object(window);
    if (!object) return nullptr;
    const CWindowObject& parent = isChild ? *object : object.system->screen;
    for (const CWindowObject* const other : parent.children) {
        // Skipping dying windows lets the loops in `Destroy` end: each call marks the window that
        // it was given, so the next search finds another one or null.
        if (!other->dying && (isChild || other->owner == window)) return other->handle;
    }
    return nullptr;
}

// Sends WM_DESTROY when the owned windows are gone but the children still exist, and WM_NCDESTROY
// when the children are gone too. The window stays in the tree until the end, so its procedure can
// still use the handle in both messages.
void Destroy(HWND window) {
    {
        const CLockedWindow object(window);
        if (!object || object->dying) return;
        // Set before any message is sent: if a procedure destroys the same window again, that call
        // returns at once.
        object->dying = true;
    }
    ShowWindow(window, SW_HIDE);
    ReleaseInput(window);
    while (const HWND owned = FindDependent(window, false)) Destroy(owned);
    SendMessageA(window, WM_DESTROY, 0, 0);
    while (const HWND child = FindDependent(window, true)) Destroy(child);
    SendMessageA(window, WM_NCDESTROY, 0, 0);
    const CLockedWindow object(window);
    if (object) object.system->Remove(*object);
}

}  // namespace

BOOL RegisterClassA(const WNDCLASSA* description) {
    const HBRUSH background = description->hbrBackground;
    const auto windowClass = std::make_shared<const CWindowClass>(CWindowClass{
        description->lpszClassName, description->style, description->lpfnWndProc,
        description->hInstance, background ? background->shared_from_this() : nullptr});
    const CLockedSystem system;
    // If the name is taken, `emplace` keeps the old class and the new one is dropped.
    return system->classes.emplace(description->lpszClassName, windowClass).second;
}

BOOL UnregisterClassA(const char* className, HMODULE instance) {
    const CLockedSystem system;
    const auto found = system->classes.find(className);
    // Every window has a reference to its class.
    if (found == system->classes.end() || found->second->module != instance ||
        found->second.use_count() > 1) {
        return FALSE;
    }
    system->classes.erase(found);
    return TRUE;
}

HWND CreateWindowExA(DWORD extendedStyle, const char* className, const char* title, DWORD style,
                     int x, int y, int width, int height, HWND parent, void* createParams) {
    CREATESTRUCTA creation{createParams, x, y, width, height};
    HWND window;
    {
        const CLockedSystem system;
        CWindowObject* const object = AddWindow(*system, className, style, parent);
        if (!object) return nullptr;
        window = object->handle;
        object->extendedStyle = extendedStyle;
        object->text = title ? title : "";
        const SIZE size = object->IsTopLevel() ? kDefaultSize : SIZE{};
        if (width == CW_USEDEFAULT) creation.cx = size.cx;
        if (height == CW_USEDEFAULT) creation.cy = size.cy;
        // Must come before the next line, which replaces the default by 0 and so hides whether the
        // caller chose a position.
        object->hasPosition = x != CW_USEDEFAULT;
        if (x == CW_USEDEFAULT) x = 0;
        if (y == CW_USEDEFAULT) y = 0;
        const auto [left, top, right, bottom] = object->place =
            LimitPlace(x, y, creation.cx, creation.cy);
        // WM_CREATE reports the place that the window really got. For example, a top-level window
        // with the default position and width and a height of 300 gets x = 0, y = 0, cx = 800 and
        // cy = 300.
        creation = {createParams, left, top, right - left, bottom - top};
        if (object->IsTopLevel()) object->Restack(HWND_TOP);
    }
    if (SendMessageA(window, WM_CREATE, 0, reinterpret_cast<LPARAM>(&creation)) == -1) {
        Destroy(window);
        return nullptr;
    }
    SendSize(window);
    SendMove(window);
    if (style & WS_VISIBLE) ShowWindow(window, SW_SHOWNORMAL);
    // The messages may have destroyed the window.
    return IsWindow(window) ? window : nullptr;
}

BOOL DestroyWindow(HWND window) {
    {
        const CLockedWindow object(window);
        // Fails on a thread other than the window's own, whose queue differs, and for a window
        // that is already being destroyed.
        if (!object || object->dying || object->queue != &object.system->GetQueue()) return FALSE;
    }
    Destroy(window);
    return TRUE;
}

BOOL IsWindow(HWND window) { return bool(CLockedWindow(window)); }

std::intptr_t GetWindowLongPtrA(HWND window, int index) {
    const CLockedWindow object(window);
    if (!object) return 0;
    switch (index) {
        case GWLP_WNDPROC:
            return reinterpret_cast<std::intptr_t>(object->procedure);
        case GWLP_USERDATA:
            return object->userData;
        case GWL_STYLE:
            return object->style;
        case GWL_EXSTYLE:
            return object->extendedStyle;
        default:
            return 0;
    }
}

std::intptr_t SetWindowLongPtrA(HWND window, int index, std::intptr_t value) {
    // Read before the lock below is taken, since `GetWindowLongPtrA` takes it itself.
    const std::intptr_t previous = GetWindowLongPtrA(window, index);
    const CLockedWindow object(window);
    if (!object) return 0;
    switch (index) {
        case GWLP_WNDPROC:
            object->procedure = reinterpret_cast<WNDPROC>(value);
            break;
        case GWLP_USERDATA:
            object->userData = value;
            break;
        case GWL_STYLE:
            // Only stores the bits: changing WS_VISIBLE here sends none of the messages that
            // `ShowWindow` is used for.
            object->style = static_cast<DWORD>(value);
            break;
        case GWL_EXSTYLE:
            object->extendedStyle = static_cast<DWORD>(value);
            break;
        default:
            break;
    }
    return previous;
}

LRESULT CallWindowProcA(WNDPROC procedure, HWND window, UINT message, WPARAM wParam,
                        LPARAM lParam) {
    // Calls the procedure directly on the current thread. A procedure that replaced another one
    // can pass messages on to the value that `SetWindowLongPtrA` returned.
    return procedure(window, message, wParam, lParam);
}

BOOL SetPropA(HWND window, const char* name, void* value) {
    const CLockedWindow object(window);
    if (!object) return FALSE;
    object->properties.insert_or_assign(name, value);
    return TRUE;
}

void* GetPropA(HWND window, const char* name) {
    const CLockedWindow object(window);
    if (!object) return nullptr;
    const auto found = object->properties.find(name);
    // A stored null pointer gives the same result as a missing name.
    return found == object->properties.end() ? nullptr : found->second;
}

void* RemovePropA(HWND window, const char* name) {
    const CLockedWindow object(window);
    if (!object) return nullptr;
    const auto found = object->properties.find(name);
    if (found == object->properties.end()) return nullptr;
    void* const value = found->second;
    object->properties.erase(found);
    return value;
}

BOOL SetWindowTextA(HWND window, const char* text) {
    // The procedure decides what to do with the text, unlike the title in `CreateWindowExA`, which
    // is stored directly.
    return IsWindow(window) && SendMessageA(window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(text));
}

int GetWindowTextLengthA(HWND window) {
    return static_cast<int>(SendMessageA(window, WM_GETTEXTLENGTH, 0, 0));
}

int GetWindowTextA(HWND window, char* text, int size) {
    // Without room for the terminating zero, nothing is written. Otherwise the text is made empty
    // first, so it is valid even if the message writes nothing.
    if (size < 1) return 0;
    *text = 0;
    return static_cast<int>(SendMessageA(window, WM_GETTEXT, size, reinterpret_cast<LPARAM>(text)));
}
