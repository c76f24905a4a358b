#include "platform/x11/X11Input.h"

#include "platform/WideText.h"
#include "platform/windowing/Cursors.h"
#include "platform/windowing/Input.h"

#include <algorithm>
#include <iterator>
#include <ranges>
#include <string_view>
#include <vector>

#include <X11/XKBlib.h>
#include <X11/Xutil.h>
#include <X11/cursorfont.h>
#include <X11/keysym.h>

namespace Platform {

namespace {

struct CKeyName {
    KeySym symbol;
    int virtualKey;
};

constexpr CKeyName kKeys[]{{XK_BackSpace, VK_BACK},
                           {XK_Tab, VK_TAB},
                           {XK_ISO_Left_Tab, VK_TAB},
                           {XK_Return, VK_RETURN},
                           {XK_KP_Enter, VK_RETURN},
                           {XK_Escape, VK_ESCAPE},
                           {XK_Delete, VK_DELETE},
                           {XK_KP_Delete, VK_DELETE},
                           {XK_Insert, VK_INSERT},
                           {XK_KP_Insert, VK_INSERT},
                           {XK_Home, VK_HOME},
                           {XK_KP_Home, VK_HOME},
                           {XK_End, VK_END},
                           {XK_KP_End, VK_END},
                           {XK_Prior, VK_PRIOR},
                           {XK_KP_Prior, VK_PRIOR},
                           {XK_Next, VK_NEXT},
                           {XK_KP_Next, VK_NEXT},
                           {XK_Left, VK_LEFT},
                           {XK_KP_Left, VK_LEFT},
                           {XK_Up, VK_UP},
                           {XK_KP_Up, VK_UP},
                           {XK_Right, VK_RIGHT},
                           {XK_KP_Right, VK_RIGHT},
                           {XK_Down, VK_DOWN},
                           {XK_KP_Down, VK_DOWN},
                           {XK_Shift_L, VK_SHIFT},
                           {XK_Shift_R, VK_SHIFT},
                           {XK_Control_L, VK_CONTROL},
                           {XK_Control_R, VK_CONTROL},
                           {XK_Alt_L, VK_MENU},
                           {XK_Alt_R, VK_MENU},
                           // The names of the Alt keys while Shift is down.
                           {XK_Meta_L, VK_MENU},
                           {XK_Meta_R, VK_MENU}};

int FindVirtualKey(KeySym symbol) {
    if (symbol >= XK_a && symbol <= XK_z) return static_cast<int>(symbol - XK_a + 'A');
    const bool isItself = symbol == XK_space || (symbol >= XK_0 && symbol <= XK_9) ||
                          (symbol >= XK_A && symbol <= XK_Z);
    if (isItself) return static_cast<int>(symbol);
    if (symbol >= XK_KP_0 && symbol <= XK_KP_9) return static_cast<int>(symbol - XK_KP_0 + '0');
    if (symbol >= XK_F1 && symbol <= XK_F24) return static_cast<int>(symbol - XK_F1 + VK_F1);
    const auto found = std::ranges::find(kKeys, symbol, &CKeyName::symbol);
    return found == std::end(kKeys) ? 0 : found->virtualKey;
}

/// If the current layout has no Latin letters, returns the key's symbol in the first layout that
/// has them. If there is no such layout, returns the key's letter on a US keyboard. In all other
/// cases, returns NoSymbol.
KeySym FindLatinSymbol(const XKeyEvent& event) {
    const auto getSymbol = [&event](unsigned keyCode, int layout) {
        return XkbKeycodeToKeysym(event.display, static_cast<KeyCode>(keyCode), layout, 0);
    };
    const auto isLatin = [&getSymbol](int layout) {
        return std::ranges::any_of(std::views::iota(8U, 256U), [&](unsigned keyCode) {
            return getSymbol(keyCode, layout) == XK_a;
        });
    };
    if (isLatin(XkbGroupForCoreState(event.state))) return NoSymbol;
    for (int layout = 0; layout < XkbNumKbdGroups; ++layout) {
        if (isLatin(layout)) return getSymbol(event.keycode, layout);
    }
    // The dashes are the keys between the rows of letters.
    constexpr unsigned kFirst = 24;
    constexpr std::string_view kLetters = "qwertyuiop----asdfghjkl-----zxcvbnm";
    const bool isLetter = event.keycode >= kFirst && event.keycode - kFirst < kLetters.size();
    return isLetter ? kLetters[event.keycode - kFirst] : NoSymbol;
}

/// Returns the text of a key that is pressed with Ctrl, Alt or Super: a control character for Ctrl
/// with a letter, the usual character for keys such as Return, and nothing for other keys.
std::string GetShortcutText(int virtualKey, unsigned state) {
    const bool isLetter = 'A' <= virtualKey && virtualKey <= 'Z';
    if (isLetter && state == ControlMask) return {static_cast<char>(virtualKey - 'A' + 1)};
    const bool typesItself = virtualKey == VK_BACK || virtualKey == VK_TAB ||
                             virtualKey == VK_RETURN || virtualKey == VK_ESCAPE;
    return typesItself ? std::string{static_cast<char>(virtualKey)} : "";
}

unsigned FindShape(int systemId) {
    switch (systemId) {
        case IDC_HAND:
            return XC_hand2;
        case IDC_CROSS:
            return XC_crosshair;
        case IDC_WAIT:
        case IDC_APPSTARTING:
            return XC_watch;
        case IDC_UPARROW:
            return XC_sb_up_arrow;
        case IDC_SIZEALL:
            return XC_fleur;
        case IDC_SIZEWE:
            return XC_sb_h_double_arrow;
        case IDC_SIZENS:
            return XC_sb_v_double_arrow;
        case IDC_SIZENWSE:
            return XC_bottom_right_corner;
        case IDC_SIZENESW:
            return XC_bottom_left_corner;
        case IDC_NO:
            return XC_X_cursor;
        case IDC_IBEAM:
            return XC_xterm;
        default:
            return XC_left_ptr;
    }
}

/// Creates a bitmap on the server, with a bit set for each pixel for which `choose` returns true.
template <class TChoose>
Pixmap CreateMask(Display* display, const CBitmapObject& picture, TChoose choose) {
    const int rowBytes = (picture.GetWidth() + 7) / 8;
    std::vector<char> bits(std::size_t(rowBytes) * picture.GetHeight());
    for (int y = 0; y < picture.GetHeight(); ++y) {
        const auto* const row = reinterpret_cast<const DWORD*>(picture.GetRow(y));
        for (int x = 0; x < picture.GetWidth(); ++x) {
            if (choose(row[x])) bits[y * rowBytes + x / 8] |= static_cast<char>(1 << x % 8);
        }
    }
    return XCreateBitmapFromData(display, DefaultRootWindow(display), bits.data(),
                                 picture.GetWidth(), picture.GetHeight());
}

/// XCreatePixmapCursor allows two colours, here black and white.
Cursor CreatePictureCursor(Display* display, const CBitmapObject& picture, const POINT& hotSpot) {
    const Pixmap light = CreateMask(display, picture, [](DWORD word) {
        return (word >> 16 & 255) + 2 * (word >> 8 & 255) + (word & 255) >= 512;
    });
    const Pixmap opaque =
        CreateMask(display, picture, [](DWORD word) { return word >> 24 >= 128; });
    XColor white{.pixel = 0, .red = 0xFFFF, .green = 0xFFFF, .blue = 0xFFFF, .flags = 0, .pad = 0};
    XColor black{};
    const Cursor cursor = XCreatePixmapCursor(display, light, opaque, &white, &black,
                                              std::min(hotSpot.x, picture.GetWidth() - 1),
                                              std::min(hotSpot.y, picture.GetHeight() - 1));
    XFreePixmap(display, light);
    XFreePixmap(display, opaque);
    return cursor;
}

/// Opens the user's input method, or else the one that is built into Xlib.
XIM OpenInputMethod(Display* display) {
    const auto open = [display] { return XOpenIM(display, nullptr, nullptr, nullptr); };
    // These modifiers select the input method for the whole process, and the host may have set them
    // already.
    const char* const chosen = XSetLocaleModifiers(nullptr);
    const std::string before = chosen ? chosen : "";
    if (!chosen) XSetLocaleModifiers("");
    if (const XIM method = open()) return method;
    XSetLocaleModifiers("@im=none");
    const XIM method = open();
    XSetLocaleModifiers(before.c_str());
    return method;
}

/// Returns a callback that sets `pointer` to null when Xlib frees the object.
template <class TPointer>
XIMCallback MakeEnd(TPointer& pointer) {
    return {reinterpret_cast<XPointer>(&pointer),
            [](XIM, XPointer place, XPointer) { *reinterpret_cast<TPointer*>(place) = nullptr; }};
}

/// Returns the text of a key event, which may be a whole sentence from an input method.
std::string LookUpText(XKeyEvent& event, XIC inputContext, KeySym& symbol) {
    std::string text(64, 0);
    Status status = XLookupNone;
    const auto lookUp = [&] {
        const int length = Xutf8LookupString(inputContext, &event, text.data(),
                                             static_cast<int>(text.size()), &symbol, &status);
        text.resize(length);
    };
    lookUp();
    if (status == XBufferOverflow) lookUp();
    return status == XLookupBoth || status == XLookupChars ? text : "";
}

}  // namespace

void CreateInputContext(Display* display, XIM& method, ::Window window, XIC& context) {
    if (!method) {
        method = OpenInputMethod(display);
        XIMCallback end = MakeEnd(method);
        if (method) XSetIMValues(method, XNDestroyCallback, &end, nullptr);
    }
    if (!method) return;
    context = XCreateIC(method, XNInputStyle, XIMPreeditNothing | XIMStatusNothing, XNClientWindow,
                        window, XNFocusWindow, window, nullptr);
    XIMCallback end = MakeEnd(context);
    if (context) XSetICValues(context, XNDestroyCallback, &end, nullptr);
}

CX11Key ReadKey(XKeyEvent& event, XIC inputContext) {
    KeySym symbol = NoSymbol;
    std::string typed;
    if (inputContext && event.type == KeyPress) {
        typed = LookUpText(event, inputContext, symbol);
    } else {
        char text[64];
        const int length = XLookupString(&event, text, sizeof text, &symbol, nullptr);
        typed.assign(text, length);
        // A single byte is a Latin-1 character; several bytes are UTF-8.
        if (length == 1) typed = WideCharToMultiByte(std::u16string(1, static_cast<BYTE>(*text)));
    }
    int key = FindVirtualKey(symbol);
    if (!key) key = FindVirtualKey(FindLatinSymbol(event));
    // AltGr is not included, since it types characters.
    const unsigned shortcut = event.state & (ControlMask | Mod1Mask | Mod4Mask);
    if (shortcut) typed = GetShortcutText(key, shortcut);
    // X gives this key a control character, but our windows expect a key without text.
    if (key == VK_DELETE) return {key, ""};
    return {key || typed.empty() ? key : VK_PACKET, typed};
}

WPARAM ReadButton(const XButtonEvent& event) {
    switch (event.button) {
        case 1:
            return MK_LBUTTON;
        case 2:
            return MK_MBUTTON;
        case 3:
            return MK_RBUTTON;
        case 8:
            return MK_XBUTTON1;
        case 9:
            return MK_XBUTTON2;
        default:
            return 0;
    }
}

int ReadWheel(const XButtonEvent& event) {
    return event.button == 4 ? WHEEL_DELTA : event.button == 5 ? -WHEEL_DELTA : 0;
}

Cursor CreateX11Cursor(Display* display, const CCursor* cursor) {
    if (!cursor) {
        const auto nothing = CBitmapObject::Create({1, 1, 32, {}});
        return nothing ? CreatePictureCursor(display, *nothing, {}) : 0;
    }
    if (cursor->picture) return CreatePictureCursor(display, *cursor->picture, cursor->hotSpot);
    return XCreateFontCursor(display, FindShape(cursor->systemId));
}

}  // namespace Platform
