#pragma once

#include "platform/windowing/WindowObject.h"

#include <X11/Xlib.h>

namespace Platform {

/// The connection with what every window needs of it.
struct CX11Connection {
    Display* display;
    /// Null until a window needs it.
    XIM inputMethod = nullptr;

    Atom GetAtom(const char* name) const { return XInternAtom(display, name, False); }
    bool HasWindowManager() const;
};

/// A top-level window as the X server shows it. It exists while the window is shown.
class CX11Window {
public:
    CX11Window(CX11Connection& connection, const CWindowObject& window);
    ~CX11Window();
    CX11Window(const CX11Window&) = delete;
    CX11Window& operator=(const CX11Window&) = delete;

    ::Window GetId() const { return id_; }

    /// Puts it on the screen; an owner keeps it above itself. Desktops list the window under the
    /// program's name.
    void Show(::Window owner, std::string programName);
    void TakeFocus() const;
    /// The server has given it the focus, or taken it away.
    void ReadFocus(bool hasFocus);
    /// Brings the place, the title and the opacity in line with the window.
    void Update(const CWindowObject& window);
    /// Takes over an area of the window's picture, or all of it when that has another size, and
    /// shows it.
    void Draw(const CBitmapObject& picture, std::vector<RECT> area);
    /// Shows an area of what was drawn last, at one go, so that nobody sees parts of two pictures.
    void Reveal(const std::vector<RECT>& area) const;
    void SetCursor(::Cursor cursor);

    /// Where the user or the window manager has put it; none when that is nothing new.
    std::optional<RECT> TakePlace(const XConfigureEvent& event);
    /// The same with the corner that any other event shows.
    std::optional<RECT> TakeCorner(const POINT& corner, unsigned long request);

    /// Only a window on the screen can. A window manager gives a new one the focus itself, and may
    /// take back what was not waited for.
    bool canTakeFocus = false;
    /// What its keys type with; may be null.
    XIC inputContext = nullptr;

private:
    /// The user can change the size only of a window with the style WS_THICKFRAME.
    void SetSizeHints(const CWindowObject& window) const;
    /// Leaves out the buttons that do nothing sensible: in a small window they hide the title.
    void SetFrame(const CWindowObject& window) const;
    std::optional<RECT> TakePlace(const RECT& place, unsigned long request);
    void Upload(const CBitmapObject& picture, const RECT& part) const;
    void SetProperty(const char* name, Atom type, int bits, const void* data, int count) const;

    const CX11Connection& connection_;
    RECT place_;
    const ::Window id_;
    const GC copying_;
    /// What the server keeps of the window's picture.
    Pixmap pixels_ = 0;
    RECT pixelsBounds_{};
    /// The last request to move it. What was reported before is out of date.
    unsigned long placeRequest_ = 0;
    std::string title_;
    BYTE alpha_ = 255;
    ::Cursor cursor_ = 0;
};

}  // namespace Platform
