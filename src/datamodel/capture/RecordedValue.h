#pragma once

#include "core/system/PreciseCPUWatch.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"

#include <algorithm>

namespace Orvel::DataModel::Objects {

/// Looks at a source by a timer and shows what it saw over the last seconds, as a function whose x
/// is the time before now, from minus the duration to 0. A new duration or refresh time begins a
/// new record. No gesture is ever in progress on it.
///
/// CHistory is a swept function. Source and timers outlive the record.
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

    /// In milliseconds; a negative one counts as 0. The longest keep as much as there is room for.
    void SetDuration(int durationMs) {
        durationMs_ = std::max(durationMs, 0);
        history_.SetDuration(durationMs_ * 0.001f);
        BeginRecord();
        this->GetInfo().GetXInfo().Assign(
            CParamInfo(kContinuous, 0.0 - durationMs_ * 0.001, 0.0, 0.0, "time", "s", "", nullptr));
    }

    /// A paused record stays as it is, and leaves a gap that is bridged by a line.
    bool IsPaused() const { return paused_; }
    void SetPaused(bool paused) { paused_ = paused; }

    /// The timer's tick.
    void RefreshTick() {
        if (paused_ || !source_) return;
        // The real time: timers come irregularly.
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
    /// What was before the record began is a default.
    template <class TDefault>
    void StoreSource(TISource* source, const TDefault& defaultValue) {
        source_ = source;
        history_.SetDefaultValue(defaultValue);
    }

private:
    void BeginRecord() {
        // A history of fewer values could be stored, but not read.
        history_.SetCapacity(std::max(durationMs_ / GetRefreshTime(), 2));
    }

    TISource* source_ = nullptr;
    CHistory history_;
    int durationMs_ = 0;
    bool paused_ = false;
    System::CPreciseCPUWatch watch_;
    System::TRefreshTimer<TRecordedValue> timer_;
};

}  // namespace Orvel::DataModel::Objects
