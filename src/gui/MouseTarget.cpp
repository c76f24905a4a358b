#include "gui/MouseTarget.h"

#include "gui/interfaces/Object.h"

namespace Orvel::GUI {

void CNativeMouseTarget::PassOn(const IEvent& event,
                                const std::function<void(IMouseTarget&)>& /*notify*/) {
    window_.CallDefaultWindowProc(event.GetNativeEvent());
}

}  // namespace Orvel::GUI
