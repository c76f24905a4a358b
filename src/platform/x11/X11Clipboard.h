#pragma once

#include <string>

#include <X11/Xlib.h>

namespace Platform {

/// The clipboard that all programs of an X server share. Whoever has copied last hands the text out
/// on request.
class CX11Clipboard {
public:
    explicit CX11Clipboard(Display* display);

    /// The text was copied here.
    void Offer();
    /// Asks another program for its text; false when there is none.
    bool Request();
    bool IsWaiting() const { return isWaiting_; }

    /// Hands out the text or takes over another one; false for an event that is none of its own.
    bool ReadEvent(const XEvent& event, std::string& text);

private:
    void Answer(const XSelectionRequestEvent& request, const std::string& text);
    void Take(const XSelectionEvent& event, std::string& text);

    Display* const display_;
    const Atom clipboard_;
    const Atom targets_;
    const Atom utf8_;
    /// Never shown; the server needs one to talk to.
    const ::Window window_;
    bool isWaiting_ = false;
};

}  // namespace Platform
