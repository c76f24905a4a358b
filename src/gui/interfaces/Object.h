#pragma once

#include "core/Enable.h"
#include "core/Graphics.h"
#include "platform/gdi/Gdi.h"

namespace Orvel::System {
class IThreadInvoker;
class ITimerProvider;
}  // namespace Orvel::System

namespace Orvel::GUI {

class IEvent;
class INativeEvent;

/// The interface of everything visible: windows, native widgets and light widgets. Settings that
/// are made before the object has a window are applied when the window is created.
class IObject : public virtual Core::IEnable, public virtual Graphics::I2DSize {
public:
    /// For widgets, returns the top-level window that contains them. For windows, returns their
    /// owner. Null if there is none.
    virtual HWND GetOwnerWindowHandle() const = 0;

    virtual void Show(bool shown) = 0;
    /// Returns the last value that was passed to `Show`; true at first.
    virtual bool IsShown() const = 0;
    /// Whether the object is shown and its window is visible.
    virtual bool IsVisible() const = 0;
    /// Fires when `Show` changes the value of `IsShown`.
    virtual Core::IEventProvider& GetVisibilityChangedEventProvider() = 0;

    // Positions are relative to the parent.
    virtual void SetPosition(const Core::C2DPoint& position) = 0;
    virtual void Move(const Core::C2DVector& offset) = 0;
    virtual Core::C2DPoint GetPosition() const = 0;
    /// Moves the object above its siblings without activating it.
    virtual void BringToFront() = 0;

    /// Whether the background is visible through the object, so that it must be drawn first.
    virtual bool IsTransparent() const = 0;

    /// Takes the keyboard focus or, if `focused` is false, gives it up if the object has it.
    virtual void SetFocus(bool focused) = 0;
    virtual bool HasFocus() const = 0;
    virtual Core::IEventProvider& GetFocusChangedEventProvider() = 0;

    /// In [0, 1]: 0 is invisible, 1 opaque.
    virtual void SetOpacity(float opacity) = 0;
    virtual float GetOpacity() const = 0;
    virtual Core::IEventProvider& GetOpacityChangedEventProvider() = 0;

    /// Fires for every message, after the object has processed it.
    virtual Core::TIArgEventProvider<const IEvent&>& GetNativeEventProvider() = 0;
};

/// An object that can have a window of the window system.
class ISystemObject {
public:
    virtual ~ISystemObject() = default;

    /// Null without a window.
    virtual HWND GetHandle() const = 0;
    /// Fires when the object itself is destroyed. Its window is gone by then.
    virtual Core::IEventProvider& GetDeleteEventProvider() = 0;

    /// Destroys the window. The object remains, and can create another window.
    virtual void Destroy() = 0;
    /// Fires when the window is being destroyed.
    virtual Core::IEventProvider& GetDestroyEventProvider() = 0;
    virtual bool IsCreated() const = 0;

    virtual Core::C2DSize GetClientSize() const = 0;
    /// The position is relative to the window's top-left corner.
    virtual Core::C2DRectangle GetClientArea() const = 0;

    /// Timers that run while the window exists.
    virtual System::ITimerProvider& GetTimerProvider() = 0;
    /// Runs commands on the window's thread.
    virtual System::IThreadInvoker& GetThreadInvoker() = 0;
};

class IWindowProc {
public:
    virtual ~IWindowProc() = default;

    /// Calls the procedure that the window had originally, and stores the result in the event.
    virtual void CallDefaultWindowProc(INativeEvent& event) = 0;
};

}  // namespace Orvel::GUI
