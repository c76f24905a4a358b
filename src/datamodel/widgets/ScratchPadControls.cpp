/*
 * Turns mouse and key events into changes of the three parameters in CPadAxes, which both controls
 * share. A button or key holds a gesture on the parameters it changes, and the matching release,
 * or the loss of the focus for keys, lets it go. Any change can reach a listener that destroys the
 * pad, so handlers split their work into steps for WhileAlive, which stops once the pad is gone.
 * Most handlers do their own work first and then pass the event to the base class.
 */
#include "datamodel/widgets/ScratchPadControls.h"

#include "core/Change.h"
#include "datamodel/widgets/ParamKnobControls.h"

namespace Orvel::DataModel::GUIWidgets {

using GUI::EModifierKey;
using GUI::IKeyEvent;

// Holds all three parameters before the first one changes and releases them after the last one
// has, so the three gestures overlap and the resets belong together.
void CPadAxes::Reset() {
    alive.WhileAlive(
        [&] { ForEach([](CTurnedParam& axis) { axis.gesture.Hold(CGesture::kReset); }); },
        [&] { ForEach([](CTurnedParam& axis) { axis.control.ResetToDefault(); }); },
        [&] { ForEach([](CTurnedParam& axis) { axis.gesture.Release(CGesture::kReset); }); });
}

// The mouse.

void CScratchPadMouseControl::Anchor() {
    // Needs last_ to be set, since the distances of the drag are measured from this point on.
    origin_ = last_;
    axes_.x.BeginDrag();
    axes_.y.BeginDrag();
}

// Sets the fine mode before it reads IsFine, so that wasFine_ matches the scale in which the drag
// starts. Screen coordinates are stored because OnMouseDrag passes on screen coordinates too.
void CScratchPadMouseControl::BeginDrag(const GUI::IMouseEvent& event) {
    const bool fine = event.IsModifierPressed(EModifierKey::kShift);
    axes_.alive.WhileAlive(
        [&] {
            axes_.ForXAndY([=](CTurnedParam& axis) {
                axis.gesture.Hold(CGesture::kLeftButton, [&] { axis.control.SetFineMode(fine); });
            });
        },
        [&] {
            last_ = event.GetPositionOnScreen();
            wasFine_ = IsFine();
            Anchor();
        });
}

// With Alt, the left button holds no gesture, so OnMouseDrag changes nothing while the button
// stays down.
void CScratchPadMouseControl::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    const bool resets = event.IsModifierPressed(EModifierKey::kAlt);
    axes_.alive.WhileAlive([&] { resets ? axes_.Reset() : BeginDrag(event); },
                           [&] { CMouseTarget::OnLeftButtonDown(event); });
}

// Ends the gestures first. The fine mode then follows the Shift key as it was at the release.
void CScratchPadMouseControl::OnLeftButtonUp(const GUI::IMouseEvent& event) {
    const bool fine = event.IsModifierPressed(EModifierKey::kShift);
    const auto release = [](CTurnedParam& axis) { axis.gesture.Release(CGesture::kLeftButton); };
    axes_.alive.WhileAlive(
        [&] { axes_.ForXAndY(release); },
        [&] { axes_.ForXAndY([=](CTurnedParam& axis) { axis.control.SetFineMode(fine); }); },
        [&] { CMouseTarget::OnLeftButtonUp(event); });
}

// Unlike the other handlers here, this one lets the base class act first; the dialog opens only if
// the pad has survived that.
void CScratchPadMouseControl::OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) {
    axes_.alive.WhileAlive([&] { CMouseTarget::OnLeftButtonDoubleClick(event); },
                           [&] { fineEdit_.Open(event.GetPosition()); });
}

// Each parameter is reset inside its own gesture, which stays open until the right button goes up.
void CScratchPadMouseControl::OnRightButtonDown(const GUI::IMouseEvent& event) {
    const auto reset = [](CTurnedParam& axis) {
        axis.gesture.Hold(CGesture::kRightButton, [&] { axis.control.ResetToDefault(); });
    };
    axes_.alive.WhileAlive([&] { axes_.ForEach(reset); },
                           [&] { CMouseTarget::OnRightButtonDown(event); });
}

void CScratchPadMouseControl::OnRightButtonUp(const GUI::IMouseEvent& event) {
    const auto release = [](CTurnedParam& axis) { axis.gesture.Release(CGesture::kRightButton); };
    axes_.alive.WhileAlive([&] { axes_.ForEach(release); },
                           [&] { CMouseTarget::OnRightButtonUp(event); });
}

