#pragma once

#include "datamodel/widgets/FineEditDialogs.h"
#include "datamodel/widgets/Gesture.h"
#include "datamodel/widgets/WidgetState.h"
#include "gui/KeyboardTarget.h"
#include "gui/MouseTarget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Turns a knob with the mouse: by drags with the left button, which may leave the widget, and by
/// the wheel. The right button, or Alt and the left one, reset it to its default. A double click
/// opens a dialog in which the user types the value.
class CParamKnobMouseControl : public GUI::CMouseTarget {
public:
    CParamKnobMouseControl(GUI::IMouseTarget* next, CTurnedParam& param,
                           CPushableWidgetState& state, CFineEdit& fineEdit)
        : CMouseTarget(next), param_(param), state_(state), fineEdit_(fineEdit) {}

    void SetHorizontal(bool horizontal) { horizontal_ = horizontal; }

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;
    void OnLeftButtonUp(const GUI::IMouseEvent& event) override;
    void OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) override;
    void OnRightButtonDown(const GUI::IMouseEvent& event) override;
    void OnRightButtonUp(const GUI::IMouseEvent& event) override;
    void OnMouseDrag(const GUI::IMouseEvent& event) override;
    void OnMouseWheel(const GUI::IMouseWheelEvent& event) override;

private:
    void BeginDrag(const Core::C2DPoint& point);
    void Drag(const Core::C2DPoint& point);
    /// Stores where a drag begins, or where it continues in another scale.
    void Anchor(const Core::C2DPoint& point);

    CTurnedParam& param_;
    CPushableWidgetState& state_;
    CFineEdit& fineEdit_;
    bool horizontal_ = false;

    bool wasFine_ = false;  // at the last event of the drag
    Core::C2DPoint origin_;
    Core::C2DPoint last_;
    System::CAliveMark alive_;
};

/// Turns a knob with the arrow keys, Page Up, Page Down, "+" and "-". "D" resets it to its default,
/// and "E" opens a dialog in which the user types the value.
class CParamKnobKeyboardControl : public GUI::CKeyboardTarget {
public:
    CParamKnobKeyboardControl(GUI::IKeyboardTarget* next, CTurnedParam& param, CFineEdit& fineEdit)
        : CKeyboardTarget(next), param_(param), fineEdit_(fineEdit) {}

    void OnKeyDown(const GUI::IKeyEvent& event) override;
    void OnKeyUp(const GUI::IKeyEvent& event) override;
    bool FilterKey(const GUI::IKeyEvent& event) override;
    void OnKillFocus(const GUI::IEvent& event) override;

private:
    void OnKey(const GUI::IKeyEvent& event);
    void OnCharacter(char character, int repeatCount);

    CTurnedParam& param_;
    CFineEdit& fineEdit_;
    System::CAliveMark alive_;
};

/// Returns whether knobs and pads react to a typed character.
bool IsControlCharacter(char character);
/// Returns by how many steps a key moves a control, or 0 for other keys.
double GetStepsOfKey(GUI::IKeyEvent::EKey key, const Controls::IParamControl& control);
/// Like `GetStepsOfKey`, but for "+" and "-", which raise and lower the value, even if the control
/// is reversed.
int GetStepsOfCharacter(char character, const Controls::IParamControl& control);

/// Turns a parameter with the mouse wheel, in small steps if Shift is pressed.
void TurnByWheel(const GUI::IMouseWheelEvent& event, CTurnedParam& param);

}  // namespace Orvel::DataModel::GUIWidgets
