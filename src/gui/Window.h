#pragma once

#include "core/CharString.h"
#include "gui/DefaultButtonManager.h"
#include "gui/KeyboardTarget.h"
#include "gui/NativeObject.h"
#include "gui/WidgetEventsTarget.h"
#include "gui/interfaces/Window.h"

#include <optional>

namespace Orvel::GUI {

/// What all top-level windows share. Their position counts on the screen, and without a content
/// widget they are their own.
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

    /// A frame window, or with the ground of a dialog.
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

/// A window that turns its messages into events. A class that handles some of them returns a target
/// of its own, which passes the others on to the one of this class.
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

/// The base of small windows, which close on Escape. They handle their own events: each class
/// overrides those that it needs.
class CDialogWindow : public CWindow, protected CWidgetEventsTarget {
public:
    CDialogWindow() : CWidgetEventsTarget(CWindow::GetEventsTarget()) { SetCloseOnEscape(true); }

    bool Create(HWND parent) override {
        return CreateTopLevelWindow(kFrame, parent, WS_EX_TOOLWINDOW);
    }

protected:
    IWidgetEventsTarget& GetEventsTarget() override { return *this; }
};

/// Moves the window there, or as near as it fits on the monitor that shows the point.
void PlaceOnMonitor(IWindow& window, const Core::C2DPoint& position, const Core::C2DPoint& point);
/// In the middle of its owner, or of the first monitor.
void CenterWindow(IWindow& window);
/// Returns when the window is gone, or the program is to end. Its owner is disabled meanwhile.
void RunModalLoop(IWindow& window);

}  // namespace Orvel::GUI
