/*
 * Turns mouse, wheel and key events into changes of one parameter, each wrapped in a gesture.
 * CTurnedParam does the arithmetic: MoveBySteps goes on from the present position, while Drag
 * always counts from the position stored by BeginDrag. The mouse and keyboard controls first set
 * the fine mode from the Shift key, because steps and drags depend on it, then act, and in most
 * cases pass the event on last. Gestures begun with Hold last until the matching Release, and
 * those made with Make stand for a single change.
 */
#include "datamodel/widgets/ParamKnobControls.h"

#include "core/Change.h"
#include "datamodel/objects/ParamInfo.h"

#include <cmath>
#include <cstring>

namespace Orvel::DataModel::GUIWidgets {

using GUI::EModifierKey;
using GUI::IKeyEvent;

double CTurnedParam::GetStep() const {
    const double count = control.GetVisiblePositionsCount();
    // With visible positions, a step leads from one to the next: 11 of them give 0.1. A single one
    // leaves nowhere to go. Without them, a step is as long as a drag by one pixel.
    if (count > 0.0) return count > 1.0 ? 1.0 / (count - 1.0) : 0.0;
    return pixelRange == 0.0 ? 0.0 : GetScale(control.IsFineMode()) / pixelRange;
}

void CTurnedParam::MoveBySteps(double steps) {
    const double way = steps * GetStep();
    if (way == 0.0) return;
    const double position = Controls::ClipPosition(control.GetPosition() + way);
    ICaptureParam& param = control.GetControlledParam();
    const double value = param.GetValue();
    // Fractions of a step, as from a finely divided wheel, are not forced on to the next whole
    // number.
    const bool isStuck = param.GetInfo().GetType() == Objects::kInteger && std::abs(steps) >= 1.0 &&
                         control.ViewPositionToValue(position) == value;
    if (!isStuck) return control.SetPosition(position);
    // On a curved scale, the next position can stand for the same whole number.
    const double next = (way > 0.0) == control.IsReversed() ? -1.0 : 1.0;
    // The end of the scale in the direction of the move. At value 9 with the end at 10, one whole
    // number is left and 10 is set; at 10, nothing happens.
    const double end = control.ViewPositionToValue(way > 0.0 ? 1.0 : 0.0);
    // This sets the parameter directly and not through the control, so the enabled state has to be
    // checked here.
    if (control.IsEnabled() && (end - value) * next >= 1.0) param.SetValue(value + next);
}

void CTurnedParam::BeginDrag() {
    startPosition_ = control.GetPosition();
    hasMoved_ = false;
}

void CTurnedParam::Drag(double pixels, bool fine) {
    const double step = GetStep();
    // Both are divisors below.
    if (pixelRange == 0.0 || step == 0.0) return;
    const double way = pixels * GetScale(fine) / pixelRange;
    // The value may lie between two positions. Do not round it if the mouse only slips during a
    // click, even if a single pixel is enough to reach another position.
    const bool reachesNext = std::floor(way / step + 0.5) != 0.0;
    // With a step of 0.1, a way of 0.04 reaches no other position, but 0.06 does. Once set, the
    // flag stays until the next BeginDrag, so the user can also drag back to the start.
    hasMoved_ = hasMoved_ || (reachesNext && std::abs(pixels) > 1.0);
    if (hasMoved_) gesture.Make([&] { control.SetPosition(startPosition_ + way); });
}

bool IsControlCharacter(char character) {
    // strchr also finds the terminating zero of the string, so character 0 must be ruled out
    // first.
    return character != 0 && std::strchr("+-DdEe", character) != nullptr;
}

// A result of 0 means that the key does not turn the knob. FilterKey, OnKey and OnKeyUp rely on
// this.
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
    // Plus raises the value, not the position, so on a reversed control it steps by -1. The arrow
    // keys follow the position instead.
    return (character == '+') == control.IsReversed() ? -1 : 1;
}

