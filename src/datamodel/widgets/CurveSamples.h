#pragma once

#include "core/Numbers.h"
#include "datamodel/widgets/AxisSteps.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Orvel::DataModel::GUIWidgets {

/// The places where a curve is sampled, in pixels along its x axis. If the axis has steps, the
/// curve is sampled there.
struct CCurveSamples {
    /// `length` is the number of pixels of the axis, and `rate` the number of samples per pixel.
    CCurveSamples(const Controls::IParamViewerConfig& axis, int length, float rate) {
        const double positions = axis.GetVisiblePositionsCount();
        if (positions == -1.0) {
            count = Core::LimitToInt(static_cast<float>(length) * rate + 0.5f);
            distance = 1.0 / rate;
            return;
        }
        const CAxisSteps steps(axis, positions, std::numeric_limits<double>::infinity());
        // The line needs one step outside on each side, so that it reaches the edges.
        const double more = steps.distance * 0.999;
        const double first = steps.GetFirst(-more);
        count = Core::LimitToInt(steps.GetLast(1.0 + more) - first + 1.0);
        start = steps.GetPosition(first) * (length - 1.0);
        distance = steps.distance * (length - 1.0);
    }

    double GetPlace(int index) const { return start + index * distance; }
    /// Returns the index of the first sample after the column of pixels that contains sample
    /// `index`.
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
