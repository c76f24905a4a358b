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

/// Children with WS_EX_CLIENTEDGE have a frame.
constexpr LONG kFrameWidth = 2;
constexpr LONG kScrollBarWidth = 14;

/// What a window has told of one of its scroll bars.
struct CScrolling {
    int min = 0;
    int max = 0;
    UINT page = 0;
    int position = 0;
    /// Where the user holds the bar.
    int track = 0;
    /// The bar's own window; null until it is needed.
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

/// What lies behind an HWND: a place in the tree of windows, whose root is the screen, and what is
/// to be painted there. Guarded by the lock of WindowSystem.h.
class CWindowObject {
public:
    /// Null for the root.
    HWND handle = nullptr;
    /// The window belongs to the thread of this queue.
    CMessageQueue* queue = nullptr;
    std::shared_ptr<const CWindowClass> windowClass;
    WNDPROC procedure = nullptr;
    std::intptr_t userData = 0;
    std::map<std::string, void*, std::less<>> properties;
    std::string text;
    DWORD style = 0;
    DWORD extendedStyle = 0;
    bool dying = false;
    /// Null unless the class is the system's own.
    std::shared_ptr<CControl> control;
    /// From the outside in.
    std::array<COLORREF, kFrameWidth> frameColors{RGB(112, 112, 112), RGB(240, 240, 240)};

    CWindowObject* parent = nullptr;
    /// The topmost first.
    std::vector<CWindowObject*> children;
    /// A scroll bar lies beside the client area of its parent, which does not know it as a child.
    bool isInFrame = false;
    /// By SB_HORZ and SB_VERT.
    std::array<CScrolling, 2> scrolling;
    HWND owner = nullptr;
    /// With the frame, in the parent's client area.
    RECT place{};
    /// False for a top-level window until the program, the user or the window manager has put it
    /// somewhere.
    bool hasPosition = false;

    /// With the frame, in client coordinates.
    std::vector<RECT> invalid;
    bool backgroundInvalid = false;
    /// In which turn of its queue it was painted last.
    int paintTurn = -1;
    /// A top-level window's pixels, with those of all children.
    std::shared_ptr<CBitmapObject> picture;
    /// What of the picture the display does not show yet.
    std::vector<RECT> undrawn;
    /// For the style WS_EX_LAYERED.
    BYTE alpha = 255;
    /// Who had the focus when the user left this top-level window.
    HWND lastFocus = nullptr;

    bool IsTopLevel() const { return !parent->parent; }
    const CWindowObject& GetTopLevel() const;
    CWindowObject& GetTopLevel() {
        return const_cast<CWindowObject&>(std::as_const(*this).GetTopLevel());
    }
    /// How opaque the whole top-level window is.
    BYTE GetAlpha() const { return extendedStyle & WS_EX_LAYERED ? alpha : 255; }
    std::vector<CWindowObject*> GetKnownChildren() const;
    /// Among the children of the parent.
    std::size_t GetIndex() const;
    /// Itself counts.
    bool Contains(const CWindowObject* window) const;

    bool IsShown() const { return style & WS_VISIBLE; }
    /// All its parents are shown, too.
    bool IsVisible() const;
    /// Menus and tips do not.
    bool TakesActivation() const { return !(extendedStyle & WS_EX_NOACTIVATE); }
    /// Neither disabled nor on its way out, with all its parents.
    bool TakesInput() const;

    /// The client area, in that of the parent, and the same with the scroll bars.
    RECT GetClientPlace() const;
    RECT GetInnerPlace() const;
    /// The client area and the whole window, in client coordinates.
    RECT GetClient() const;
    RECT GetBounds() const;
    /// Where the client area begins on the screen.
    POINT GetOrigin() const;

    /// The windows around a point of the parent's client area, in the order in which they are asked
    /// whether it is theirs. A null stands for a disabled top-level window, where the search ends.
    std::vector<HWND> FindAt(const POINT& point) const;

    void Unlink();
    /// Puts the window below a sibling, or where HWND_TOP and the like say.
    void Restack(HWND insertAfter);

    /// Invalidates an area in client coordinates, and what children show of it.
    void Invalidate(const std::vector<RECT>& area, bool withBackground, bool withChildren);
    /// What of a part shows on the screen, if no other top-level window covers it; both in client
    /// coordinates.
    std::vector<RECT> GetVisible(const RECT& part) const;
    /// What is invalid and shows.
    std::vector<RECT> GetUpdate() const { return Intersect(invalid, GetVisible(GetBounds())); }
    /// In a context whose origin is the window's corner.
    void DrawFrame(HDC dc) const;
    /// Draws on the picture, within the clip, which is in client coordinates.
    HDC CreateContext(std::vector<RECT> clip);

    /// What parents have room for and siblings leave uncovered, in the parent's client area, or of
    /// a top-level window in its own; nothing when it is hidden.
    std::vector<RECT> GetExposed() const;

private:
    /// The part of the parent's client area that lies within all parents.
    RECT GetRoom() const;
    /// Adds the place of a shown window that hides some of a part of the parent.
    void AddCover(const RECT& part, std::vector<RECT>& covered) const;
    /// Topmost windows lie above the others, owned ones above their owners.
    void SortTopLevel();
    /// Whether that holds for this window, and so for all when it did before.
    bool IsInOrder() const;
    /// False without the memory.
    bool PreparePicture();

    /// Where it was last, so that who walks from sibling to sibling need not search for each.
    mutable std::size_t lastIndex_ = 0;
};

/// Lasts while a window is moved, shown, hidden or put elsewhere. In the end, whatever that
/// uncovers is invalid.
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
