#include "gui/WidgetEventsTarget.h"

#include "gui/interfaces/Object.h"

namespace Orvel::GUI {

void CNativeWidgetEventsHandler::OnSize(const ISizeEvent& event) { OnUnhandledEvent(event); }
void CNativeWidgetEventsHandler::OnPosition(const IPositionEvent& event) {
    OnUnhandledEvent(event);
}
void CNativeWidgetEventsHandler::OnEnable(const IEnableEvent& event) { OnUnhandledEvent(event); }

void CNativeWidgetEventsHandler::OnUnhandledEvent(const IEvent& event) {
    window_.CallDefaultWindowProc(event.GetNativeEvent());
}

}  // namespace Orvel::GUI
