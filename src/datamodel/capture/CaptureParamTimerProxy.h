#pragma once

#include "datamodel/capture/TimerProxy.h"
#include "datamodel/objects/ParamInfo.h"

namespace Orvel::DataModel::Objects {

/// Shows a number that other threads may change. `GetValue` reads the source directly; only the
/// events wait for the next timer tick.
class CConstCaptureParamTimerProxy
    : public TTimerProxy<double, IConstParamInfo, IConstCaptureParam> {
public:
    CConstCaptureParamTimerProxy(IConstCaptureParam& source, System::ITimerProvider& timers)
        : TTimerProxy(source, timers) {}

    double GetValue() const override { return GetSource().GetValue(); }
    void UpdateValue() override {
        if (TakeChange()) NotifyValueChanged();
    }
};

/// A proxy through which the number can also be written. Writes and gestures reach the source at
/// once.
class CCaptureParamTimerProxy
    : public CConstCaptureParamTimerProxy,
      public virtual TICaptureObjectTimerProxy<IConstCaptureParam, ICaptureParam> {
public:
    CCaptureParamTimerProxy(ICaptureParam& source, System::ITimerProvider& timers)
        : CConstCaptureParamTimerProxy(source, timers), source_(source) {}

    /// Notifies at once if the number is new, or if an earlier change still waits for the tick.
    void SetValue(double value) override;
    void BeginCapture() override {
        WhileAlive([&] { source_.BeginCapture(); }, [&] { Begin(); });
    }
    void EndCapture() override {
        WhileAlive([&] { source_.EndCapture(); }, [&] { End(); });
    }

private:
    ICaptureParam& source_;
};

}  // namespace Orvel::DataModel::Objects
