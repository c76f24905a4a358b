#pragma once

#include "platform/gdi/GdiObjects.h"
#include "platform/gdi/GdiRectangles.h"
#include "platform/windowing/Windows.h"

#include <array>
#include <map>
#include <string>
#include <utility>

namespace Platform {

class CControl;
class CMessageQueue;

/// The width of the frame around children with WS_EX_CLIENTEDGE.
constexpr LONG kFrameWidth = 2;
constexpr LONG kScrollBarWidth = 14;

/// The state of one scroll bar of a window.
struct CScrolling {
    int min = 0;
    int max = 0;
    UINT page = 0;
    int position = 0;
    /// The position to which the user is dragging the thumb.
    int track = 0;
    /// The window of the bar; null until the bar is needed.
    HWND bar = nullptr;
    bool isShown = false;

    int GetLast() const { return LimitToInt(std::max(LONGLONG{max} - page, LONGLONG{min})); }
};

bool IsInside(const POINT& point, const RECT& place);

struct CWindowClass {
    std::string name;
    UINT style;
    WNDPROC procedure;
    HMODULE module;
    std::shared_ptr<CGdiObject> background;
};

/// The window that an HWND refers to. The windows form a tree, whose root is the screen. Guarded by
/// the lock of WindowSystem.h.
class CWindowObject {
public:
    /// Null for the screen.
    HWND handle = nullptr;
    /// The queue of the thread that owns the window.
    CMessageQueue* queue = nullptr;
    std::shared_ptr<const CWindowClass> windowClass;
    WNDPROC procedure = nullptr;
    std::intptr_t userData = 0;
    std::map<std::string, void*, std::less<>> properties;
    std::string text;
    DWORD style = 0;
    DWORD extendedStyle = 0;
    bool dying = false;
    /// Null unless the window is one of the system's own controls or dialogs.
    std::shared_ptr<CControl> control;
    /// The colours of the frame's lines, from the outside in.
    std::array<COLORREF, kFrameWidth> frameColors{RGB(112, 112, 112), RGB(240, 240, 240)};

    CWindowObject* parent = nullptr;
    /// The topmost first.
    std::vector<CWindowObject*> children;
    /// True for the scroll bars of the parent. They are outside its client area, and `GetWindow`
    /// does not find them.
    bool isInFrame = false;
    /// The index is SB_HORZ or SB_VERT.
    std::array<CScrolling, 2> scrolling;
    HWND owner = nullptr;
    /// The window with its frame, in the client coordinates of the parent.
    RECT place{};
    /// False for a top-level window until the program, the user or the window manager has chosen
    /// its position.
    bool hasPosition = false;

    /// The area to paint, which may include the frame, in client coordinates.
    std::vector<RECT> invalid;
    bool backgroundInvalid = false;
    /// The round of painting in which the window was last painted: see `CMessageQueue::paintTurn`.
    int paintTurn = -1;
    /// The pixels of a top-level window with all its children; null for children.
    std::shared_ptr<CBitmapObject> picture;
    /// Whether the user has minimised the top-level window or left its workspace. Then it only gets
    /// WM_PAINT if the program asks for just this message.
    bool isAway = false;
    /// The parts of the picture that the display does not show yet.
    std::vector<RECT> undrawn;
    /// The opacity of a window with the style WS_EX_LAYERED.
    BYTE alpha = 255;
    /// The window that had the focus when the user left this top-level window.
    HWND lastFocus = nullptr;

    bool IsTopLevel() const { return !parent->parent; }
    const CWindowObject& GetTopLevel() const;
    CWindowObject& GetTopLevel() {
        return const_cast<CWindowObject&>(std::as_const(*this).GetTopLevel());
    }
    /// The opacity of a top-level window.
    BYTE GetAlpha() const { return extendedStyle & WS_EX_LAYERED ? alpha : 255; }
    std::vector<CWindowObject*> GetKnownChildren() const;
    /// Returns the index in the parent's `children`.
    std::size_t GetIndex() const;
    /// Also true for the window itself.
    bool Contains(const CWindowObject* window) const;

