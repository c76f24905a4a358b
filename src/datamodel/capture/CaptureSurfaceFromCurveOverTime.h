#pragma once

#include "datamodel/capture/Dependency.h"
#include "datamodel/capture/RecordedValue.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/SurfaceInfo.h"
#include "math/SweptValues.h"

namespace Orvel::DataModel::Objects {

/// Records a curve. Its last seconds form a surface: x is the time, and y is the curve's x.
class CCaptureSurfaceFromCurveOverTime
    : public TRecordedValue<IConstCaptureCurve, const Math::IBinaryFunction&, IConstSurfaceInfo,
                            CSurfaceInfo, Math::CSweptCurvesFunction>,
      public virtual IDependent {
public:
    CCaptureSurfaceFromCurveOverTime(IConstCaptureCurve& source, System::ITimerProvider* timers);
    /// Fires the value-changed event once more.
    ~CCaptureSurfaceFromCurveOverTime() override { Disconnect(); }

    /// If the curve depends on this surface, disconnects the source and returns false: otherwise,
    /// each recorded curve would contain the earlier ones, and grow for ever.
    bool SetSource(IConstCaptureCurve& source);
    /// Keeps the recorded curves. Notifies, as `SetSource` and `SetDuration` do.
    void Disconnect() override;
    void SetDuration(int durationMs);

    CSources GetSources() const override {
        return GetSource() ? CSources{GetSource()} : CSources{};
    }
};

}  // namespace Orvel::DataModel::Objects
