#include "datamodel/capture/CaptureParam.h"

#include <algorithm>

namespace Orvel::DataModel::Objects {

void CCaptureParam::SetValue(double value) {
    const std::weak_ptr<void> alive = alive_.Watch();
    // In this order not-a-number gives the minimum, and a reversed range its maximum.
    if (value_.Set(std::min(std::max(GetInfo().GetMin(), value), GetInfo().GetMax()))) {
        NotifyValueChanged();
    }
    if (!alive.expired()) valueSet_.Notify();
}

}  // namespace Orvel::DataModel::Objects
