#pragma once

#include <string>

#include <X11/Xlib.h>

namespace Platform {

/// The clipboard that all programs of an X server share. The program that copied last owns it, and
/// sends the text to others on request.
class CX11Clipboard {
public:
    explicit CX11Clipboard(Display* display);

    /// Makes this program the owner. Call this after a text was copied here.
    void Offer();
    /// Asks the owner for its text. Returns false if this program is the owner.
    bool Request();
    bool IsWaiting() const { return isWaiting_; }

    /// Handles a clipboard event: sends `text` to another program, or replaces it by that of
    /// another program. Returns false for any other event.
    bool ReadEvent(const XEvent& event, std::string& text);

private:
    void Answer(const XSelectionRequestEvent& request, const std::string& text);
    void Take(const XSelectionEvent& event, std::string& text);

    Display* const display_;
    const Atom clipboard_;
    const Atom targets_;
    const Atom utf8_;
    /// Never shown: the server sends the clipboard's events to it.
    const ::Window window_;
    bool isWaiting_ = false;
};

}  // namespace Platform
