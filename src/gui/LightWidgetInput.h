#pragma once

#include "core/system/AliveMark.h"
#include "gui/interfaces/LightWidget.h"

namespace Orvel::GUI {

/// Sends the events of a native widget, the host, to the right one of its light widgets, and stores
/// which of them have the mouse and the focus. An event may remove any light widget and destroy the
/// host.
class CLightWidgetInput : public virtual IInputManager,
                          public virtual IMouseTarget,
                          public virtual IKeyboardTarget {
public:
    CLightWidgetInput(IWidget& host, ILightWidget& root) : host_(host), root_(root) {}

    /// Returns the topmost widget that reacts to the mouse at this point, or null.
    ILightWidget* FindWidgetAt(const Core::C2DPoint& point) const;

    ILightWidget* SetFocusedWidget(ILightWidget* widget) override;
    ILightWidget* GetFocusedWidget() const override { return focused_; }
    ILightWidget* SetCapturedWidget(ILightWidget* widget) override {
        return std::exchange(captured_, widget);
    }
    ILightWidget* GetCapturedWidget() const override { return captured_; }
    bool IsCapturedWidget(const ILightWidget* widget) const override { return widget == captured_; }
    void ReleaseWidget(ILightWidget& widget) override;
    void ForgetWidget(const ILightWidget& widget) override;

    void OnLeftButtonDown(const IMouseEvent& event) override;
    void OnLeftButtonUp(const IMouseEvent& event) override;
    /// Ignored, like right clicks: `OnButtonUp` sends the clicks to the light widgets.
    void OnLeftButtonClick(const IMouseEvent& /*event*/) override {}
    void OnLeftButtonDoubleClick(const IMouseEvent& event) override;
    void OnRightButtonDown(const IMouseEvent& event) override;
    void OnRightButtonUp(const IMouseEvent& event) override;
    void OnRightButtonClick(const IMouseEvent& /*event*/) override {}
    void OnRightButtonDoubleClick(const IMouseEvent& event) override;
    void OnMouseEnter(const IMouseEvent& event) override;
    void OnMouseMove(const IMouseEvent& event) override;
    void OnMouseHover(const IMouseEvent& event) override;
    void OnMouseLeave(const IMouseEvent& event) override;
    void OnMouseDrag(const IMouseEvent& event) override;
    void OnMouseWheel(const IMouseWheelEvent& event) override;

    void OnKeyDown(const IKeyEvent& event) override;
    void OnKeyUp(const IKeyEvent& event) override;
    void OnHotKey(const IHotKeyEvent& event) override;
    bool FilterKey(const IKeyEvent& event) override;
    void OnSetFocus(const IEvent& event) override;
    void OnKillFocus(const IEvent& event) override;

private:
    using CNotify = void (IMouseTarget::*)(const IMouseEvent&);

    ILightWidget* FindTarget(const IMouseEvent& event) const;
    void OnButtonDown(CNotify down, const IMouseEvent& event);
    void OnButtonUp(CNotify up, CNotify click, const IMouseEvent& event);
    /// Returns whether a widget has captured the mouse, but the pointer is outside this widget.
    bool IsOutsideCaptured(const IMouseEvent& event) const;
    void EnterWidget(ILightWidget* widget, const IMouseEvent& event);
    /// Enters a widget that has appeared under the resting pointer.
    void EnterAtRest(const IMouseEvent& event);
    /// Sends `OnMouseLeave` if the pointer has just left the widget that has captured the mouse.
    /// Returns whether the event was sent.
    bool LeaveCapturedWidget(const IMouseEvent& event);

    IWidget& host_;
    ILightWidget& root_;
    ILightWidget* focused_ = nullptr;
    /// The widget that has captured the mouse, or null. A button-down starts the capture, which
    /// lasts until all buttons are up.
    ILightWidget* captured_ = nullptr;
    ILightWidget* hot_ = nullptr;
    System::CAliveMark alive_;
};

}  // namespace Orvel::GUI
