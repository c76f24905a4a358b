/*
 * Turns mouse and key input into presses and releases, and leaves their effect to the derived
 * controls through OnPushed and OnReleased. Push and Release ignore calls that would not change
 * the pushed state, so overlapping mouse and key input counts as one press. Handlers do their own
 * work before they call the base class, and they pass the steps to WhileAlive because a step may
 * destroy the widget. The button control adds resets, the fine mode and the move to the next
 * position.
 */
#include "datamodel/widgets/PushControls.h"

#include "datamodel/widgets/ParamKnobControls.h"

#include <cmath>

namespace Orvel::DataModel::GUIWidgets {

using GUI::EModifierKey;
using GUI::IKeyEvent;
using GUI::IMouseEvent;

void CPushControl::Push(bool byKey) {
    // Key-downs that repeat while the key is held end here, and a second input does not change
    // which one holds the widget.
    if (state_.IsPushed()) return;
    isHeldByKey_ = byKey;
    WhileAlive([&] { state_.SetPushed(true); }, [&] { OnPushed(); });
}

void CPushControl::Release(bool acts) {
    // After the pointer left, the widget is already released, so a button-up or key-up outside
    // causes no action.
    if (!state_.IsPushed()) return;
    // A widget that was disabled meanwhile no longer looks pushed, and must not act.
    const bool looksPushed = state_.GetValue() == PushableWidget::kPushed;
    // looksPushed has to be read before this, because clearing the pushed state changes the value
    // it compares.
    WhileAlive([&] { state_.SetPushed(false); }, [&] { OnReleased(acts && looksPushed); });
}

void CPushControl::LetGo(bool acts) {
    // Cleared before Release, which may destroy the widget, and also if Release has nothing to do.
    wasPushedAtLeave_ = false;
    Release(acts);
}

void CPushControl::OnLeftButtonDown(const IMouseEvent& event) {
    WhileAlive([&] { Push(false); }, [&] { CMouseTarget::OnLeftButtonDown(event); });
}

void CPushControl::OnLeftButtonUp(const IMouseEvent& event) {
    // Letting the button go counts as a click only over the widget.
    WhileAlive([&] { LetGo(widget_.IsMouseOver()); }, [&] { CMouseTarget::OnLeftButtonUp(event); });
}

void CPushControl::OnLeftButtonDoubleClick(const IMouseEvent& event) {
    // The second press is played as a whole click at once. The calls are virtual, so a derived
    // control's handling of Alt and Shift applies here too.
    WhileAlive([&] { OnLeftButtonDown(event); }, [&] { OnLeftButtonUp(event); },
               [&] { CMouseTarget::OnLeftButtonDoubleClick(event); });
}

void CPushControl::OnMouseEnter(const IMouseEvent& event) {
    WhileAlive(
        [&] {
            // The second press of a double click does not capture the mouse, so the widget gets no
            // button-up while the pointer is outside.
            const bool isHeld = isHeldByKey_ || event.IsButtonDown(IMouseEvent::kLeft);
            // Passing the flag on keeps a press by key one that only the key-up or the loss of
            // focus ends as such.
            if (wasPushedAtLeave_ && isHeld) Push(isHeldByKey_);
        },
        [&] { CMouseTarget::OnMouseEnter(event); });
}

void CPushControl::OnMouseLeave(const IMouseEvent& event) {
    // Stored before Release clears the state, so that OnMouseEnter can resume the press.
    wasPushedAtLeave_ = state_.IsPushed();
    WhileAlive([&] { Release(false); }, [&] { CMouseTarget::OnMouseLeave(event); });
}

bool CPushControl::IsPushKey(const IKeyEvent& event) const {
    return event.GetKey() == IKeyEvent::kReturn;
}

bool CPushControl::FilterKey(const IKeyEvent& event) {
    return IsPushKey(event) || CKeyboardTarget::FilterKey(event);
}

void CPushControl::OnKeyDown(const IKeyEvent& event) {
    WhileAlive(
        [&] {
            if (IsPushKey(event)) Push(true);
        },
        [&] { CKeyboardTarget::OnKeyDown(event); });
}

void CPushControl::OnKeyUp(const IKeyEvent& event) {
    WhileAlive(
        [&] {
            // While the mouse holds the widget, releasing a key must not end the press.
            if (IsPushKey(event) && isHeldByKey_) LetGo(true);
        },
        [&] { CKeyboardTarget::OnKeyUp(event); });
}

void CPushControl::OnKillFocus(const GUI::IEvent& event) {
    // The key-up goes elsewhere.
    WhileAlive(
        [&] {
            // Ends a press by key without an action. A press by mouse goes on.
            if (isHeldByKey_) LetGo(false);
        },
        [&] { CKeyboardTarget::OnKillFocus(event); });
}

namespace {

bool IsReturnOrStep(const IKeyEvent& event, const Controls::IParamControl& control) {
    // Only whether the key moves a control matters, not the direction: keys that would lower a
    // knob push the button too.
    return event.GetKey() == IKeyEvent::kReturn || GetStepsOfKey(event.GetKey(), control) != 0.0;
}

/// Unlike knobs, pads and lists, buttons ignore "D".
bool IsResetKey(const IKeyEvent& event) {
    return event.GetKey() == IKeyEvent::kCharacter && event.GetCharacter() == 'd';
}

}  // namespace

bool CToggleSwitchUserControl::IsPushKey(const IKeyEvent& event) const {
    return IsReturnOrStep(event, control_);
}

bool CButtonUserControl::IsPushKey(const IKeyEvent& event) const {
    return IsReturnOrStep(event, control_);
}

bool CButtonUserControl::FilterKey(const IKeyEvent& event) {
    return IsResetKey(event) || CPushControl::FilterKey(event);
}

void CButtonUserControl::OnKeyDown(const IKeyEvent& event) {
    WhileAlive(
        [&] {
            if (IsResetKey(event)) Reset();
        },
        [&] { CPushControl::OnKeyDown(event); });
}

void CButtonUserControl::OnLeftButtonDown(const IMouseEvent& event) {
    // With Alt the widget is reset but never pushed, so the button-up finds nothing to release and
    // does not advance from the default.
    const bool resets = event.IsModifierPressed(EModifierKey::kAlt);
    WhileAlive([&] { control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
               [&] {
                   if (resets) Reset();
               },
               [&] {
                   resets ? CMouseTarget::OnLeftButtonDown(event)
                          : CPushControl::OnLeftButtonDown(event);
               });
}

void CButtonUserControl::OnLeftButtonUp(const IMouseEvent& event) {
    // Shift may have changed since the press. The mode is set first because the base class may
    // call Advance.
    WhileAlive([&] { control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
               [&] { CPushControl::OnLeftButtonUp(event); });
}

void CButtonUserControl::OnRightButtonDown(const IMouseEvent& event) {
    WhileAlive([&] { gesture_.Hold(CGesture::kRightButton, [&] { control_.ResetToDefault(); }); },
               [&] { CMouseTarget::OnRightButtonDown(event); });
}

void CButtonUserControl::OnRightButtonUp(const IMouseEvent& event) {
    WhileAlive([&] { gesture_.Release(CGesture::kRightButton); },
               [&] { CMouseTarget::OnRightButtonUp(event); });
}

void CButtonUserControl::OnReleased(bool acts) {
    WhileAlive(
        [&] {
            // The change is made before the left button's hold from OnPushed ends. That hold is
            // released even if there is no action.
            if (acts) gesture_.Make([&] { Advance(); });
        },
        [&] { gesture_.Release(CGesture::kLeftButton); });
}

void CButtonUserControl::Advance() {
    // With n positions there are n - 1 steps. Fewer than two positions leave nothing to advance
    // to.
    const auto steps = static_cast<float>(std::trunc(control_.GetVisiblePositionsCount()) - 1.0);
    if (steps < 1.0f) return;
    // Rounds to the nearest position. With 5 positions and 0.3, this gives trunc(0.3 * 4 + 0.5) =
    // 1, and the next position is 2 / 4 = 0.5.
    const float step = std::trunc(static_cast<float>(control_.GetPosition()) * steps + 0.5f);
    if (step < steps) {
        control_.SetPosition((step + 1.0f) / steps);
    } else if (loop_) {
        control_.SetPosition(0.0);
    }
}

}  // namespace Orvel::DataModel::GUIWidgets
