#pragma once

#include "core/Numbers.h"
#include "datamodel/widgets/AxisSteps.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Orvel::DataModel::GUIWidgets {

/// Where a curve is sampled, in pixels along its x axis: at the steps of the axis, if it has some.
struct CCurveSamples {
    /// `length` counts the pixels of the axis, and `rate` the samples for each of them.
    CCurveSamples(const Controls::IParamViewerConfig& axis, int length, float rate) {
        const double positions = axis.GetVisiblePositionsCount();
        if (positions == -1.0) {
            count = Core::LimitToInt(static_cast<float>(length) * rate + 0.5f);
            distance = 1.0 / rate;
            return;
        }
        const CAxisSteps steps(axis, positions, std::numeric_limits<double>::infinity());
        // The line comes from a step before the visible ones, and goes on to one behind them.
        const double more = steps.distance * 0.999;
        const double first = steps.GetFirst(-more);
        count = Core::LimitToInt(steps.GetLast(1.0 + more) - first + 1.0);
        start = steps.GetPosition(first) * (length - 1.0);
        distance = steps.distance * (length - 1.0);
    }

    double GetPlace(int index) const { return start + index * distance; }
    /// The first sample behind the column of pixels that this one lies in.
    int GetColumnEnd(int index) const {
        const double edge = std::floor(GetPlace(index) + 0.5) + 0.5;
        const int end = Core::LimitToInt(std::ceil((edge - start) / distance));
        return std::clamp(end, index + 1, count);
    }

    double start = 0.0;
    double distance;
    int count;
};

}  // namespace Orvel::DataModel::GUIWidgets
