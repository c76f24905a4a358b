#include "datamodel/widgets/ParamKnobControls.h"

#include "core/Change.h"

#include <cstring>

namespace Orvel::DataModel::GUIWidgets {

using GUI::EModifierKey;
using GUI::IKeyEvent;

double GetPositionStep(const Controls::IParamControl& control, double pixelRange) {
    const double count = control.GetVisiblePositionsCount();
    if (count > 0.0) return count > 1.0 ? 1.0 / (count - 1.0) : 0.0;
    return pixelRange == 0.0 ? 0.0 : GetFineScale(control) / pixelRange;
}

bool IsControlCharacter(char character) {
    return character != 0 && std::strchr("+-DdEe", character) != nullptr;
}

double GetStepsOfKey(IKeyEvent::EKey key, const Controls::IParamControl& control) {
    switch (key) {
        case IKeyEvent::kUp:
        case IKeyEvent::kRight:
            return 1.0;
        case IKeyEvent::kDown:
        case IKeyEvent::kLeft:
            return -1.0;
        case IKeyEvent::kPageUp:
            return control.GetLargeStepFactor();
        case IKeyEvent::kPageDown:
            return -control.GetLargeStepFactor();
        default:
            return 0.0;
    }
}

int GetStepsOfCharacter(char character, const Controls::IParamControl& control) {
    if (character != '+' && character != '-') return 0;
    return (character == '+') == control.IsReversed() ? -1 : 1;
}

void MoveBySteps(Controls::IParamControl& control, double pixelRange, double steps) {
    const double way = steps * GetPositionStep(control, pixelRange);
    if (way != 0.0) control.SetPosition(control.GetPosition() + way);
}

void TurnByWheel(const GUI::IMouseWheelEvent& event, Controls::IParamControl& control,
                 CGesture& gesture, double pixelRange) {
    control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    gesture.Make([&] { MoveBySteps(control, pixelRange, event.GetWheelDelta()); });
    control.SetFineMode(false);
}

// The mouse.

void CParamKnobMouseControl::Anchor(const Core::C2DPoint& point) {
    origin_ = point;
    startPosition_ = control_.GetPosition();
}

void CParamKnobMouseControl::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    if (event.IsModifierPressed(EModifierKey::kAlt)) {
        gesture_.Make([&] { control_.ResetToDefault(); });
    } else {
        last_ = event.GetPosition();
        Anchor(last_);
        wasFine_ = control_.IsFineMode();
        gesture_.Hold(CGesture::kLeftButton);
        state_.SetPushed(true);
    }
    CMouseTarget::OnLeftButtonDown(event);
}

void CParamKnobMouseControl::OnLeftButtonUp(const GUI::IMouseEvent& event) {
    control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    state_.SetPushed(false);
    gesture_.Release(CGesture::kLeftButton);
    CMouseTarget::OnLeftButtonUp(event);
}

void CParamKnobMouseControl::OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) {
    CMouseTarget::OnLeftButtonDoubleClick(event);
    fineEdit_.Open(event.GetPosition());
}

void CParamKnobMouseControl::OnRightButtonDown(const GUI::IMouseEvent& event) {
    gesture_.Hold(CGesture::kRightButton);
    control_.ResetToDefault();
    CMouseTarget::OnRightButtonDown(event);
}

void CParamKnobMouseControl::OnRightButtonUp(const GUI::IMouseEvent& event) {
    gesture_.Release(CGesture::kRightButton);
    CMouseTarget::OnRightButtonUp(event);
}

double CParamKnobMouseControl::GetDraggedPosition(const Core::C2DPoint& point) const {
    const int way = horizontal_ ? point.GetX() - origin_.GetX() : origin_.GetY() - point.GetY();
    return way * GetFineScale(control_) / pixelRange_ + startPosition_;
}

void CParamKnobMouseControl::OnMouseDrag(const GUI::IMouseEvent& event) {
    if (!gesture_.IsHeldBy(CGesture::kLeftButton)) return;
    control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    // Another scale counts from here on, so that the knob does not jump.
    if (Core::Change(wasFine_, control_.IsFineMode())) Anchor(last_);
    last_ = event.GetPosition();
    if (pixelRange_ != 0.0) control_.SetPosition(GetDraggedPosition(last_));
    CMouseTarget::OnMouseMove(event);
}

void CParamKnobMouseControl::OnMouseWheel(const GUI::IMouseWheelEvent& event) {
    TurnByWheel(event, control_, gesture_, pixelRange_);
    CMouseTarget::OnMouseWheel(event);
}

// The keyboard.

bool CParamKnobKeyboardControl::FilterKey(const IKeyEvent& event) {
    const auto key = event.GetKey();
    const bool isTaken = key == IKeyEvent::kCharacter
                             ? IsControlCharacter(event.GetCharacter())
                             : key == IKeyEvent::kShift || GetStepsOfKey(key, control_) != 0.0;
    return isTaken || CKeyboardTarget::FilterKey(event);
}

void CParamKnobKeyboardControl::OnCharacter(char character, int repeatCount) {
    // Characters have no key-up: each is a gesture of its own.
    if (const int steps = GetStepsOfCharacter(character, control_)) {
        gesture_.Make([&] { MoveBySteps(control_, pixelRange_, 1.0 * steps * repeatCount); });
    } else if (character == 'D' || character == 'd') {
        control_.ResetToDefault();
    } else if (character == 'E' || character == 'e') {
        fineEdit_.Open({});
    }
}

void CParamKnobKeyboardControl::OnKeyDown(const IKeyEvent& event) {
    control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    if (event.GetKey() == IKeyEvent::kCharacter) {
        OnCharacter(event.GetCharacter(), event.GetRepeatCount());
    } else if (const double steps = GetStepsOfKey(event.GetKey(), control_)) {
        gesture_.Hold(CGesture::kKey);
        MoveBySteps(control_, pixelRange_, steps * event.GetRepeatCount());
    }
    CKeyboardTarget::OnKeyDown(event);
}

void CParamKnobKeyboardControl::OnKeyUp(const IKeyEvent& event) {
    control_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    if (GetStepsOfKey(event.GetKey(), control_) != 0.0) gesture_.Release(CGesture::kKey);
    CKeyboardTarget::OnKeyUp(event);
}

void CParamKnobKeyboardControl::OnKillFocus(const GUI::IEvent& event) {
    gesture_.Release(CGesture::kKey);  // the key comes up elsewhere
    CKeyboardTarget::OnKillFocus(event);
}

}  // namespace Orvel::DataModel::GUIWidgets
