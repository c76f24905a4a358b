#include "gui/MouseTarget.h"

#include "gui/interfaces/Object.h"

namespace Orvel::GUI {

void CNativeMouseTarget::CallDefault(const IEvent& event) {
    window_.CallDefaultWindowProc(event.GetNativeEvent());
}

}  // namespace Orvel::GUI
