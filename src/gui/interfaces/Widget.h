#pragma once

#include "core/Iterator.h"
#include "gui/interfaces/Object.h"

#include <cstdint>
#include <memory>

namespace Orvel::GUI {

class ICursor;
class ILightWidget;
class IWindow;

/// What native and light widgets have in common. Points and rectangles are in the widget's own
/// coordinates.
class IWidgetBase : public virtual IObject {
public:
    enum EWidgetState : std::int32_t { kDisabled = 0, kNormal = 1, kFocused = 2, kMouseOver = 3 };

    /// Whether the widget takes the focus as soon as the mouse moves over it.
    virtual void SetAutoFocus(bool autoFocus) = 0;
    virtual bool IsAutoFocus() const = 0;

    virtual bool IsMouseOver() const = 0;
    /// False where the mouse goes through to what lies below.
    virtual bool HitTest(const Core::C2DPoint& point) const = 0;
    /// Fires with its position when the mouse rests over the widget.
    virtual Core::TIArgEventProvider<const Core::C2DPoint&>& GetMouseHoverEventProvider() = 0;
    virtual Core::IEventProvider& GetMouseOverChangedEventProvider() = 0;
    /// An insensitive widget lets the mouse through everywhere.
    virtual void SetMouseSensitive(bool sensitive) = 0;
    virtual bool IsMouseSensitive() const = 0;

    /// Asks for the rectangle to be painted again, with whatever is drawn over it.
    virtual void InvalidateRect(const Core::C2DRectangle& rectangle) = 0;
    virtual void Invalidate() = 0;

    /// The widget keeps a copy. Null for no cursor of its own.
    virtual void SetCursor(const ICursor* cursor) = 0;
    virtual const ICursor* GetCursor() const = 0;

    /// For light widgets in the native widget that hosts them, for native ones in their parent's
    /// client area.
    virtual Core::C2DPoint GetPositionInWindow() const = 0;
};

/// A widget with a window of its own.
class IWidget : public virtual IWidgetBase, public virtual ISystemObject {
public:
    /// How it paints: at once, or through a picture like the screen's or one of 32 bits.
    enum EBufferingMode : std::int32_t { kDirect = 0, kDeviceBuffer = 1, kBitmapBuffer = 2 };

    /// Invalidates the window and the transparent ones of the children below the rectangle, or all.
    virtual void InvalidateNativeRect(const Core::C2DRectangle& rectangle, bool allChildren) = 0;

    /// Null for a window that is no child.
    virtual IWidget* GetParentWidget() const = 0;
    virtual void SetParentWidget(IWidget& parent) = 0;
    /// From the topmost child down.
    virtual std::unique_ptr<Containers::I2WaysIterator<IWidget>> CreateChildrenIterator() = 0;
    virtual void PlaceAbove(IWidget& sibling) = 0;

    /// Whether the Tab key stops here.
    virtual bool IsTabStop() const = 0;
    virtual void SetTabStop(bool tabStop) = 0;

    /// In the parent's client area, from which `SetPosition` counts too.
    virtual Core::C2DPoint GetPositionInParent() const = 0;
    virtual Core::C2DPoint GetScreenPosition() const = 0;

    /// Paints the widget's window on any surface.
    virtual Graphics::I2DDrawer* GetDrawer() = 0;
    virtual const Graphics::I2DDrawer* GetDrawer() const = 0;

    /// While set, controls in the widget can have their background painted by it.
    virtual void SetDrawBackgroundOnErase(bool draw) = 0;
    virtual void SetBufferingMode(EBufferingMode mode) = 0;
    /// While set, what is invalidated is painted as soon as the window's thread is free.
    virtual void SetImmediateUpdate(bool immediate) = 0;
};

/// Makes the window of an object inside something else; false when there is none afterwards.
class IChildCreate {
public:
    virtual ~IChildCreate() = default;

    /// A widget becomes the window's content.
    virtual bool CreateInWindow(IWindow& window) = 0;
    virtual bool CreateInWidget(IWidget& parent) = 0;
    /// In the native widget that hosts the light widget, at the latter's place.
    virtual bool CreateInLightWidget(ILightWidget& parent) = 0;
};

class ICreatableWidget : public virtual IWidget, public virtual IChildCreate {};

}  // namespace Orvel::GUI
