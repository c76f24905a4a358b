#pragma once

#include "core/CharString.h"
#include "gui/DefaultButtonManager.h"
#include "gui/KeyboardTarget.h"
#include "gui/NativeObject.h"
#include "gui/WidgetEventsTarget.h"
#include "gui/interfaces/Window.h"

#include <optional>

namespace Orvel::GUI {

/// The base of all top-level windows. Their position is in screen coordinates. By default, the
/// content widget is a `CWidgetAdapter` for the window itself.
class CWindowBase : public CNativeObject, public virtual IWindow {
public:
    ~CWindowBase() override;

    HWND GetOwnerWindowHandle() const override;
    Core::C2DPoint GetPosition() const override { return GetPlace(); }
    bool IsTransparent() const override;

    void SetTopMost() override;
    void SetTitle(const char* title) override;
    const char* GetTitle() const override;
    IWidget* GetContentWidget() const override { return content_.Get(); }
    void SetContentWidget(IWidget* widget, Core::EOwnership ownership) override;
    CDefaultButtonManager* GetDefaultButtonManager() override { return &defaultButtons_; }
    void SetCloseOnEscape(bool close) override { closeOnEscape_ = close; }

protected:
    CWindowBase();

    /// A dialog has a different background colour.
    enum EWindowKind { kFrame, kDialog };
    bool CreateTopLevelWindow(EWindowKind kind, HWND parent, DWORD extendedStyle);

    bool PreFilterMessage(INativeEvent& event) override;
    void ProcessMessage(INativeEvent& event) override;

private:
    using TListener = Core::TListener<CWindowBase>;

    static LRESULT InitialWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    static LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    void Attach(HWND window);
    void OnContentWidgetSizeChanged();
    void OnContentWidgetDeleted();

    mutable Core::CCharString title_;
    Core::TOwnership<IWidget> content_;
    std::optional<TListener> contentSizeChanged_;
    std::optional<TListener> contentDeleted_;
    CDefaultButtonManager defaultButtons_;
    bool closeOnEscape_ = false;
};

/// A window that sends its events to two targets. To handle some of these events, a derived class
/// returns its own target, which passes all other events on to the target of this class.
class CWindow : public CWindowBase, public virtual ICreatableWindow {
public:
    bool CreateInWindow(IWindow& window) override { return Create(window.GetHandle()); }
    bool CreateInWidget(IWidget& parent) override { return Create(parent.GetHandle()); }
    bool CreateInLightWidget(ILightWidget& parent) override;

protected:
    virtual IWidgetEventsTarget& GetEventsTarget() { return nativeEventsTarget_; }
    virtual IKeyboardTarget& GetKeyboardTarget() { return nativeKeyboardTarget_; }

    void ProcessMessage(INativeEvent& event) override;

private:
    void OnCreateMessage(INativeEvent& event);
    void OnKeyMessage(INativeEvent& event, void (IKeyboardTarget::*notify)(const IKeyEvent&));
    void MoveFocusToNextTabStop();

    CNativeWidgetEventsHandler nativeEventsTarget_{*this};
    CNativeKeyboardTarget nativeKeyboardTarget_{*this};
};

class CFrameWindow : public CWindow {
public:
    bool Create(HWND parent) override { return CreateTopLevelWindow(kFrame, parent, 0); }
};

/// The base of small windows that close on Escape. They are their own events target, so a derived
/// class just overrides the events that it handles.
class CDialogWindow : public CWindow, protected CWidgetEventsTarget {
public:
    CDialogWindow() : CWidgetEventsTarget(CWindow::GetEventsTarget()) { SetCloseOnEscape(true); }

    bool Create(HWND parent) override {
        return CreateTopLevelWindow(kFrame, parent, WS_EX_TOOLWINDOW);
    }

protected:
    IWidgetEventsTarget& GetEventsTarget() override { return *this; }
};

/// Returns whether `window` is inside a window of the framework, where Tab moves the focus.
bool HasTabOrder(HWND window);
/// Moves the window to the place nearest to `position` where it fits on the monitor at `point`.
void PlaceOnMonitor(IWindow& window, const Core::C2DPoint& position, const Core::C2DPoint& point);
/// Centres the window on its owner. Without an owner, centres it on the monitor at (0, 0).
void CenterWindow(IWindow& window);
/// Handles messages until the window is destroyed or the program quits. The owner of the window is
/// disabled meanwhile.
void RunModalLoop(IWindow& window);

}  // namespace Orvel::GUI
