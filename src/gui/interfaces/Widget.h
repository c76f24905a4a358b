#pragma once

#include "core/Iterator.h"
#include "gui/interfaces/Object.h"

#include <cstdint>
#include <memory>

namespace Orvel::GUI {

class ICursor;
class ILightWidget;
class IWindow;

/// The common interface of native and light widgets. Points and rectangles are in the widget's own
/// coordinates.
class IWidgetBase : public virtual IObject {
public:
    enum EWidgetState : std::int32_t { kDisabled = 0, kNormal = 1, kFocused = 2, kMouseOver = 3 };

    /// True: in the active window, the widget gets the focus as soon as the mouse moves over it,
    /// unless the user is typing in an edit box.
    virtual void SetAutoFocus(bool autoFocus) = 0;
    virtual bool IsAutoFocus() const = 0;

    virtual bool IsMouseOver() const = 0;
    /// Returns false where the mouse should reach the widget below this one.
    virtual bool HitTest(const Core::C2DPoint& point) const = 0;
    /// Fires with the mouse position when the mouse rests over the widget.
    virtual Core::TIArgEventProvider<const Core::C2DPoint&>& GetMouseHoverEventProvider() = 0;
    virtual Core::IEventProvider& GetMouseOverChangedEventProvider() = 0;
    /// An insensitive widget ignores the mouse, which then reaches the widget below.
    virtual void SetMouseSensitive(bool sensitive) = 0;
    virtual bool IsMouseSensitive() const = 0;

    /// Requests a repaint of the rectangle, including everything that is drawn over it.
    virtual void InvalidateRect(const Core::C2DRectangle& rectangle) = 0;
    virtual void Invalidate() = 0;

    /// Copies the cursor. Null: the widget has no cursor of its own.
    virtual void SetCursor(const ICursor* cursor) = 0;
    virtual const ICursor* GetCursor() const = 0;

    /// The position of a light widget in the native widget that hosts it, or that of a native
    /// widget in its parent's client area.
    virtual Core::C2DPoint GetPositionInWindow() const = 0;
};

/// A widget with its own window.
class IWidget : public virtual IWidgetBase, public virtual ISystemObject {
public:
    /// How the widget paints: directly, through a buffer in the screen's format, or through a
    /// 32-bit bitmap.
    enum EBufferingMode : std::int32_t { kDirect = 0, kDeviceBuffer = 1, kBitmapBuffer = 2 };

    /// Invalidates the rectangle in the widget's window and in its transparent children or, if
    /// `allChildren` is true, in all its children.
    virtual void InvalidateNativeRect(const Core::C2DRectangle& rectangle, bool allChildren) = 0;

    /// Returns null if the widget's window is not a child window.
    virtual IWidget* GetParentWidget() const = 0;
    virtual void SetParentWidget(IWidget& parent) = 0;
    /// Iterates from the topmost child down.
    virtual std::unique_ptr<Containers::I2WaysIterator<IWidget>> CreateChildrenIterator() = 0;
    virtual void PlaceAbove(IWidget& sibling) = 0;

    /// Whether the Tab key stops here.
    virtual bool IsTabStop() const = 0;
    virtual void SetTabStop(bool tabStop) = 0;

    /// The position in the parent's client area, as for `SetPosition`.
    virtual Core::C2DPoint GetPositionInParent() const = 0;
    virtual Core::C2DPoint GetScreenPosition() const = 0;

    /// Returns a drawer that paints the widget's window on any surface.
    virtual Graphics::I2DDrawer* GetDrawer() = 0;
    virtual const Graphics::I2DDrawer* GetDrawer() const = 0;

    /// If true, the widget draws itself when it gets a message to erase its background. Controls
    /// inside the widget use this to draw their own background.
    virtual void SetDrawBackgroundOnErase(bool draw) = 0;
    virtual void SetBufferingMode(EBufferingMode mode) = 0;
    /// If true, invalidated areas are painted soon, even if the window's thread is never idle.
    virtual void SetImmediateUpdate(bool immediate) = 0;
};

/// Creates the window of an object inside another object. All functions return false if the object
/// has no window afterwards.
class IChildCreate {
public:
    virtual ~IChildCreate() = default;

    /// A widget becomes the content of the window.
    virtual bool CreateInWindow(IWindow& window) = 0;
    virtual bool CreateInWidget(IWidget& parent) = 0;
    /// Creates the object in the native widget that hosts `parent`. The position that was set
    /// before is relative to `parent`.
    virtual bool CreateInLightWidget(ILightWidget& parent) = 0;
};

class ICreatableWidget : public virtual IWidget, public virtual IChildCreate {};

}  // namespace Orvel::GUI
