#pragma once

#include "core/Numbers.h"
#include "core/system/PreciseCPUWatch.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"

#include <algorithm>

namespace Orvel::DataModel::Objects {

/// Reads a source on a timer, and shows the values of the last seconds as a function. Its x is the
/// time, from minus the duration to 0, which is now. A new duration or refresh time begins a new
/// record. There is never a gesture on this value.
///
/// CHistory is a class such as `Math::CSweptValues`. The source and the timers must outlive this
/// object.
template <class TISource, class T, class IConstInfo, class CInfo, class CHistory>
class TRecordedValue : public TDescribedValue<TIConstCaptureObjectWrapper<T, IConstInfo>, CInfo>,
                       public virtual Core::IRefreshTime {
public:
    T GetValue() const override { return history_; }

    void SetRefreshTime(int periodMs) override {
        timer_.SetRefreshTime(periodMs);
        BeginRecord();
    }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

    /// In milliseconds. A negative duration counts as 0. The number of recorded values is limited,
    /// so only the latest part of a very long duration is kept.
    void SetDuration(int durationMs) {
        durationMs_ = std::max(durationMs, 0);
        history_.SetDuration(durationMs_ * 0.001f);
        BeginRecord();
        this->GetInfo().GetXInfo().Assign(
            CParamInfo(kContinuous, 0.0 - durationMs_ * 0.001, 0.0, 0.0, "time", "s", "", nullptr));
    }

    /// A paused record does not change. After the pause, a straight line bridges the gap.
    bool IsPaused() const { return paused_; }
    void SetPaused(bool paused) { paused_ = paused; }

    /// Called on each timer tick.
    void RefreshTick() {
        if (paused_ || !source_) return;
        // Measures the time, since timer ticks are irregular.
        const double now = static_cast<double>(watch_.GetElapsedTicks()) / watch_.GetFrequency();
        history_.Push(now, source_->GetValue());
        this->NotifyValueChanged();
    }

protected:
    TRecordedValue(System::ITimerProvider* timers, int periodMs)
        : timer_(timers, this, &TRecordedValue::RefreshTick, periodMs) {
        watch_.Start();
    }

    TISource* GetSource() const { return source_; }
    /// `defaultValue` is shown for the time before the record began.
    template <class TDefault>
    void StoreSource(TISource* source, const TDefault& defaultValue) {
        source_ = source;
        history_.SetDefaultValue(defaultValue);
    }

private:
    void BeginRecord() {
        // Three values more than the duration has periods: one for each end, and one because ticks
        // can be late. Otherwise, the oldest end could show the default value.
        history_.SetCapacity(Core::LimitToInt(durationMs_ / GetRefreshTime() + 3LL));
    }

    TISource* source_ = nullptr;
    CHistory history_;
    int durationMs_ = 0;
    bool paused_ = false;
    System::CPreciseCPUWatch watch_;
    System::TRefreshTimer<TRecordedValue> timer_;
};

}  // namespace Orvel::DataModel::Objects
