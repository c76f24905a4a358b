#pragma once

#include "datamodel/controls/ParamControl.h"

namespace Orvel::DataModel::GUIWidgets {

/// Who holds the gesture that a widget makes on its parameter. The first holder begins it, the last
/// to let go ends it, and what happens in between is part of it.
class CGesture {
public:
    enum EHolder { kLeftButton = 1, kRightButton = 2, kKey = 4 };

    explicit CGesture(Core::ICapture& capture) : capture_(capture) {}

    void Hold(EHolder holder) {
        const bool begins = holders_ == 0;
        holders_ |= holder;
        if (begins) capture_.BeginCapture();
    }
    /// Does nothing for who does not hold it. The widget may be gone afterwards.
    void Release(EHolder holder) {
        if (!IsHeldBy(holder)) return;
        holders_ &= ~holder;
        if (holders_ == 0) capture_.EndCapture();
    }
    bool IsHeldBy(EHolder holder) const { return holders_ & holder; }

    /// A change that is over at once, such as a notch of the wheel.
    template <class TChange>
    void Make(TChange change) {
        const bool isWhole = holders_ == 0;
        if (isWhole) capture_.BeginCapture();
        change();
        if (isWhole) capture_.EndCapture();
    }

private:
    Core::ICapture& capture_;
    int holders_ = 0;
};

/// The distance between two positions of the control, or for a continuous one what a pixel is of
/// the whole range; 0 when there is no other position.
double GetPositionStep(const Controls::IParamControl& control, double pixelRange);

/// The part of a pixel's way that counts: less in fine mode.
inline double GetFineScale(const Controls::IParamControl& control) {
    return control.IsFineMode() ? 1.0 / control.GetFineFactor() : 1.0;
}

void MoveBySteps(Controls::IParamControl& control, double pixelRange, double steps);

}  // namespace Orvel::DataModel::GUIWidgets
