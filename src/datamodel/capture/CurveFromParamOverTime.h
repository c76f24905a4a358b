#pragma once

#include "datamodel/capture/RecordedValue.h"
#include "datamodel/objects/CurveInfo.h"
#include "math/SweptValues.h"

namespace Orvel::DataModel::Objects {

/// Records a number, and shows its last seconds as a curve.
class CCurveFromParamOverTime
    : public TRecordedValue<IConstCaptureParam, const Math::IFunction&, IConstCurveInfo, CCurveInfo,
                            Math::CSweptValues> {
public:
    CCurveFromParamOverTime(IConstCaptureParam& source, System::ITimerProvider* timers);

    void SetSource(IConstCaptureParam& source);
    /// Keeps the recorded values, and does not notify.
    void Disconnect() override { StoreSource(nullptr, 0.0); }
};

}  // namespace Orvel::DataModel::Objects
