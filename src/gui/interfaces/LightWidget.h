#pragma once

#include "core/Value.h"
#include "gui/interfaces/Targets.h"
#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

/// Where a host keeps which of its light widgets has the focus and which the mouse.
class IInputManager {
public:
    virtual ~IInputManager() = default;

    /// Both return the one before; null for none.
    virtual ILightWidget* SetFocusedWidget(ILightWidget* widget) = 0;
    virtual ILightWidget* GetFocusedWidget() const = 0;
    virtual ILightWidget* SetCapturedWidget(ILightWidget* widget) = 0;
    virtual ILightWidget* GetCapturedWidget() const = 0;
    virtual bool IsCapturedWidget(const ILightWidget* widget) const = 0;

    // The widget leaves the tree, with all below it.
    /// Takes the mouse and the focus from them.
    virtual void ReleaseWidget(ILightWidget& widget) = 0;
    /// The same without a word to them: they may be dying.
    virtual void ForgetWidget(const ILightWidget& widget) = 0;
};

/// A widget without a window, in a tree whose root a native widget hosts. The parent
/// destroys the children that it owns.
class ILightWidget : public virtual IWidgetBase {
public:
    /// Expires with the widget.
    virtual std::weak_ptr<void> Watch() const = 0;
    /// Fires when the widget is destroyed. It has left its tree by then.
    virtual Core::IEventProvider& GetDeleteEventProvider() = 0;

    virtual IWidget* GetHostWidget() const = 0;
    virtual IInputManager* GetHostContext() const = 0;

    virtual void SetParent(ILightWidget* parent, Core::EOwnership ownership) = 0;
    /// Makes the widget a root.
    virtual void SetHost(IWidget* host, IInputManager* context) = 0;
    virtual ILightWidget* GetParent() const = 0;

    /// On top of the other children.
    virtual void AddChild(ILightWidget* child, Core::EOwnership ownership) = 0;
    /// Gives the child back with the ownership it had; 0 when it was none.
    virtual int RemoveChild(ILightWidget* child) = 0;
    virtual void RemoveAllChildren() = 0;
    /// On top of the others, without leaving the tree.
    virtual void BringChildToFront(ILightWidget& child) = 0;
    /// From the bottom child up.
    virtual std::unique_ptr<Containers::I2WaysIterator<ILightWidget>> CreateChildrenIterator() = 0;

    virtual const Graphics::I2DGraphics* GetGraphics() const = 0;
    virtual Graphics::I2DGraphics* GetGraphics() = 0;
    /// The widget with all its children.
    virtual Graphics::I2DGraphics* GetRecursiveGraphics() = 0;

    // Where the host hands in the widget's events.
    virtual IKeyboardTarget* GetKeyboardTarget() = 0;
    virtual IMouseTarget* GetMouseTarget() = 0;

    virtual Core::TIConstValue<EWidgetState>& GetState() = 0;

    /// Keeps a picture of the widget and its children, which is drawn again after a change only.
    virtual void SetBuffered(bool buffered) = 0;
    virtual bool IsBuffered() const = 0;
};

}  // namespace Orvel::GUI
