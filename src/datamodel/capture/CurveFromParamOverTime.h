#pragma once

#include "datamodel/capture/RecordedValue.h"
#include "datamodel/objects/CurveInfo.h"
#include "math/SweptValues.h"

namespace Orvel::DataModel::Objects {

/// The last seconds of a number, as a curve.
class CCurveFromParamOverTime
    : public TRecordedValue<IConstCaptureParam, const Math::IFunction&, IConstCurveInfo, CCurveInfo,
                            Math::CSweptValues> {
public:
    CCurveFromParamOverTime(IConstCaptureParam& source, System::ITimerProvider* timers);

    void SetSource(IConstCaptureParam& source);
    /// Keeps the record and notifies nobody.
    void Disconnect() override { StoreSource(nullptr, 0.0); }
};

}  // namespace Orvel::DataModel::Objects
