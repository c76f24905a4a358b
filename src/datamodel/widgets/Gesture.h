#pragma once

#include "core/system/AliveMark.h"
#include "datamodel/controls/ParamControl.h"

namespace Orvel::DataModel::GUIWidgets {

/// A widget's gesture on its parameter, which is held by mouse buttons and keys. The first holder
/// begins the gesture, the last one to release it ends it, and all changes in between belong to it.
/// Listeners may destroy the widget.
class CGesture {
public:
    enum EHolder { kLeftButton = 1, kRightButton = 2, kKey = 4, kReset = 8 };

    explicit CGesture(Core::ICapture& capture) : capture_(capture) {}

    /// `steps` change the parameter as part of the gesture.
    template <class... TStep>
    void Hold(EHolder holder, TStep... steps) {
        holders_ |= holder;
        Make(steps...);
    }
    /// Does nothing if `holder` does not hold the gesture.
    void Release(EHolder holder) {
        if (!IsHeldBy(holder)) return;
        holders_ &= ~holder;
        if (holders_ == 0) capture_.EndCapture();
    }
    bool IsHeldBy(EHolder holder) const { return holders_ & holder; }

    /// Makes one change, such as a notch of the wheel, as part of the gesture being held, or else
    /// as its own gesture. If other code has ended the held gesture, it begins again.
    template <class... TStep>
    void Make(TStep... steps) {
        alive_.WhileAlive([&] { capture_.BeginCapture(); }, steps...,
                          [&] {
                              if (holders_ == 0) capture_.EndCapture();
                          });
    }

private:
    Core::ICapture& capture_;
    int holders_ = 0;
    System::CAliveMark alive_;
};

/// A parameter that the user changes as if turning a knob.
struct CTurnedParam {
    CTurnedParam(ICaptureParam& param, double pixels) : control(param), pixelRange(pixels) {}

    void MoveBySteps(double steps);
    /// Call this when a drag begins, and when it changes between normal and fine mode.
    void BeginDrag();
    /// `pixels` is the distance since `BeginDrag`.
    void Drag(double pixels, bool fine);
    /// Resets the parameter to its default.
    void Reset() {
        gesture.Make([&] { control.ResetToDefault(); });
    }

    Controls::CParamControl control;
    CGesture gesture{control};
    double pixelRange;  // length of a drag through the whole range; 0 disables drags

private:
    /// Returns the factor for the length of a drag, which is smaller in fine mode.
    double GetScale(bool fine) const { return fine ? 1.0 / control.GetFineFactor() : 1.0; }
    /// Returns the distance between two positions or, for a continuous parameter, the part of its
    /// range that one pixel stands for. Returns 0 if there is no other position.
    double GetStep() const;

    double startPosition_ = 0.0;  // where the drag began
    bool hasMoved_ = false;       // the drag has reached another position
};

}  // namespace Orvel::DataModel::GUIWidgets
