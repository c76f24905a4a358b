/*
 * Points a recorder at a number, with an initial duration of 10000 ms, and gives the curve's y
 * axis the descriptor of each new source.
 */
#include "datamodel/capture/CurveFromParamOverTime.h"

namespace Orvel::DataModel::Objects {

CCurveFromParamOverTime::CCurveFromParamOverTime(IConstCaptureParam& source,
                                                 System::ITimerProvider* timers)
    : TRecordedValue(timers, 50) {
    SetSource(source);
    SetDuration(10000);
}

void CCurveFromParamOverTime::SetSource(IConstCaptureParam& source) {
    StoreSource(&source, source.GetInfo().GetDefault());
    GetInfo().GetYInfo().Assign(source.GetInfo());
}

}  // namespace Orvel::DataModel::Objects
