#pragma once

#include "core/Ownership.h"
#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

class CDefaultButtonManager;

/// A top-level window.
class IWindow : public virtual IObject, public virtual ISystemObject {
public:
    virtual void SetTopMost() = 0;

    virtual void SetTitle(const char* title) = 0;
    /// Never null.
    virtual const char* GetTitle() const = 0;

    /// The window follows the size of its content widget.
    virtual IWidget* GetContentWidget() const = 0;
    virtual void SetContentWidget(IWidget* widget, Core::EOwnership ownership) = 0;

    virtual CDefaultButtonManager* GetDefaultButtonManager() = 0;
    virtual void SetCloseOnEscape(bool close) = 0;
};

class ICreatableWindow : public virtual IWindow, public virtual IChildCreate {
public:
    /// The new window is owned by `parent` or its top-level window. Null means no owner.
    virtual bool Create(HWND parent) = 0;
};

}  // namespace Orvel::GUI
