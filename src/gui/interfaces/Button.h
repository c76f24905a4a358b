#pragma once

#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

class IButton : public virtual IWidget {
public:
    /// True: the button is drawn as the default button, which Return presses.
    virtual void SetDefault(bool isDefault) = 0;
    /// Has the same effect as a click by the user.
    virtual void Click() = 0;
};

class IButtonEventsHandler {
public:
    virtual ~IButtonEventsHandler() = default;

    virtual void OnClick() = 0;
};

}  // namespace Orvel::GUI
