#pragma once

#include "datamodel/capture/CaptureParamTimeLink.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// Animates another number, its target: when a value is written to this object, the target changes
/// to it gradually. When other code changes the target, this object gets the new value at once.
class CCaptureParamAnimation : public TDescribedValue<IConstCaptureParam, CParamInfo>,
                               public Core::CCapture,
                               public virtual TICaptureObjectWrapper<double, IConstParamInfo>,
                               public virtual Core::TIConnect<ICaptureParam>,
                               public virtual Core::IEnable,
                               public virtual IDisconnectAndPause,
                               public virtual Core::IRefreshTime {
public:
    explicit CCaptureParamAnimation(System::ITimerProvider* timers);
    ~CCaptureParamAnimation() override { CCaptureParamAnimation::Disconnect(); }

    /// The target must outlive the connection.
    void Connect(ICaptureParam& target) override;
    /// Keeps the current value and descriptor.
    void Disconnect() override;

    double GetValue() const override { return value_; }
    void SetValue(double value) override;

    /// If the animation is disabled, the target jumps to each new value.
    void SetEnabled(bool enabled) override;
    bool IsEnabled() const override { return enabled_; }
    Core::IEventProvider& GetEnableChangedEventProvider() override { return enableChanged_; }

    /// In milliseconds.
    void SetDuration(int durationMs);
    void Pause(bool paused) override { link_.Pause(paused); }
    void FinishGlides() override { link_.FinishGlides(); }
    void SetRefreshTime(int periodMs) override { link_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return link_.GetRefreshTime(); }

private:
    void OnTargetChanged();
    void CopyInfo() { GetInfo().Assign(target_->GetInfo()); }

    double value_ = 0.0;
    bool enabled_ = true;
    int durationMs_ = 250;
    bool updating_ = false;
    Core::CEventProvider enableChanged_;
    System::CAliveMark alive_;  // a listener may destroy this object
    ICaptureParam* target_ = nullptr;
    CCaptureParamTimeLink link_;
    std::optional<Core::TListener<CCaptureParamAnimation>> targetChanged_;
    std::optional<Core::TListener<CCaptureParamAnimation>> targetInfoChanged_;
};

}  // namespace Orvel::DataModel::Objects
