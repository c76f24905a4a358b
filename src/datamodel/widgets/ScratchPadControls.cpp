#include "datamodel/widgets/ScratchPadControls.h"

#include "core/Change.h"
#include "datamodel/widgets/ParamKnobControls.h"

namespace Orvel::DataModel::GUIWidgets {

using GUI::EModifierKey;
using GUI::IKeyEvent;

void CPadAxes::SetFineMode(bool fine) {
    for (CPadAxis* const axis : {&x, &y, &z}) axis->control.SetFineMode(fine);
}

void CPadAxes::Reset() {
    for (CPadAxis* const axis : {&x, &y, &z}) {
        axis->gesture.Make([&] { axis->control.ResetToDefault(); });
    }
}

// The mouse.

void CScratchPadMouseControl::Anchor() {
    origin_ = last_;
    startX_ = axes_.x.control.GetPosition();
    startY_ = axes_.y.control.GetPosition();
}

void CScratchPadMouseControl::OnLeftButtonDown(const GUI::IMouseEvent& event) {
    if (event.IsModifierPressed(EModifierKey::kAlt)) {
        axes_.Reset();
    } else {
        const bool fine = event.IsModifierPressed(EModifierKey::kShift);
        for (CPadAxis* const axis : {&axes_.x, &axes_.y}) {
            axis->control.SetFineMode(fine);
            axis->gesture.Hold(CGesture::kLeftButton);
        }
        last_ = event.GetPosition();
        wasFine_ = IsFine();
        Anchor();
    }
    CMouseTarget::OnLeftButtonDown(event);
}

void CScratchPadMouseControl::OnLeftButtonUp(const GUI::IMouseEvent& event) {
    const bool fine = event.IsModifierPressed(EModifierKey::kShift);
    for (CPadAxis* const axis : {&axes_.x, &axes_.y}) {
        axis->gesture.Release(CGesture::kLeftButton);
        axis->control.SetFineMode(fine);
    }
    CMouseTarget::OnLeftButtonUp(event);
}

void CScratchPadMouseControl::OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) {
    CMouseTarget::OnLeftButtonDoubleClick(event);
    fineEdit_.Open(event.GetPosition());
}

void CScratchPadMouseControl::OnRightButtonDown(const GUI::IMouseEvent& event) {
    for (CPadAxis* const axis : {&axes_.x, &axes_.y, &axes_.z}) {
        axis->gesture.Hold(CGesture::kRightButton);
        axis->control.ResetToDefault();
    }
    CMouseTarget::OnRightButtonDown(event);
}

void CScratchPadMouseControl::OnRightButtonUp(const GUI::IMouseEvent& event) {
    for (CPadAxis* const axis : {&axes_.x, &axes_.y, &axes_.z}) {
        axis->gesture.Release(CGesture::kRightButton);
    }
    CMouseTarget::OnRightButtonUp(event);
}

void CScratchPadMouseControl::OnMouseDrag(const GUI::IMouseEvent& event) {
    if (axes_.x.gesture.IsHeldBy(CGesture::kLeftButton)) {
        const bool fine = event.IsModifierPressed(EModifierKey::kShift);
        axes_.x.control.SetFineMode(fine);
        axes_.y.control.SetFineMode(fine);
        // Another scale counts from here on, so that nothing jumps.
        if (Core::Change(wasFine_, IsFine())) Anchor();
        last_ = event.GetPosition();
        const auto drag = [](CPadAxis& axis, double way, double start) {
            if (axis.pixelRange == 0.0) return;
            axis.control.SetPosition(way / axis.pixelRange * GetFineScale(axis.control) + start);
        };
        drag(axes_.x, 1.0 * last_.GetX() - origin_.GetX(), startX_);
        drag(axes_.y, 1.0 * origin_.GetY() - last_.GetY(), startY_);
    }
    CMouseTarget::OnMouseDrag(event);
}

void CScratchPadMouseControl::OnMouseWheel(const GUI::IMouseWheelEvent& event) {
    TurnByWheel(event, axes_.z.control, axes_.z.gesture, axes_.z.pixelRange);
    CMouseTarget::OnMouseWheel(event);
}

// The keyboard.

bool CScratchPadKeyboardControl::FilterKey(const IKeyEvent& event) {
    const bool isTaken = event.GetKey() == IKeyEvent::kCharacter
                             ? IsControlCharacter(event.GetCharacter())
                             : GetStepsOfKey(event.GetKey(), axes_.x.control) != 0.0;
    return isTaken || CKeyboardTarget::FilterKey(event);
}

void CScratchPadKeyboardControl::OnCharacter(char character, int repeatCount) {
    CPadAxis& z = axes_.z;
    if (const int steps = GetStepsOfCharacter(character, z.control)) {
        z.gesture.Make([&] { MoveBySteps(z.control, z.pixelRange, 1.0 * steps * repeatCount); });
    } else if (character == 'D' || character == 'd') {
        for (CPadAxis* const axis : {&axes_.x, &axes_.y, &z}) axis->control.ResetToDefault();
    } else if (character == 'E' || character == 'e') {
        fineEdit_.OpenInMiddle();
    }
}

void CScratchPadKeyboardControl::OnKeyDown(const IKeyEvent& event) {
    axes_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    const auto key = event.GetKey();
    CPadAxis& axis = key == IKeyEvent::kLeft || key == IKeyEvent::kRight ? axes_.x : axes_.y;
    if (key == IKeyEvent::kCharacter) {
        OnCharacter(event.GetCharacter(), event.GetRepeatCount());
    } else if (const double steps = GetStepsOfKey(key, axis.control)) {
        axis.gesture.Hold(CGesture::kKey);
        MoveBySteps(axis.control, axis.pixelRange, steps * event.GetRepeatCount());
    }
    CKeyboardTarget::OnKeyDown(event);
}

void CScratchPadKeyboardControl::ReleaseKeys() {
    axes_.x.gesture.Release(CGesture::kKey);
    axes_.y.gesture.Release(CGesture::kKey);
}

void CScratchPadKeyboardControl::OnKeyUp(const IKeyEvent& event) {
    if (GetStepsOfKey(event.GetKey(), axes_.x.control) != 0.0) ReleaseKeys();
    axes_.SetFineMode(event.IsModifierPressed(EModifierKey::kShift));
    CKeyboardTarget::OnKeyUp(event);
}

void CScratchPadKeyboardControl::OnKillFocus(const GUI::IEvent& event) {
    ReleaseKeys();  // the key comes up elsewhere
    CKeyboardTarget::OnKillFocus(event);
}

}  // namespace Orvel::DataModel::GUIWidgets
