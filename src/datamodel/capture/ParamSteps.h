#pragma once

#include "core/system/AliveMark.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/objects/ParamInfo.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Orvel::DataModel::Objects {

/// Moves a number by steps. If an integer drops the decimals of its new value, these are added to
/// the next step: otherwise, small steps would have no effect.
class CParamSteps {
public:
    void Move(ICaptureParam& target, double step) {
        const double value = target.GetValue() + step + std::exchange(dropped_, 0.0);
        alive_.WhileAlive([&] { target.SetValue(value); },
                          [&] { dropped_ = FindDroppedDecimals(target, value); });
    }
    /// Call this when other code may have set the number or connected another one.
    void Restart() { dropped_ = 0.0; }

private:
    static double FindDroppedDecimals(const ICaptureParam& target, double value) {
        const IConstParamInfo& range = target.GetInfo();
        // Other numbers may be limited to a whole number, or rounded, such as a knob's position.
        if (range.GetType() != kInteger) return 0.0;
        const double limited = std::min(std::max(range.GetMin(), value), range.GetMax());
        double whole = 0.0;
        const double decimals = std::modf(value, &whole);
        const double taken = target.GetValue();
        return taken == whole && taken != limited ? decimals : 0.0;
    }

    double dropped_ = 0.0;
    System::CAliveMark alive_;  // a listener may destroy this object
};

}  // namespace Orvel::DataModel::Objects