void TurnByWheel(const GUI::IMouseWheelEvent& event, CTurnedParam& param) {
    // No release follows a wheel event, so the fine mode is ended here, after the move that uses
    // it.
    param.gesture.Make(
        [&] { param.control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { param.MoveBySteps(event.GetWheelDelta()); },
        [&] { param.control.SetFineMode(false); });
}

// The mouse.

void CParamKnobMouseControl::Anchor(const Core::C2DPoint& point) {
    // The pointer's origin and the start position belong together: Drag adds the distance from the
    // one to the other.
    origin_ = point;
    param_.BeginDrag();
}

void CParamKnobMouseControl::BeginDrag(const Core::C2DPoint& point) {
    last_ = point;
    Anchor(point);
    // The caller has already set the fine mode for this press, so the first drag event does not
    // see a change unless Shift changes.
    wasFine_ = param_.control.IsFineMode();
    param_.gesture.Hold(CGesture::kLeftButton, [&] { state_.SetPushed(true); });
}

void CParamKnobMouseControl::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    const bool resets = event.IsModifierPressed(EModifierKey::kAlt);
    alive_.WhileAlive(
        [&] { param_.control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { resets ? param_.Reset() : BeginDrag(event.GetPositionOnScreen()); },
        [&] { CMouseTarget::OnLeftButtonDown(event); });
}

void CParamKnobMouseControl::OnLeftButtonUp(const GUI::IMouseEvent& event) {
    alive_.WhileAlive(
        [&] { param_.control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { state_.SetPushed(false); }, [&] { param_.gesture.Release(CGesture::kLeftButton); },
        [&] { CMouseTarget::OnLeftButtonUp(event); });
}

void CParamKnobMouseControl::OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) {
    alive_.WhileAlive([&] { CMouseTarget::OnLeftButtonDoubleClick(event); },
                      [&] { fineEdit_.Open(event.GetPosition()); });
}

void CParamKnobMouseControl::OnRightButtonDown(const GUI::IMouseEvent& event) {
    alive_.WhileAlive(
        [&] {
            // The reset happens on the press, but its gesture lasts until the right button is
            // released.
            param_.gesture.Hold(CGesture::kRightButton, [&] { param_.control.ResetToDefault(); });
        },
        [&] { CMouseTarget::OnRightButtonDown(event); });
}

void CParamKnobMouseControl::OnRightButtonUp(const GUI::IMouseEvent& event) {
    alive_.WhileAlive([&] { param_.gesture.Release(CGesture::kRightButton); },
                      [&] { CMouseTarget::OnRightButtonUp(event); });
}

void CParamKnobMouseControl::Drag(const Core::C2DPoint& point) {
    // If the scale changes, the drag starts again at the last point, so that the knob does not
    // jump.
    if (Core::Change(wasFine_, param_.control.IsFineMode())) Anchor(last_);
    // Only now, since a new anchor needs the point of the previous event.
    last_ = point;
    // Rightwards or upwards counts as positive: from row 200 to row 180 is a drag of 20.
    param_.Drag(horizontal_ ? point.GetX() - origin_.GetX() : origin_.GetY() - point.GetY(),
                wasFine_);
}

void CParamKnobMouseControl::OnMouseDrag(const GUI::IMouseEvent& event) {
    // Without a held drag, the event ends here and the next target gets nothing.
    if (!param_.gesture.IsHeldBy(CGesture::kLeftButton)) return;
    // Only the knob handles the drag: the next target gets `OnMouseMove` instead.
    alive_.WhileAlive(
        [&] { param_.control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { Drag(event.GetPositionOnScreen()); }, [&] { CMouseTarget::OnMouseMove(event); });
}

void CParamKnobMouseControl::OnMouseWheel(const GUI::IMouseWheelEvent& event) {
    alive_.WhileAlive([&] { TurnByWheel(event, param_); },
                      [&] { CMouseTarget::OnMouseWheel(event); });
}

// The keyboard.

bool CParamKnobKeyboardControl::FilterKey(const IKeyEvent& event) {
    const auto key = event.GetKey();
    // Shift is taken as well, because pressing or releasing it switches the fine mode in OnKeyDown
    // and OnKeyUp.
    const bool isTaken =
        key == IKeyEvent::kCharacter
            ? IsControlCharacter(event.GetCharacter())
            : key == IKeyEvent::kShift || GetStepsOfKey(key, param_.control) != 0.0;
    return isTaken || CKeyboardTarget::FilterKey(event);
}

void CParamKnobKeyboardControl::OnCharacter(char character, int repeatCount) {
    // Characters have no key-up, so each one is a gesture of its own.
    if (const int steps = GetStepsOfCharacter(character, param_.control)) {
        // The factor 1.0 makes this a product of doubles, which cannot overflow like one of
        // integers.
        param_.gesture.Make([&] { param_.MoveBySteps(1.0 * steps * repeatCount); });
    } else if (character == 'D' || character == 'd') {
        param_.Reset();
    } else if (character == 'E' || character == 'e') {
        fineEdit_.Open({});
    }
}

void CParamKnobKeyboardControl::OnKey(const IKeyEvent& event) {
    if (event.GetKey() == IKeyEvent::kCharacter) {
        OnCharacter(event.GetCharacter(), event.GetRepeatCount());
    } else if (const double steps = GetStepsOfKey(event.GetKey(), param_.control)) {
        // A key that repeats while it is down stays within the gesture, which OnKeyUp or
        // OnKillFocus ends.
        param_.gesture.Hold(CGesture::kKey,
                            [&] { param_.MoveBySteps(steps * event.GetRepeatCount()); });
    }
}

void CParamKnobKeyboardControl::OnKeyDown(const IKeyEvent& event) {
    alive_.WhileAlive(
        [&] { param_.control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { OnKey(event); }, [&] { CKeyboardTarget::OnKeyDown(event); });
}

void CParamKnobKeyboardControl::OnKeyUp(const IKeyEvent& event) {
    alive_.WhileAlive(
        [&] { param_.control.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] {
            // Other keys, such as Shift, must not end the gesture of a step key that is still
            // down.
            if (GetStepsOfKey(event.GetKey(), param_.control) == 0.0) return;
            param_.gesture.Release(CGesture::kKey);
        },
        [&] { CKeyboardTarget::OnKeyUp(event); });
}

void CParamKnobKeyboardControl::OnKillFocus(const GUI::IEvent& event) {
    // The key-up goes elsewhere.
    alive_.WhileAlive([&] { param_.gesture.Release(CGesture::kKey); },
                      [&] { CKeyboardTarget::OnKillFocus(event); });
}

}  // namespace Orvel::DataModel::GUIWidgets
