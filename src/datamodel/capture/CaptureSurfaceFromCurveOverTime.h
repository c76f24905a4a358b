#pragma once

#include "datamodel/capture/Dependency.h"
#include "datamodel/capture/RecordedValue.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/SurfaceInfo.h"
#include "math/SweptValues.h"

namespace Orvel::DataModel::Objects {

/// The last seconds of a curve, as a surface over time and the curve's x.
class CCaptureSurfaceFromCurveOverTime
    : public TRecordedValue<IConstCaptureCurve, const Math::IBinaryFunction&, IConstSurfaceInfo,
                            CSurfaceInfo, Math::CSweptCurvesFunction>,
      public virtual IDependent {
public:
    CCaptureSurfaceFromCurveOverTime(IConstCaptureCurve& source, System::ITimerProvider* timers);
    /// Notifies once more.
    ~CCaptureSurfaceFromCurveOverTime() override { Disconnect(); }

    /// False for a curve that is made of this surface, whose copies would grow without end: then
    /// there is no source.
    bool SetSource(IConstCaptureCurve& source);
    /// Notifies, as for a new source and a new duration. The record stays.
    void Disconnect() override;
    void SetDuration(int durationMs);

    CSources GetSources() const override {
        return GetSource() ? CSources{GetSource()} : CSources{};
    }
};

}  // namespace Orvel::DataModel::Objects
