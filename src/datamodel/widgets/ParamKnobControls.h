#pragma once

#include "datamodel/widgets/FineEditDialogs.h"
#include "datamodel/widgets/Gesture.h"
#include "datamodel/widgets/WidgetState.h"
#include "gui/KeyboardTarget.h"
#include "gui/MouseTarget.h"

namespace Orvel::DataModel::GUIWidgets {

/// Turns a knob: by the way that the pointer takes with the left button down, wherever it is; by
/// the wheel; and back to the default with the right button, or with Alt and the left one. A double
/// click opens the dialog.
class CParamKnobMouseControl : public GUI::CMouseTarget {
public:
    CParamKnobMouseControl(GUI::IMouseTarget* next, Controls::IParamControl& control,
                           CGesture& gesture, CPushableWidgetState& state, CFineEdit& fineEdit)
        : CMouseTarget(next),
          control_(control),
          gesture_(gesture),
          state_(state),
          fineEdit_(fineEdit) {}

    /// The way for the whole range, in pixels. 0 turns nothing.
    void SetPixelRange(int pixels) { pixelRange_ = pixels; }
    void SetHorizontal(bool horizontal) { horizontal_ = horizontal; }

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;
    void OnLeftButtonUp(const GUI::IMouseEvent& event) override;
    void OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) override;
    void OnRightButtonDown(const GUI::IMouseEvent& event) override;
    void OnRightButtonUp(const GUI::IMouseEvent& event) override;
    void OnMouseDrag(const GUI::IMouseEvent& event) override;
    void OnMouseWheel(const GUI::IMouseWheelEvent& event) override;

protected:
    Controls::IParamControl& GetControl() const { return control_; }

private:
    /// Where a drag begins, or goes on in another scale.
    void Anchor(const Core::C2DPoint& point);
    /// The position for the way from there.
    double GetDraggedPosition(const Core::C2DPoint& point) const;

    Controls::IParamControl& control_;
    CGesture& gesture_;
    CPushableWidgetState& state_;
    CFineEdit& fineEdit_;
    double pixelRange_ = 60.0;
    bool horizontal_ = false;

    bool wasFine_ = false;  // at the last event of the drag
    Core::C2DPoint origin_;
    Core::C2DPoint last_;
    double startPosition_ = 0.0;
};

/// Turns a knob by keys: arrows, Page Up and Page Down, "+" and "-", and back to the default by
/// "D". "E" opens the dialog.
class CParamKnobKeyboardControl : public GUI::CKeyboardTarget {
public:
    CParamKnobKeyboardControl(GUI::IKeyboardTarget* next, Controls::IParamControl& control,
                              CGesture& gesture, CFineEdit& fineEdit)
        : CKeyboardTarget(next), control_(control), gesture_(gesture), fineEdit_(fineEdit) {}

    void SetPixelRange(int pixels) { pixelRange_ = pixels; }

    void OnKeyDown(const GUI::IKeyEvent& event) override;
    void OnKeyUp(const GUI::IKeyEvent& event) override;
    bool FilterKey(const GUI::IKeyEvent& event) override;
    void OnKillFocus(const GUI::IEvent& event) override;

private:
    void OnCharacter(char character, int repeatCount);

    Controls::IParamControl& control_;
    CGesture& gesture_;
    CFineEdit& fineEdit_;
    double pixelRange_ = 60.0;
};

/// Whether a typed character does something to a knob or pad.
bool IsControlCharacter(char character);
/// How many steps a key moves a control, 0 for other keys.
double GetStepsOfKey(GUI::IKeyEvent::EKey key, const Controls::IParamControl& control);
/// The same for "+" and "-", which go up and down on the screen.
int GetStepsOfCharacter(char character, const Controls::IParamControl& control);

/// Turns a control by the wheel, finely with Shift.
void TurnByWheel(const GUI::IMouseWheelEvent& event, Controls::IParamControl& control,
                 CGesture& gesture, double pixelRange);

}  // namespace Orvel::DataModel::GUIWidgets
