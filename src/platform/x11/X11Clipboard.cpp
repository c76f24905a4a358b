#include "platform/x11/X11Clipboard.h"

#include <algorithm>
#include <cstdint>

#include <X11/Xatom.h>

namespace Platform {

CX11Clipboard::CX11Clipboard(Display* display)
    : display_(display),
      clipboard_(XInternAtom(display, "CLIPBOARD", False)),
      targets_(XInternAtom(display, "TARGETS", False)),
      utf8_(XInternAtom(display, "UTF8_STRING", False)),
      window_(XCreateSimpleWindow(display, DefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0)) {}

void CX11Clipboard::Offer() {
    isWaiting_ = false;
    XSetSelectionOwner(display_, clipboard_, window_, CurrentTime);
    XFlush(display_);
}

bool CX11Clipboard::Request() {
    if (XGetSelectionOwner(display_, clipboard_) == window_) return false;
    // If there is no owner, the server itself answers that there is no text.
    XConvertSelection(display_, clipboard_, utf8_, clipboard_, window_, CurrentTime);
    XFlush(display_);
    return isWaiting_ = true;
}

bool CX11Clipboard::ReadEvent(const XEvent& event, std::string& text) {
    if (event.xany.window != window_) return false;
    if (event.type == SelectionRequest) Answer(event.xselectionrequest, text);
    // An answer may come so late that another text has been copied here.
    if (event.type == SelectionNotify && isWaiting_) Take(event.xselection, text);
    return true;
}

void CX11Clipboard::Answer(const XSelectionRequestEvent& request, const std::string& text) {
    // A text up to this size fits into a single request.
    constexpr std::size_t kMaxTextSize = 200'000;
    // Old programs do not name a property: they expect the text in the one that is named like the
    // target.
    const Atom property = request.property ? request.property : request.target;
    const auto set = [&](Atom type, int bits, const void* data, std::size_t count) {
        XChangeProperty(display_, request.requestor, property, type, bits, PropModeReplace,
                        static_cast<const unsigned char*>(data), static_cast<int>(count));
    };
    const bool isText = request.target == utf8_ && text.size() <= kMaxTextSize;
    const Atom known[]{targets_, utf8_};
    if (request.target == targets_) set(XA_ATOM, 32, known, std::size(known));
    if (isText) set(utf8_, 8, text.data(), text.size());

    XEvent answer{};
    answer.xselection.type = SelectionNotify;
    answer.xselection.requestor = request.requestor;
    answer.xselection.selection = request.selection;
    answer.xselection.target = request.target;
    answer.xselection.property = isText || request.target == targets_ ? property : None;
    answer.xselection.time = request.time;
    XSendEvent(display_, request.requestor, False, NoEventMask, &answer);
    XFlush(display_);
}

void CX11Clipboard::Take(const XSelectionEvent& event, std::string& text) {
    isWaiting_ = false;
    text.clear();
    if (!event.property) return;
    Atom type;
    int bits;
    unsigned long count;
    unsigned long rest;
    unsigned char* data = nullptr;
    XGetWindowProperty(display_, window_, event.property, 0, INT32_MAX / 4, True, utf8_, &type,
                       &bits, &count, &rest, &data);
    if (data && type == utf8_) text.assign(reinterpret_cast<const char*>(data), count);
    if (data) XFree(data);
}

}  // namespace Platform
