#include "gui/KeyboardTarget.h"

#include "gui/NativeEvents.h"
#include "gui/interfaces/Object.h"
#include "platform/windowing/Input.h"

namespace Orvel::GUI {

namespace {

/// Returns the WM_GETDLGCODE flags with which a control asks for this key. One of them is enough.
LRESULT GetCodesThatWant(IKeyEvent::EKey key) {
    switch (key) {
        case IKeyEvent::kCharacter:
            return DLGC_WANTCHARS;
        case IKeyEvent::kReturn:
            return DLGC_DEFPUSHBUTTON;
        case IKeyEvent::kSpace:
            return DLGC_BUTTON | DLGC_DEFPUSHBUTTON | DLGC_UNDEFPUSHBUTTON | DLGC_RADIOBUTTON;
        case IKeyEvent::kTab:
            return DLGC_WANTTAB;
        case IKeyEvent::kUp:
        case IKeyEvent::kDown:
        case IKeyEvent::kLeft:
        case IKeyEvent::kRight:
            return DLGC_WANTARROWS;
        default:
            return 0;
    }
}

/// Edit boxes handle all keys except those that operate their dialog.
bool DoesEditBoxWant(IKeyEvent::EKey key, LRESULT codes) {
    if (key == IKeyEvent::kTab) return codes & DLGC_WANTTAB;
    return key != IKeyEvent::kReturn && key != IKeyEvent::kEscape;
}

}  // namespace

bool CNativeKeyboardTarget::FilterKey(const IKeyEvent& event) {
    const INativeEvent& message = event.GetNativeEvent();
    CWin32NativeEvent question(message.GetHandle(), WM_GETDLGCODE, message.GetWParam(), 0);
    window_.CallDefaultWindowProc(question);
    const LRESULT codes = question.GetResult();
    if (codes & DLGC_WANTALLKEYS) return true;
    if (codes & DLGC_HASSETSEL) return DoesEditBoxWant(event.GetKey(), codes);
    return codes & GetCodesThatWant(event.GetKey());
}

void CNativeKeyboardTarget::PassOn(const IEvent& event,
                                   const std::function<void(IKeyboardTarget&)>& /*notify*/) {
    window_.CallDefaultWindowProc(event.GetNativeEvent());
}

}  // namespace Orvel::GUI
