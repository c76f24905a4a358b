#pragma once

#include "core/system/AliveMark.h"
#include "gui/interfaces/LightWidget.h"

namespace Orvel::GUI {

/// Hands a host's events to the right one of its light widgets, and keeps who of them has the mouse
/// and the focus. An event may remove any of them and destroy the host.
class CLightWidgetInput : public virtual IInputManager,
                          public virtual IMouseTarget,
                          public virtual IKeyboardTarget {
public:
    CLightWidgetInput(IWidget& host, ILightWidget& root) : host_(host), root_(root) {}

    /// The topmost widget that takes the mouse there; null when it goes through all of them.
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
    /// The widgets' clicks follow their own button-ups.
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
    /// Whether the mouse is captured and not over the widget that has it.
    bool IsOutsideCaptured(const IMouseEvent& event) const;
    void EnterWidget(ILightWidget* widget, const IMouseEvent& event);
    /// False when it has not been left, or nothing is captured.
    bool LeaveCapturedWidget(const IMouseEvent& event);

    IWidget& host_;
    ILightWidget& root_;
    ILightWidget* focused_ = nullptr;
    /// From the button-down on it until the last button is up.
    ILightWidget* captured_ = nullptr;
    ILightWidget* hot_ = nullptr;
    System::CAliveMark alive_;
};

}  // namespace Orvel::GUI
