#pragma once

#include "core/system/AliveMark.h"
#include "gui/Win32ThreadInvoker.h"
#include "gui/Win32TimerProvider.h"
#include "gui/interfaces/Events.h"
#include "gui/interfaces/Object.h"
#include "platform/windowing/Windows.h"

#include <atomic>

namespace Orvel::GUI {

class ILightWidget;
class IWidget;

/// The base of top-level windows and native widgets: it has a window of the window system, and
/// turns the messages of this window into events. Settings that are changed while there is no
/// window apply to the next one.
///
/// Event handlers and listeners may destroy the object, so code that follows them runs in
/// `WhileAlive`.
class CNativeObject : public virtual IObject,
                      public virtual ISystemObject,
                      protected virtual IWindowProc {
public:
    /// Destroys the window, but does not handle its last messages: the destructors of the derived
    /// classes have already run.
    ~CNativeObject() override;
    CNativeObject(const CNativeObject&) = delete;
    CNativeObject& operator=(const CNativeObject&) = delete;

    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    /// May be called from any thread, like `Show`. The window is updated later, on its own thread.
    void SetEnabled(bool enabled) override;

    Core::C2DSize GetSize() const override;
    Core::IEventProvider& GetSizeChangedEventProvider() override { return sizeChanged_; }
    void SetSize(const Core::C2DSize& size) override;

    void Show(bool shown) override;
    bool IsShown() const override { return shown_; }
    bool IsVisible() const override { return IsWindowVisible(window_); }
    Core::IEventProvider& GetVisibilityChangedEventProvider() override {
        return visibilityChanged_;
    }

    void SetPosition(const Core::C2DPoint& position) override;
    void Move(const Core::C2DVector& offset) override { SetPosition(GetPlace() + offset); }
    void BringToFront() override;

    void SetFocus(bool focused) override;
    bool HasFocus() const override;
    Core::IEventProvider& GetFocusChangedEventProvider() override { return focusChanged_; }

    /// Clamps the opacity to [0, 1]. NaN becomes 0.
    void SetOpacity(float opacity) override;
    float GetOpacity() const override { return opacity_; }
    Core::IEventProvider& GetOpacityChangedEventProvider() override { return opacityChanged_; }

    Core::TIArgEventProvider<const IEvent&>& GetNativeEventProvider() override { return native_; }

    HWND GetHandle() const override { return window_; }
    Core::IEventProvider& GetDeleteEventProvider() override { return deleted_; }
    void Destroy() override { DestroyWindow(window_); }
    Core::IEventProvider& GetDestroyEventProvider() override { return destroyed_; }
    bool IsCreated() const override { return window_; }
    Core::C2DSize GetClientSize() const override;
    Core::C2DRectangle GetClientArea() const override;
    System::ITimerProvider& GetTimerProvider() override { return timers_; }
    System::IThreadInvoker& GetThreadInvoker() override { return invoker_; }

    /// Handles one message, in the three stages below.
    virtual void HandleNativeEvent(INativeEvent& event);
    // The messages of a thread are numbered in the order in which their handling begins. A handler
    // that runs a message loop is interrupted by other messages, and may later use objects that
    // these have removed. So destroy a removed object only if no message is interrupted, or if the
    // object was created after the interrupted message began.
    /// Returns the number of the message that this thread is handling, or 0 for none.
    static std::uint64_t GetMessageNumber();
    /// Returns the number of the message that the current one has interrupted, or 0 for none.
    static std::uint64_t GetInterruptedMessageNumber();

protected:
    /// `property` is the name of the window property that stores the object. `procedure` must call
    /// `CallObject` with this name.
    CNativeObject(const char* property, WNDPROC procedure);

    static LRESULT CallObject(const char* property, HWND window, UINT message, WPARAM wParam,
                              LPARAM lParam);

    void AttachWindow(HWND window);
    /// Restores the window's original procedure, and returns it.
    WNDPROC DetachWindow();

    void CallDefaultWindowProc(INativeEvent& event) override;

    /// Returns whether the window belongs to another thread. If so, the caller must neither use the
    /// window nor notify listeners.
    bool IsOnOtherThread() const { return invoker_.IsOnOtherThread(); }

    // The three stages of handling a message. If the first returns false, the second is skipped.
    virtual bool PreFilterMessage(INativeEvent& event);
    virtual void ProcessMessage(INativeEvent& event) { CallDefaultWindowProc(event); }
    virtual void PostProcessMessage(const INativeEvent& event);

    // These apply a setting to the window.
    virtual void ApplyShown();
    virtual void ApplyEnabled();
    virtual void ApplyOpacity();

    /// Returns the position in the client area of the parent, or on the screen if there is no
    /// parent.
    Core::C2DPoint GetPlace() const;
    /// Converts the position from coordinates in `parent` to coordinates in the native widget that
    /// hosts `parent`, and returns this host. Returns null if there is none.
    IWidget* MoveToHost(ILightWidget& parent);
    /// Returns the size for the next window. It is `CW_USEDEFAULT` if it was never set.
    const Core::C2DSize& GetStoredSize() const { return size_; }

    /// Runs the steps in order, and stops if a step has destroyed the object.
    template <class... TStep>
    void WhileAlive(TStep... steps) const {
        alive_.WhileAlive(steps...);
    }

private:
    /// Updates the window and notifies the listeners after a flag has changed.
    void OnFlagChanged(void (CNativeObject::*apply)(), Core::CEventProvider& changed);

    const char* const property_;
    const WNDPROC procedure_;
    HWND window_ = nullptr;
    WNDPROC savedProcedure_ = nullptr;

    std::atomic<bool> enabled_{true};
    std::atomic<bool> shown_{true};
    Core::C2DPoint position_;
    Core::C2DSize size_{CW_USEDEFAULT, CW_USEDEFAULT};
    float opacity_ = 1;

    Core::CEventProvider enableChanged_;
    Core::CEventProvider sizeChanged_;
    Core::CEventProvider visibilityChanged_;
    Core::CEventProvider focusChanged_;
    Core::CEventProvider opacityChanged_;
    Core::CEventProvider destroyed_;
    Core::CEventProvider deleted_;
    Core::TArgEventProvider<const IEvent&> native_;

    CWin32TimerProvider timers_{*this};
    CWin32WindowThreadInvoker invoker_;
    System::CAliveMark alive_;
};

}  // namespace Orvel::GUI
