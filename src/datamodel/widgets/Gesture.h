#pragma once

#include "core/system/AliveMark.h"
#include "datamodel/controls/ParamControl.h"

namespace Orvel::DataModel::GUIWidgets {

/// Who holds the gesture that a widget makes on its parameter. The first holder begins it, the last
/// to let go ends it, and what happens in between is part of it. Whoever hears of that may destroy
/// the widget.
class CGesture {
public:
    enum EHolder { kLeftButton = 1, kRightButton = 2, kKey = 4, kReset = 8 };

    explicit CGesture(Core::ICapture& capture) : capture_(capture) {}

    /// The steps are a change that comes with it.
    template <class... TStep>
    void Hold(EHolder holder, TStep... steps) {
        holders_ |= holder;
        Make(steps...);
    }
    /// Does nothing for who does not hold it.
    void Release(EHolder holder) {
        if (!IsHeldBy(holder)) return;
        holders_ &= ~holder;
        if (holders_ == 0) capture_.EndCapture();
    }
    bool IsHeldBy(EHolder holder) const { return holders_ & holder; }

    /// A change that is over at once, such as a notch of the wheel, or one of many by a holder.
    /// When others have ended the gesture meanwhile, as a dialog does, it begins anew.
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

/// A parameter that the user turns.
struct CTurnedParam {
    CTurnedParam(ICaptureParam& param, double pixels) : control(param), pixelRange(pixels) {}

    void MoveBySteps(double steps);
    /// Back to its default.
    void Reset() {
        gesture.Make([&] { control.ResetToDefault(); });
    }
    /// The part of a pixel's way that counts.
    double GetScale(bool fine) const { return fine ? 1.0 / control.GetFineFactor() : 1.0; }

    Controls::CParamControl control;
    CGesture gesture{control};
    double pixelRange;  // the way for the whole range; 0 turns nothing

private:
    /// The distance between two positions, or for a continuous parameter what a pixel is of the
    /// whole range; 0 when there is no other position.
    double GetStep() const;
};

}  // namespace Orvel::DataModel::GUIWidgets
