/*
 * Keeps one top-level X11 window in step with a CWindowObject. The constructor creates the window
 * and its hints but leaves it unmapped until Show. Update compares the object with the place,
 * title and alpha sent last and sends only the differences. Pictures go through a pixmap on the
 * server: Draw uploads the changed parts into it, and Reveal copies them to the window, which
 * needs no new picture. In the other direction, both public paths for a reported position end in
 * one TakePlace overload, which drops reports older than the last place that Update requested.
 */
#include "platform/x11/X11Window.h"

#include "platform/x11/X11Input.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include <X11/Xatom.h>
#include <X11/Xutil.h>

namespace Platform {

namespace {

constexpr long kEvents = ExposureMask | StructureNotifyMask | FocusChangeMask | KeyPressMask |
                         KeyReleaseMask | ButtonPressMask | ButtonReleaseMask | PointerMotionMask |
                         EnterWindowMask | LeaveWindowMask;

bool IsSame(const RECT& a, const RECT& b) {
    return a.left == b.left && a.top == b.top && a.right == b.right && a.bottom == b.bottom;
}

/// The server does not accept empty windows.
RECT ToServer(const RECT& place) {
    // Only the right and bottom edges move, so the corner stays: {10, 10, 10, 10} becomes {10, 10,
    // 11, 11}.
    return {place.left, place.top, std::max(place.right, place.left + 1),
            std::max(place.bottom, place.top + 1)};
}

::Window CreateWindow(Display* display, const RECT& place, bool isManaged) {
    XSetWindowAttributes attributes{};
    // The window manager leaves a window with override_redirect alone: it gets no frame, and its
    // position is used as given.
    attributes.override_redirect = !isManaged;
    attributes.event_mask = kEvents;
    // Keeps the old contents at the top left during a resize. By default the server would discard
    // them.
    attributes.bit_gravity = NorthWestGravity;
    return XCreateWindow(display, DefaultRootWindow(display), place.left, place.top,
                         place.right - place.left, place.bottom - place.top, 0, CopyFromParent,
                         InputOutput, nullptr, CWEventMask | CWBitGravity | CWOverrideRedirect,
                         &attributes);
}

GC CreateCopyingContext(Display* display, ::Window window) {
    XGCValues values{};
    // Otherwise each XCopyArea in Reveal would send back a GraphicsExpose or NoExpose event.
    values.graphics_exposures = False;
    return XCreateGC(display, window, GCGraphicsExposures, &values);
}

}  // namespace

// By convention a window manager owns the selection named after its screen, such as WM_S0. Without
// an owner the result is None, which converts to false.
bool CX11Connection::HasWindowManager() const {
    const std::string name = "WM_S" + std::to_string(DefaultScreen(display));
    return XGetSelectionOwner(display, GetAtom(name.c_str()));
}

// Members are initialized in the order of their declaration, so place_ must be declared before
// id_, and id_ before copying_.
CX11Window::CX11Window(CX11Connection& connection, const CWindowObject& window)
    : connection_(connection),
      place_(ToServer(window.place)),
      id_(CreateWindow(connection.display, place_, window.TakesActivation())),
      copying_(CreateCopyingContext(connection.display, id_)) {
    Display* const display = connection.display;
    SetSizeHints(window);
    SetFrame(window);
    Atom close = connection.GetAtom("WM_DELETE_WINDOW");
    // With this protocol, the close button sends a message to the program. Without it, window
    // managers usually cut the connection.
    XSetWMProtocols(display, id_, &close, 1);
    // A dialog is never a utility window, since some window managers do not give the focus to
    // these.
    const bool isDialog = window.owner && window.TakesActivation();
    const bool isTool = window.extendedStyle & WS_EX_TOOLWINDOW;
    const Atom kind = connection.GetAtom(isDialog ? "_NET_WM_WINDOW_TYPE_DIALOG"
                                         : isTool ? "_NET_WM_WINDOW_TYPE_UTILITY"
                                                  : "_NET_WM_WINDOW_TYPE_NORMAL");
    SetProperty("_NET_WM_WINDOW_TYPE", XA_ATOM, 32, &kind, 1);
    if (window.TakesActivation()) {
        // The destroy callback holds the address of inputContext, so this object must not be moved
        // while the context exists.
        CreateInputContext(display, connection.inputMethod, id_, inputContext);
    }
}

CX11Window::~CX11Window() {
    // The pointer is already null if the input method ended first, so the context is not destroyed
    // twice. The connection must outlive this window.
    if (inputContext) XDestroyIC(inputContext);
    if (pixels_) XFreePixmap(connection_.display, pixels_);
    XFreeGC(connection_.display, copying_);
    XDestroyWindow(connection_.display, id_);
}

void CX11Window::SetSizeHints(const CWindowObject& window) const {
    XSizeHints hints{};
    // The position is that of the client area, without the frame of the window manager.
    hints.flags = PWinGravity;
    // Without PPosition, the window manager chooses the position.
    if (window.hasPosition) hints.flags |= PPosition;
    hints.win_gravity = StaticGravity;
    if (!(window.style & WS_THICKFRAME)) {
        hints.flags |= PMinSize | PMaxSize;
        // Equal limits leave the user no other size to choose.
        hints.min_width = hints.max_width = place_.right - place_.left;
        hints.min_height = hints.max_height = place_.bottom - place_.top;
    }
    XSetWMNormalHints(connection_.display, id_, &hints);
}

void CX11Window::SetFrame(const CWindowObject& window) const {
    // The actions that the window manager offers, and the parts of the frame, as bits.
    enum EFunction { kResize = 2, kMove = 4, kMinimize = 8, kMaximize = 16, kClose = 32 };
    enum EDecoration {
        kBorder = 2,
        kSizeHandles = 4,
        kTitle = 8,
        kMenu = 16,
        kMinimizeButton = 32,
        kMaximizeButton = 64
    };
    // A resizable window without an owner ends with functions 4 + 32 + 2 + 16 + 8 = 62 and
    // decorations 2 + 8 + 4 + 64 + 16 + 32 = 126.
    unsigned long functions = kMove | kClose;
    unsigned long decorations = kBorder | kTitle;
    if (window.style & WS_THICKFRAME) {
        functions |= kResize | kMaximize;
        decorations |= kSizeHandles | kMaximizeButton;
    }
    if (!window.owner) {
        functions |= kMinimize;
        decorations |= kMenu | kMinimizeButton;
    }
    // A narrow window, such as the box for typing a value, has no frame: the title would be cut
    // off, and would hide what the user clicked on.
    constexpr int kNarrow = 100;
    if (window.owner && place_.right - place_.left < kNarrow) decorations = 0;
    constexpr unsigned long kBothAreSet = 3;
    // Xlib expects data of format 32 as an array of long, even where long has 64 bits. An array of
    // 32-bit integers would be misread there.
    const unsigned long hints[]{kBothAreSet, functions, decorations, 0, 0};
    const char* const name = "_MOTIF_WM_HINTS";
    SetProperty(name, connection_.GetAtom(name), 32, hints, std::size(hints));
}

// `count` is the number of elements of size `bits`, not of bytes.
void CX11Window::SetProperty(const char* name, Atom type, int bits, const void* data,
                             int count) const {
    XChangeProperty(connection_.display, id_, connection_.GetAtom(name), type, bits,
                    PropModeReplace, static_cast<const unsigned char*>(data), count);
}

// Mapping comes last because the window manager reads these properties when the window is mapped.
// A later change of _NET_WM_STATE would have to be requested by a message instead.
void CX11Window::Show(::Window owner, bool isModal) {
    char programName[] = "Spectrel";
    XClassHint hint{programName, programName};
    XSetClassHint(connection_.display, id_, &hint);
    if (owner) XSetTransientForHint(connection_.display, id_, owner);
    // With this state, Alt+Tab skips the disabled owner, which would only activate the dialog
    // again. In xfwm4, Alt+Tab skips the owner only if the dialog does not have this state. No
    // other window manager creates this atom.
    const bool isXfwm4 = XInternAtom(connection_.display, "XFWM4_TIMESTAMP_PROP", True);
    const Atom modal = connection_.GetAtom("_NET_WM_STATE_MODAL");
    if (isModal && !isXfwm4) SetProperty("_NET_WM_STATE", XA_ATOM, 32, &modal, 1);
    XMapRaised(connection_.display, id_);
}

// The window must be viewable, or the server answers XSetInputFocus with a BadMatch error.
void CX11Window::TakeFocus() const {
    XRaiseWindow(connection_.display, id_);
    XSetInputFocus(connection_.display, id_, RevertToParent, CurrentTime);
}

void CX11Window::ReadFocus(bool hasFocus) {
    // Losing the focus does not clear the flag: one gain is enough.
    canTakeFocus |= hasFocus;
    if (!inputContext) return;
    if (hasFocus) {
        XSetICFocus(inputContext);
    } else {
        XUnsetICFocus(inputContext);
    }
}

void CX11Window::Update(const CWindowObject& window) {
    Display* const display = connection_.display;
    const RECT place = ToServer(window.place);
    if (!IsSame(place, place_)) {
        place_ = place;
        // The hints go first, since a window of fixed size would otherwise still be limited to its
        // old size.
        SetSizeHints(window);
        // Holds the serial number of the move or resize that follows, so no other request may come
        // between. TakePlace compares events with it.
        placeRequest_ = NextRequest(display);
        const int width = place.right - place.left;
        const int height = place.bottom - place.top;
        if (window.hasPosition) {
            XMoveResizeWindow(display, id_, place.left, place.top, width, height);
        } else {
            XResizeWindow(display, id_, width, height);
        }
    }
    if (window.text != title_) {
        title_ = window.text;
        SetProperty("_NET_WM_NAME", connection_.GetAtom("UTF8_STRING"), 8, title_.data(),
                    static_cast<int>(title_.size()));
        XStoreName(display, id_, title_.c_str());
    }
    if (window.GetAlpha() != alpha_) {
        alpha_ = window.GetAlpha();
        // Repeats the alpha byte four times to fill the 32-bit range: 0x80 becomes 0x80808080, and
        // 0xFF becomes 0xFFFFFFFF, fully opaque.
        const unsigned long opacity = alpha_ * 0x01010101UL;
        SetProperty("_NET_WM_WINDOW_OPACITY", XA_CARDINAL, 32, &opacity, 1);
    }
}

void CX11Window::Draw(const CBitmapObject& picture, std::vector<RECT> area) {
    Display* const display = connection_.display;
    const RECT bounds = picture.GetBounds();
    if (!IsSame(bounds, pixelsBounds_)) {
        pixelsBounds_ = bounds;
        if (pixels_) XFreePixmap(display, pixels_);
        pixels_ = XCreatePixmap(display, id_, bounds.right, bounds.bottom,
                                DefaultDepth(display, DefaultScreen(display)));
        // A new pixmap has undefined contents, so the whole picture is uploaded, whatever the
        // caller asked for.
        area = {bounds};
    }
    // Upload reads the rows without checking bounds, so no part may reach outside the picture.
    area = Intersect(area, {bounds});
    for (const RECT& part : area) Upload(picture, part);
    Reveal(area);
}

void CX11Window::Upload(const CBitmapObject& picture, const RECT& part) const {
    Display* const display = connection_.display;
    const int screen = DefaultScreen(display);
    const int width = part.right - part.left;
    const int height = part.bottom - part.top;
    // The bitmap stores its bottom row first, but an XImage begins with the top row.
    std::vector<DWORD> words;
    words.reserve(std::size_t(width) * height);
    for (int y = part.top; y < part.bottom; ++y) {
        const auto* const row = reinterpret_cast<const DWORD*>(picture.GetRow(y));
        words.insert(words.end(), row + part.left, row + part.right);
    }
    // The rows are packed without gaps, so Xlib can work out the row length itself, which the
    // final 0 requests.
    XImage* const image =
        XCreateImage(display, DefaultVisual(display, screen), DefaultDepth(display, screen),
                     ZPixmap, 0, reinterpret_cast<char*>(words.data()), width, height, 32, 0);
    if (!image) return;
    image->byte_order = LSBFirst;
    XPutImage(display, pixels_, DefaultGC(display, screen), image, 0, 0, part.left, part.top, width,
              height);
    // XDestroyImage would free the pixels, but they belong to the vector.
    image->data = nullptr;
    XDestroyImage(image);
}

void CX11Window::Reveal(const std::vector<RECT>& area) const {
    if (!pixels_ || area.empty()) return;
    std::vector<XRectangle> clip;
    for (const auto& [left, top, right, bottom] : area) {
        clip.push_back({static_cast<short>(left), static_cast<short>(top),
                        static_cast<unsigned short>(right - left),
                        static_cast<unsigned short>(bottom - top)});
    }
    // One copy of the bounding box suffices, as the clip protects everything between the parts.
    // For {0, 0, 10, 10} and {50, 50, 60, 60}, the copy spans 60 by 60 pixels but changes only
    // 200.
    XSetClipRectangles(connection_.display, copying_, 0, 0, clip.data(),
                       static_cast<int>(clip.size()), Unsorted);
    const auto [left, top, right, bottom] = GetBox(area);
    XCopyArea(connection_.display, pixels_, id_, copying_, left, top, right - left, bottom - top,
              left, top);
}

void CX11Window::SetCursor(::Cursor cursor) {
    // Repeating the current cursor sends nothing. The previous cursor is not freed here.
    if (std::exchange(cursor_, cursor) != cursor) XDefineCursor(connection_.display, id_, cursor);
}

std::optional<RECT> CX11Window::TakePlace(const XConfigureEvent& event) {
    int x = 0;
    int y = 0;
    ::Window child;
    // The event's own position is relative to the parent, which may be the window manager's frame.
    // The client origin is therefore translated to root coordinates.
    XTranslateCoordinates(event.display, id_, DefaultRootWindow(event.display), 0, 0, &x, &y,
                          &child);
    return TakePlace({x, y, x + event.width, y + event.height}, event.serial);
}

std::optional<RECT> CX11Window::TakeCorner(const POINT& corner, unsigned long request) {
    // Keeps the size: with place_ {10, 10, 110, 60}, the corner (30, 40) gives {30, 40, 130, 90}.
    return TakePlace(Offset(place_, corner.x - place_.left, corner.y - place_.top), request);
}

std::optional<RECT> CX11Window::TakePlace(const RECT& place, unsigned long request) {
    // An event carries the serial of the last request the server had handled. If placeRequest_ is
    // 120, an event with 119 still describes the old place and would undo the move, while 120 is
    // accepted.
    if (request < placeRequest_ || IsSame(place, place_)) return std::nullopt;
    return place_ = place;
}

}  // namespace Platform