    bool IsShown() const { return style & WS_VISIBLE; }
    /// Whether the window and all its parents are shown.
    bool IsVisible() const;
    /// False for windows that are never activated, such as menus and tips.
    bool TakesActivation() const { return !(extendedStyle & WS_EX_NOACTIVATE); }
    /// False if the window or one of its parents is disabled or being destroyed.
    bool TakesInput() const;

    /// The client area without and with the scroll bars, in the client coordinates of the parent.
    RECT GetClientPlace() const;
    RECT GetInnerPlace() const;
    /// The client area and the whole window, in client coordinates.
    RECT GetClient() const;
    RECT GetBounds() const;
    /// The top left corner of the client area on the screen.
    POINT GetOrigin() const;

    /// Returns the windows at a point, topmost first. The caller sends them WM_NCHITTEST. The point
    /// is in the client coordinates of this window's parent. For a disabled top-level window, the
    /// list contains null: the windows below it do not get the mouse.
    std::vector<HWND> FindAt(const POINT& point) const;

    void Unlink();
    /// Moves the window below a sibling, or to the top or bottom for HWND_TOP, HWND_TOPMOST or
    /// HWND_BOTTOM.
    void Restack(HWND insertAfter);

    /// Invalidates an area in client coordinates and, if `withChildren` is set, the children there.
    void Invalidate(const std::vector<RECT>& area, bool withBackground, bool withChildren);
    /// Returns the visible area of a part, both in client coordinates. Top-level windows do not
    /// cover each other here, since each has its own picture.
    std::vector<RECT> GetVisible(const RECT& part) const;
    /// Returns the area that is invalid and visible.
    std::vector<RECT> GetUpdate() const { return Intersect(invalid, GetVisible(GetBounds())); }
    /// The origin of `dc` must be the top left corner of the window.
    void DrawFrame(HDC dc) const;
    /// Creates a context that draws on the picture of the top-level window. `clip` is in client
    /// coordinates.
    HDC CreateContext(std::vector<RECT> clip);

    /// Returns the area that is neither outside a parent nor covered by a sibling; nothing if the
    /// window is hidden. The area is in the client coordinates of the parent; for a top-level
    /// window, it begins at (0, 0).
    std::vector<RECT> GetExposed() const;

private:
    /// Returns the part of the parent in which this window can be visible, in client coordinates of
    /// the parent: the client area or, for a scroll bar, the whole parent. Leaves out what the
    /// ancestors of the parent clip.
    RECT GetRoom() const;
    /// If the window is shown, adds the area of `part` that it covers to `covered`. All are in the
    /// client coordinates of the parent.
    void AddCover(const RECT& part, std::vector<RECT>& covered) const;
    /// Sorts the children of the screen: topmost windows above the others, owned windows above
    /// their owners.
    void SortTopLevel();
    /// Returns whether this window is in the right order with each of the others, by the rules of
    /// `SortTopLevel`. If only this window has moved, there is then nothing to sort.
    bool IsInOrder() const;
    /// Makes sure that the picture has the size of the window. Returns false if there is no memory
    /// for it.
    bool PreparePicture();

    /// The last result of `GetIndex`, so that a loop over the siblings does not search for each of
    /// them.
    mutable std::size_t lastIndex_ = 0;
};

/// Create this before a window is moved, resized, shown, hidden or given another parent. Its
/// destructor invalidates the areas that have become visible.
class CRearrangement {
public:
    explicit CRearrangement(CWindowObject& window);
    ~CRearrangement();
    CRearrangement(const CRearrangement&) = delete;
    CRearrangement& operator=(const CRearrangement&) = delete;

private:
    CWindowObject& window_;
    CWindowObject& parent_;
    const RECT place_;
    const std::vector<RECT> exposed_;
};

}  // namespace Platform
