#pragma once

#include "core/Connect.h"
#include "core/system/AliveMark.h"
#include "datamodel/objects/Action.h"
#include "datamodel/widgets/Gesture.h"
#include "datamodel/widgets/WidgetState.h"
#include "gui/KeyboardTarget.h"
#include "gui/MouseTarget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Lets the user push a widget with the left button or a key. If the pointer leaves the widget
/// meanwhile, the widget is released without an action, and pushed again when the pointer returns.
/// The action may destroy the widget.
class CPushControl : public GUI::CMouseTarget,
                     public GUI::CKeyboardTarget,
                     protected System::CAliveMark {
public:
    CPushControl(GUI::IMouseTarget* nextMouse, GUI::IKeyboardTarget* nextKeyboard,
                 GUI::IWidgetBase& widget, CPushableWidgetState& state)
        : CMouseTarget(nextMouse), CKeyboardTarget(nextKeyboard), widget_(widget), state_(state) {}

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;
    void OnLeftButtonUp(const GUI::IMouseEvent& event) override;
    void OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) override;
    void OnMouseEnter(const GUI::IMouseEvent& event) override;
    void OnMouseLeave(const GUI::IMouseEvent& event) override;
    void OnKeyDown(const GUI::IKeyEvent& event) override;
    void OnKeyUp(const GUI::IKeyEvent& event) override;
    bool FilterKey(const GUI::IKeyEvent& event) override;
    void OnKillFocus(const GUI::IEvent& event) override;

protected:
    virtual void OnPushed() {}
    /// `acts` is true if the user completed the click, and false if the pointer or the focus left
    /// the widget, or if it was disabled.
    virtual void OnReleased(bool acts) = 0;
    /// Returns true for Return. Widgets with a parameter also accept the arrow and page keys.
    virtual bool IsPushKey(const GUI::IKeyEvent& event) const;

private:
    void Push(bool byKey);
    void Release(bool acts);
    /// Called when the button or key is up: the widget is not pushed again when the pointer
    /// returns.
    void LetGo(bool acts);

    GUI::IWidgetBase& widget_;
    CPushableWidgetState& state_;
    bool isHeldByKey_ = false;
    bool wasPushedAtLeave_ = false;
};

/// Sets the parameter to its next position at each click. After the last position, the first one
/// follows.
class CButtonUserControl : public CPushControl {
public:
    CButtonUserControl(GUI::IMouseTarget* nextMouse, GUI::IKeyboardTarget* nextKeyboard,
                       GUI::IWidgetBase& widget, Controls::CParamControl& control,
                       CPushableWidgetState& state)
        : CPushControl(nextMouse, nextKeyboard, widget, state), control_(control) {}

    /// If false, clicks change nothing at the last position.
    void SetLoop(bool loop) { loop_ = loop; }

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;
    void OnLeftButtonUp(const GUI::IMouseEvent& event) override;
    void OnRightButtonDown(const GUI::IMouseEvent& event) override;
    void OnRightButtonUp(const GUI::IMouseEvent& event) override;
    void OnKeyDown(const GUI::IKeyEvent& event) override;
    bool FilterKey(const GUI::IKeyEvent& event) override;

protected:
    void OnPushed() override { gesture_.Hold(CGesture::kLeftButton); }
    void OnReleased(bool acts) override;
    bool IsPushKey(const GUI::IKeyEvent& event) const override;
    /// Sets the next position, as a click does.
    virtual void Advance();

private:
    void Reset() {
        gesture_.Make([&] { control_.ResetToDefault(); });
    }

    Controls::CParamControl& control_;
    CGesture gesture_{control_};
    bool loop_ = true;
};

/// Sets the parameter to position 1 while the widget is pushed, and back to 0 afterwards.
class CToggleSwitchUserControl : public CPushControl {
public:
    CToggleSwitchUserControl(GUI::IMouseTarget* nextMouse, GUI::IKeyboardTarget* nextKeyboard,
                             GUI::IWidgetBase& widget, Controls::CParamControl& control,
                             CPushableWidgetState& state)
        : CPushControl(nextMouse, nextKeyboard, widget, state), control_(control) {
        control.SetPositionsCount(2);
    }

    /// The second press of a double click holds the switch like the first one.
    void OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) override {
        WhileAlive([&] { OnLeftButtonDown(event); },
                   [&] { CMouseTarget::OnLeftButtonDoubleClick(event); });
    }

protected:
    void OnPushed() override {
        gesture_.Hold(CGesture::kLeftButton, [&] { control_.SetPosition(1.0); });
    }
    void OnReleased(bool /*acts*/) override {
        WhileAlive([&] { gesture_.Make([&] { control_.SetPosition(0.0); }); },
                   [&] { gesture_.Release(CGesture::kLeftButton); });
    }
    bool IsPushKey(const GUI::IKeyEvent& event) const override;

private:
    Controls::CParamControl& control_;
    CGesture gesture_{control_};
};

using CButtonAction = Core::TConnectablePointer<Objects::IConstAction>;

/// Runs the action at each click.
class CActionButtonUserControl : public CPushControl {
public:
    CActionButtonUserControl(GUI::IMouseTarget* nextMouse, GUI::IKeyboardTarget* nextKeyboard,
                             GUI::IWidgetBase& widget, CButtonAction& action,
                             CPushableWidgetState& state)
        : CPushControl(nextMouse, nextKeyboard, widget, state), action_(action) {}

protected:
    void OnReleased(bool acts) override {
        if (acts) action_.Get()->Execute();
    }

private:
    CButtonAction& action_;
};

}  // namespace Orvel::DataModel::GUIWidgets
