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

/// Everything visible: windows, native widgets and light widgets. What is set before the object has
/// a window is kept and applied when it gets one.
class IObject : public virtual Core::IEnable, public virtual Graphics::I2DSize {
public:
    /// The first window upwards that is no child; the owner of a window. Null when there is none.
    virtual HWND GetOwnerWindowHandle() const = 0;

    virtual void Show(bool shown) = 0;
    /// What was last asked for; true at first.
    virtual bool IsShown() const = 0;
    /// Whether it can be seen on the screen now.
    virtual bool IsVisible() const = 0;
    /// Fires when `Show` changes something.
    virtual Core::IEventProvider& GetVisibilityChangedEventProvider() = 0;

    // Positions are relative to the parent.
    virtual void SetPosition(const Core::C2DPoint& position) = 0;
    virtual void Move(const Core::C2DVector& offset) = 0;
    virtual Core::C2DPoint GetPosition() const = 0;
    /// Above its siblings, without activating it.
    virtual void BringToFront() = 0;

    /// Whether what lies behind shows through, so that it must be drawn first.
    virtual bool IsTransparent() const = 0;

    /// False gives the keyboard focus up if the object has it.
    virtual void SetFocus(bool focused) = 0;
    virtual bool HasFocus() const = 0;
    virtual Core::IEventProvider& GetFocusChangedEventProvider() = 0;

    /// From 0, invisible, to 1, opaque.
    virtual void SetOpacity(float opacity) = 0;
    virtual float GetOpacity() const = 0;
    virtual Core::IEventProvider& GetOpacityChangedEventProvider() = 0;

    /// Fires for every message, after the object has processed it.
    virtual Core::TIArgEventProvider<const IEvent&>& GetNativeEventProvider() = 0;
};

/// What has a window of the window system.
class ISystemObject {
public:
    virtual ~ISystemObject() = default;

    /// Null without a window.
    virtual HWND GetHandle() const = 0;
    /// Fires when the object itself is destroyed. Its window is gone by then.
    virtual Core::IEventProvider& GetDeleteEventProvider() = 0;

    /// Destroys the window. The object lives on and can be created again.
    virtual void Destroy() = 0;
    /// Fires when the window is being destroyed.
    virtual Core::IEventProvider& GetDestroyEventProvider() = 0;
    virtual bool IsCreated() const = 0;

    virtual Core::C2DSize GetClientSize() const = 0;
    /// With its place inside the window.
    virtual Core::C2DRectangle GetClientArea() const = 0;

    /// Timers that run while the window exists.
    virtual System::ITimerProvider& GetTimerProvider() = 0;
    /// Runs commands on the window's thread.
    virtual System::IThreadInvoker& GetThreadInvoker() = 0;
};

class IWindowProc {
public:
    virtual ~IWindowProc() = default;

    /// Lets the window do what it would do without the toolkit, and keeps its answer in the event.
    virtual void CallDefaultWindowProc(INativeEvent& event) = 0;
};

}  // namespace Orvel::GUI
