#pragma once

#include "platform/windowing/WindowObject.h"

#include <X11/Xlib.h>

namespace Platform {

/// The connection to the X server, and the input method that all windows share.
struct CX11Connection {
    Display* display;
    /// Null until a window needs the input method.
    XIM inputMethod = nullptr;

    Atom GetAtom(const char* name) const { return XInternAtom(display, name, False); }
    bool HasWindowManager() const;
};

/// The X server's window for a top-level window. It exists while the top-level window is shown.
class CX11Window {
public:
    CX11Window(CX11Connection& connection, const CWindowObject& window);
    ~CX11Window();
    CX11Window(const CX11Window&) = delete;
    CX11Window& operator=(const CX11Window&) = delete;

    ::Window GetId() const { return id_; }

    /// Shows the window, above `owner` if there is one. `isModal` is true if the owner waits for
    /// the window. Desktops list it under the program's name.
    void Show(::Window owner, bool isModal);
    void TakeFocus() const;
    /// Call this when the server has given the focus to the window, or has taken it away.
    void ReadFocus(bool hasFocus);
    /// Updates the position, the size, the title and the opacity.
    void Update(const CWindowObject& window);
    /// Copies an area of the window's picture to the server, or the whole picture if its size has
    /// changed, and shows it.
    void Draw(const CBitmapObject& picture, std::vector<RECT> area);
    /// Shows an area of the picture on the server, all at once, so that the user never sees parts
    /// of two pictures.
    void Reveal(const std::vector<RECT>& area) const;
    void SetCursor(::Cursor cursor);

    /// Returns the position and size that the user or the window manager has given the window;
    /// nothing if they are known already, or out of date.
    std::optional<RECT> TakePlace(const XConfigureEvent& event);
    /// The same for other events, which contain only the position. `request` is the serial number
    /// of the event.
    std::optional<RECT> TakeCorner(const POINT& corner, unsigned long request);

    /// Whether the program may give the focus to the window. Without a window manager, it may as
    /// soon as the window is on the screen. A window manager gives a new window the focus itself,
    /// and may undo a change that was made before.
    bool canTakeFocus = false;
    /// Turns the keys of the window into text; may be null.
    XIC inputContext = nullptr;

private:
    /// Lets the user change the size only if the window has the style WS_THICKFRAME.
    void SetSizeHints(const CWindowObject& window) const;
    /// Asks the window manager for a frame without buttons that are of no use: in a small window,
    /// they would hide the title.
    void SetFrame(const CWindowObject& window) const;
    std::optional<RECT> TakePlace(const RECT& place, unsigned long request);
    void Upload(const CBitmapObject& picture, const RECT& part) const;
    void SetProperty(const char* name, Atom type, int bits, const void* data, int count) const;

    const CX11Connection& connection_;
    RECT place_;
    const ::Window id_;
    const GC copying_;
    /// The copy of the window's picture on the server.
    Pixmap pixels_ = 0;
    RECT pixelsBounds_{};
    /// The last request to move or resize the window. Places in earlier events are out of date.
    unsigned long placeRequest_ = 0;
    std::string title_;
    BYTE alpha_ = 255;
    ::Cursor cursor_ = 0;
};

}  // namespace Platform
