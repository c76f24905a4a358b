/*
 * Turns the curve's descriptors into those of the surface as a source is connected: the curve's x
 * becomes y, and its y becomes z. A change of source or duration also notifies the listeners.
 */
#include "datamodel/capture/CaptureSurfaceFromCurveOverTime.h"

namespace Orvel::DataModel::Objects {

CCaptureSurfaceFromCurveOverTime::CCaptureSurfaceFromCurveOverTime(IConstCaptureCurve& source,
                                                                   System::ITimerProvider* timers)
    : TRecordedValue(timers, 100) {
    SetSource(source);
    SetDuration(10000);
}

bool CCaptureSurfaceFromCurveOverTime::SetSource(IConstCaptureCurve& source) {
    // Listeners are notified here, while no source is connected and the axes still have their old
    // descriptors.
    Disconnect();
    if (DependsOn(source, *this)) return false;
    const IConstCurveInfo& info = source.GetInfo();
    StoreSource(&source, Math::CConstantFunction(info.GetYInfo().GetDefault()));
    GetInfo().GetYInfo().Assign(info.GetXInfo());
    GetInfo().GetZInfo().Assign(info.GetYInfo());
    return true;
}

void CCaptureSurfaceFromCurveOverTime::Disconnect() {
    StoreSource(nullptr, Math::CConstantFunction());
    NotifyValueChanged();
}

void CCaptureSurfaceFromCurveOverTime::SetDuration(int durationMs) {
    TRecordedValue::SetDuration(durationMs);
    NotifyValueChanged();
}

}  // namespace Orvel::DataModel::Objects
