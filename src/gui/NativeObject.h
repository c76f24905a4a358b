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

/// What top-level windows and native widgets have in common: a window of the window system, whose
/// messages they turn into events. What is set without a window is kept for the next one.
///
/// Whoever is called for an event may destroy the object; it goes on in `WhileAlive` only.
class CNativeObject : public virtual IObject,
                      public virtual ISystemObject,
                      protected virtual IWindowProc {
public:
    /// Its window goes without a word to the derived classes, whose destructors have run.
    ~CNativeObject() override;
    CNativeObject(const CNativeObject&) = delete;
    CNativeObject& operator=(const CNativeObject&) = delete;

    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }
    /// May be called from any thread, like `Show`; the window follows on its own.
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

    /// Limits the opacity; not-a-number is 0.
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

    /// All that becomes of one message.
    virtual void HandleNativeEvent(INativeEvent& event);
    /// How many messages this thread is handling right now, each inside the one before. Objects
    /// that may have brought about a change are not to be destroyed by it while there are any.
    static int GetEventDepth();

protected:
    /// The window finds the object by the property, and `procedure` calls `CallObject` with it.
    CNativeObject(const char* property, WNDPROC procedure);

    static LRESULT CallObject(const char* property, HWND window, UINT message, WPARAM wParam,
                              LPARAM lParam);

    void AttachWindow(HWND window);
    /// Gives the window back to the procedure that it had before, and returns that.
    WNDPROC DetachWindow();

    void CallDefaultWindowProc(INativeEvent& event) override;

    /// Then it must touch neither the window nor the listeners.
    bool IsOnOtherThread() const { return invoker_.IsOnOtherThread(); }

    // The three stages of a message. The first returns false when there is no more to do.
    virtual bool PreFilterMessage(INativeEvent& event);
    virtual void ProcessMessage(INativeEvent& event) { CallDefaultWindowProc(event); }
    virtual void PostProcessMessage(const INativeEvent& event);

    // Each lets the window follow what was set.
    virtual void ApplyShown();
    virtual void ApplyEnabled();
    virtual void ApplyOpacity();

    /// In the client area of the parent, or on the screen.
    Core::C2DPoint GetPlace() const;
    /// Moves to where the light widget lies in the native one that hosts it, and returns that; null
    /// when there is none.
    IWidget* MoveToHost(ILightWidget& parent);
    /// As it was set: `CW_USEDEFAULT` when it never was.
    const Core::C2DSize& GetStoredSize() const { return size_; }

    /// Takes the steps in turn, until one has destroyed the object.
    template <class... TStep>
    void WhileAlive(TStep... steps) const {
        alive_.WhileAlive(steps...);
    }

private:
    /// After a flag has changed.
    void Follow(void (CNativeObject::*apply)(), Core::CEventProvider& changed);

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
