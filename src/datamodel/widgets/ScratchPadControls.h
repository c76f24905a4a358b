#pragma once

#include "datamodel/widgets/FineEditDialogs.h"
#include "datamodel/widgets/Gesture.h"
#include "gui/KeyboardTarget.h"
#include "gui/MouseTarget.h"

namespace Orvel::DataModel::GUIWidgets {

/// The parameters of a pad. x and y follow the directions of the screen. The wheel, "+" and "-"
/// change z.
struct CPadAxes {
    CPadAxes(ICaptureParam& xParam, ICaptureParam& yParam, ICaptureParam& zParam)
        : x(xParam, kPixelRange), y(yParam, kPixelRange), z(zParam, kPixelRange) {}

    // These call `action` for one parameter after the other, until a listener destroys the pad.

    template <class TAction>
    void ForXAndY(TAction action) {
        alive.WhileAlive([&] { action(x); }, [&] { action(y); });
    }
    template <class TAction>
    void ForEach(TAction action) {
        alive.WhileAlive([&] { ForXAndY(action); }, [&] { action(z); });
    }

    void SetFineMode(bool fine) {
        ForEach([=](CTurnedParam& axis) { axis.control.SetFineMode(fine); });
    }
    /// Resets all three parameters to their defaults, in one gesture.
    void Reset();

    CTurnedParam x;
    CTurnedParam y;
    CTurnedParam z;
    System::CAliveMark alive;

private:
    static constexpr double kPixelRange = 40.0;
};

/// Changes x and y by drags with the left button, which may leave the pad. The right button, or Alt
/// and the left one, reset all three parameters to their defaults. A double click opens the dialog
/// for z.
class CScratchPadMouseControl : public GUI::CMouseTarget {
public:
    CScratchPadMouseControl(GUI::IMouseTarget* next, CPadAxes& axes, CFineEdit& fineEdit)
        : CMouseTarget(next), axes_(axes), fineEdit_(fineEdit) {}

    void OnLeftButtonDown(const GUI::IMouseEvent& event) override;
    void OnLeftButtonUp(const GUI::IMouseEvent& event) override;
    void OnLeftButtonDoubleClick(const GUI::IMouseEvent& event) override;
    void OnRightButtonDown(const GUI::IMouseEvent& event) override;
    void OnRightButtonUp(const GUI::IMouseEvent& event) override;
    void OnMouseDrag(const GUI::IMouseEvent& event) override;
    void OnMouseWheel(const GUI::IMouseWheelEvent& event) override;

private:
    bool IsFine() const { return axes_.x.control.IsFineMode() || axes_.y.control.IsFineMode(); }
    void BeginDrag(const GUI::IMouseEvent& event);
    void Drag(const Core::C2DPoint& point);
    /// Stores where a drag begins, or where it continues in another scale.
    void Anchor();

    CPadAxes& axes_;
    CFineEdit& fineEdit_;
    bool wasFine_ = false;  // at the last event of the drag
    Core::C2DPoint origin_;
    Core::C2DPoint last_;
};

/// Changes x and y with the arrow keys, y also with Page Up and Page Down, and z with "+" and "-".
/// "D" resets all three parameters to their defaults, and "E" opens the dialog for z.
class CScratchPadKeyboardControl : public GUI::CKeyboardTarget {
public:
    CScratchPadKeyboardControl(GUI::IKeyboardTarget* next, CPadAxes& axes, CFineEdit& fineEdit)
        : CKeyboardTarget(next), axes_(axes), fineEdit_(fineEdit) {}

    void OnKeyDown(const GUI::IKeyEvent& event) override;
    void OnKeyUp(const GUI::IKeyEvent& event) override;
    bool FilterKey(const GUI::IKeyEvent& event) override;
    void OnKillFocus(const GUI::IEvent& event) override;

private:
    void OnKey(const GUI::IKeyEvent& event);
    void OnCharacter(char character, int repeatCount);
    void ReleaseKeys();

    CPadAxes& axes_;
    CFineEdit& fineEdit_;
};

}  // namespace Orvel::DataModel::GUIWidgets
