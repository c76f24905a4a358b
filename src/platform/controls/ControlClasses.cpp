#include "platform/controls/Control.h"

namespace Platform {

void AddControlClasses(CWindowSystem& system) {
    const auto add = [&system](const char* name, UINT style, WNDPROC procedure) {
        // Only this code has this module handle, so no other code can unregister the class.
        system.classes[name] = std::make_shared<const CWindowClass>(
            CWindowClass{name, style, procedure, &system, nullptr});
    };
    add("Button", 0, HandleButton);
    add("Edit", CS_DBLCLKS, HandleEdit);
    add("ComboBox", 0, HandleComboBox);
    add("SysTabControl32", 0, HandleTabs);
    add("tooltips_class32", 0, HandleTip);
    add(kScrollBarClass, 0, HandleScrollBar);
}

}  // namespace Platform
