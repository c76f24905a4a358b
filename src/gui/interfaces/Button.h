#pragma once

#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

class IButton : public virtual IWidget {
public:
    /// Whether it looks like the button that Return presses.
    virtual void SetDefault(bool isDefault) = 0;
    /// As if the user pressed it.
    virtual void Click() = 0;
};

class IButtonEventsHandler {
public:
    virtual ~IButtonEventsHandler() = default;

    virtual void OnClick() = 0;
};

}  // namespace Orvel::GUI
