#pragma once

#include "datamodel/controls/ParamViewerConfig.h"

#include <algorithm>
#include <cmath>

namespace Orvel::DataModel::GUIWidgets {

/// The steps of an axis, at equal distances from the place of its default. They are numbered from
/// there.
struct CAxisSteps {
    /// `count` is that of the visible positions. No step lies closer to the next than a pixel, of
    /// which there are `length` from position 0 to 1.
    CAxisSteps(const Controls::IParamViewerConfig& config, double count, double length)
        : origin(config.GetDefaultPosition(false)) {
        // A logarithmic axis has no place for 0, and counts from its start then.
        if (!std::isfinite(origin)) origin = config.GetStartPosition(false);
        if (count > 1.0 && length > 0.0) distance = std::max(1.0 / (count - 1.0), 1.0 / length);
    }

    double GetPosition(double number) const { return origin + number * distance; }
    /// The number of the first step from a position on.
    double GetFirst(double from) const { return std::ceil((from - origin) / distance); }
    /// That of the last one up to a position.
    double GetLast(double to) const { return std::floor((to - origin) / distance); }
    /// Calls for every step from one position to another, with its number and its position.
    template <class TAction>
    void ForEach(double from, double to, TAction action) const {
        if (distance == 0.0) return;
        const double last = GetLast(to);
        // So far from the default that numbers have gaps there are no steps.
        for (double i = GetFirst(from); i <= last && i + 1 > i; ++i) {
            action(i, GetPosition(i));
        }
    }

    double origin;
    double distance = 0.0;  // 0 when the axis has no steps
};

}  // namespace Orvel::DataModel::GUIWidgets
