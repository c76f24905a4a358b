#pragma once

#include "core/Value.h"
#include "gui/interfaces/Targets.h"
#include "gui/interfaces/Widget.h"

namespace Orvel::GUI {

/// Stores which light widget in a native widget has the focus, and which has captured the mouse.
class IInputManager {
public:
    virtual ~IInputManager() = default;

    /// The two setters return the previous widget. Null means no widget.
    virtual ILightWidget* SetFocusedWidget(ILightWidget* widget) = 0;
    virtual ILightWidget* GetFocusedWidget() const = 0;
    virtual ILightWidget* SetCapturedWidget(ILightWidget* widget) = 0;
    virtual ILightWidget* GetCapturedWidget() const = 0;
    virtual bool IsCapturedWidget(const ILightWidget* widget) const = 0;

    // Call one of these when a widget is removed from the tree. They also apply to its descendants.
    /// Takes the mouse capture and the focus away, and notifies the widgets.
    virtual void ReleaseWidget(ILightWidget& widget) = 0;
    /// The same without notifying the widgets, since they may be in their destructors.
    virtual void ForgetWidget(const ILightWidget& widget) = 0;
};

/// A widget without a window. It belongs to a tree, which a native widget hosts. The parent
/// destroys the children that it owns.
class ILightWidget : public virtual IWidgetBase {
public:
    /// Returns a pointer that expires when the widget is destroyed.
    virtual std::weak_ptr<void> Watch() const = 0;
    /// Fires when the widget is destroyed. It has left its tree by then.
    virtual Core::IEventProvider& GetDeleteEventProvider() = 0;

    virtual IWidget* GetHostWidget() const = 0;
    virtual IInputManager* GetHostContext() const = 0;

    virtual void SetParent(ILightWidget* parent, Core::EOwnership ownership) = 0;
    /// Makes the widget the root of a tree that `host` shows.
    virtual void SetHost(IWidget* host, IInputManager* context) = 0;
    virtual ILightWidget* GetParent() const = 0;

    /// Adds the child on top of the others.
    virtual void AddChild(ILightWidget* child, Core::EOwnership ownership) = 0;
    /// Returns the `EOwnership` that the parent had, or 0 if the widget was not its child. The
    /// caller must destroy a child that was owned.
    virtual int RemoveChild(ILightWidget* child) = 0;
    virtual void RemoveAllChildren() = 0;
    /// Moves the child on top of the others without removing it from the tree.
    virtual void BringChildToFront(ILightWidget& child) = 0;
    /// From the bottom child up.
    virtual std::unique_ptr<Containers::I2WaysIterator<ILightWidget>> CreateChildrenIterator() = 0;

    virtual const Graphics::I2DGraphics* GetGraphics() const = 0;
    virtual Graphics::I2DGraphics* GetGraphics() = 0;
    /// The widget with all its children.
    virtual Graphics::I2DGraphics* GetRecursiveGraphics() = 0;

    // The native widget that hosts the tree passes the widget's events to these targets.
    virtual IKeyboardTarget* GetKeyboardTarget() = 0;
    virtual IMouseTarget* GetMouseTarget() = 0;

    virtual Core::TIConstValue<EWidgetState>& GetState() = 0;

    /// If true, the widget and its children are drawn from a stored picture, which is updated only
    /// after changes.
    virtual void SetBuffered(bool buffered) = 0;
    virtual bool IsBuffered() const = 0;
};

}  // namespace Orvel::GUI