void CScratchPadMouseControl::Drag(const Core::C2DPoint& point) {
    // If the scale changes, the drag starts again at the last point, so that nothing jumps.
    if (Core::Change(wasFine_, IsFine())) Anchor();
    // Has to come after the check above, as Anchor needs the previous point. If Shift goes down
    // with the pointer at x = 110 and the next point is 114, the new drag counts 4 pixels from
    // 110. Below, y is subtracted the other way round, because screen coordinates grow downwards:
    // from 100 up to 80 is +20.
    last_ = point;
    // Both axes move at the same speed, even if only one of them supports the fine mode.
    axes_.alive.WhileAlive([&] { axes_.x.Drag(1.0 * point.GetX() - origin_.GetX(), wasFine_); },
                           [&] { axes_.y.Drag(1.0 * origin_.GetY() - point.GetY(), wasFine_); });
}

void CScratchPadMouseControl::OnMouseDrag(const GUI::IMouseEvent& event) {
    if (!axes_.x.gesture.IsHeldBy(CGesture::kLeftButton)) return CMouseTarget::OnMouseDrag(event);
    // Shift may change during a drag. The mode is set before Drag runs, so that Drag notices the
    // new scale at this very event.
    const bool fine = event.IsModifierPressed(EModifierKey::kShift);
    axes_.alive.WhileAlive(
        [&] { axes_.ForXAndY([=](CTurnedParam& axis) { axis.control.SetFineMode(fine); }); },
        [&] { Drag(event.GetPositionOnScreen()); }, [&] { CMouseTarget::OnMouseDrag(event); });
}

void CScratchPadMouseControl::OnMouseWheel(const GUI::IMouseWheelEvent& event) {
    axes_.alive.WhileAlive([&] { TurnByWheel(event, axes_.z); },
                           [&] { CMouseTarget::OnMouseWheel(event); });
}

// The keyboard.

bool CScratchPadKeyboardControl::FilterKey(const IKeyEvent& event) {
    const bool isTaken = event.GetKey() == IKeyEvent::kCharacter
                             ? IsControlCharacter(event.GetCharacter())
                             : GetStepsOfKey(event.GetKey(), axes_.x.control) != 0.0;
    return isTaken || CKeyboardTarget::FilterKey(event);
}

void CScratchPadKeyboardControl::OnCharacter(char character, int repeatCount) {
    if (const int steps = GetStepsOfCharacter(character, axes_.z.control)) {
        // ReleaseKeys covers only x and y, so z gets a complete gesture at once instead of one
        // held until the key goes up. The factor 1.0 keeps the product with the repeat count out
        // of int arithmetic.
        axes_.z.gesture.Make([&] { axes_.z.MoveBySteps(1.0 * steps * repeatCount); });
    } else if (character == 'D' || character == 'd') {
        axes_.Reset();
    } else if (character == 'E' || character == 'e') {
        fineEdit_.OpenInMiddle();
    }
}

// Left and right go to x, and other keys to y; a key without steps does nothing. The gesture stays
// held while the key repeats, and a repeat count of 3 moves three times as far.
void CScratchPadKeyboardControl::OnKey(const IKeyEvent& event) {
    const auto key = event.GetKey();
    CTurnedParam& axis = key == IKeyEvent::kLeft || key == IKeyEvent::kRight ? axes_.x : axes_.y;
    if (key == IKeyEvent::kCharacter) {
        OnCharacter(event.GetCharacter(), event.GetRepeatCount());
    } else if (const double steps = GetStepsOfKey(key, axis.control)) {
        axis.gesture.Hold(CGesture::kKey,
                          [&] { axis.MoveBySteps(steps * event.GetRepeatCount()); });
    }
}

// The fine mode comes first, so that the key already acts with the Shift state of this event.
void CScratchPadKeyboardControl::OnKeyDown(const IKeyEvent& event) {
    axes_.alive.WhileAlive(
        [&] { axes_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { OnKey(event); }, [&] { CKeyboardTarget::OnKeyDown(event); });
}

void CScratchPadKeyboardControl::ReleaseKeys() {
    axes_.ForXAndY([](CTurnedParam& axis) { axis.gesture.Release(CGesture::kKey); });
}

// The release of one such key ends the gestures of both x and y, even if another is still down.
void CScratchPadKeyboardControl::OnKeyUp(const IKeyEvent& event) {
    axes_.alive.WhileAlive(
        [&] {
            if (GetStepsOfKey(event.GetKey(), axes_.x.control) != 0.0) ReleaseKeys();
        },
        [&] { axes_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift)); },
        [&] { CKeyboardTarget::OnKeyUp(event); });
}

// Without the release, x or y would stay held until the pad sees another key-up.
void CScratchPadKeyboardControl::OnKillFocus(const GUI::IEvent& event) {
    // The key-up goes elsewhere.
    axes_.alive.WhileAlive([&] { ReleaseKeys(); }, [&] { CKeyboardTarget::OnKillFocus(event); });
}

}  // namespace Orvel::DataModel::GUIWidgets
