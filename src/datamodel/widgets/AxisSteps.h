#pragma once

#include "datamodel/controls/ParamViewerConfig.h"

#include <algorithm>
#include <cmath>

namespace Orvel::DataModel::GUIWidgets {

/// The steps of an axis, at equal distances. Step 0 is at the position of the axis's default value.
struct CAxisSteps {
    /// `count` is the number of visible positions, and `length` the number of pixels from position
    /// 0 to 1. Steps are at least one pixel apart.
    CAxisSteps(const Controls::IParamViewerConfig& config, double count, double length)
        : origin(config.GetDefaultPosition(false)) {
        // A logarithmic axis has no position for 0. If 0 is the default, step 0 is at the start of
        // the axis.
        if (!std::isfinite(origin)) origin = config.GetStartPosition(false);
        if (count > 1.0 && length > 0.0) distance = std::max(1.0 / (count - 1.0), 1.0 / length);
    }

    double GetPosition(double number) const { return origin + number * distance; }
    /// Returns the number of the first step at or after a position.
    double GetFirst(double from) const { return std::ceil((from - origin) / distance); }
    /// Returns the number of the last step at or before a position.
    double GetLast(double to) const { return std::floor((to - origin) / distance); }
    /// Calls `action` with the number and the position of each step in [from, to].
    template <class TAction>
    void ForEach(double from, double to, TAction action) const {
        if (distance == 0.0) return;
        const double last = GetLast(to);
        // Stops at numbers so large that adding 1 no longer changes them.
        for (double i = GetFirst(from); i <= last && i + 1 > i; ++i) {
            action(i, GetPosition(i));
        }
    }

    double origin;
    double distance = 0.0;  // 0 if the axis has no steps
};

}  // namespace Orvel::DataModel::GUIWidgets
