#include "datamodel/capture/CaptureParam.h"

#include <algorithm>

namespace Orvel::DataModel::Objects {

void CCaptureParam::SetValue(double value) {
    const std::weak_ptr<void> alive = alive_.Watch();
    // Unlike `std::clamp`, this turns NaN into the minimum, and returns the maximum if the range is
    // reversed.
    if (value_.Set(std::min(std::max(GetInfo().GetMin(), value), GetInfo().GetMax()))) {
        NotifyValueChanged();
    }
    if (!alive.expired()) valueSet_.Notify();
}

}  // namespace Orvel::DataModel::Objects
